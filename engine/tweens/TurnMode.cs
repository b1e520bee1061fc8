namespace Stage.Tweens;

/// <summary>How a turn gets to its angles.</summary>
public enum TurnMode
{
    ShortWay,
    /// <summary>Each angle goes from what it reads to what is asked for, over whole turns too.</summary>
    AsWritten,
    /// <summary>The angles are added, about the object's own axes.</summary>
    Added,
}
