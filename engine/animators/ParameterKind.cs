namespace Stage.Animation;

public enum ParameterKind
{
    Float = 1,
    Int = 3,
    Bool = 4,
    /// <summary>Stays set until a transition uses it.</summary>
    Trigger = 9,
}
