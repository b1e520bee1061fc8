namespace Stage.Sound;

/// <summary>A step of an event: one of the first five fields says what it does.</summary>
[Authored]
public sealed class SoundAction
{
    /// <summary>A sound of the same bank.</summary>
    public string Play = "";

    /// <summary>A sound of the same bank, where the event's object plays it.</summary>
    public string Stop = "";

    public string SetSwitch = "";

    public string SetState = "";

    public string SetParameter = "";

    /// <summary>The new value of the switch or state.</summary>
    public string To = "";

    /// <summary>The new value of the parameter.</summary>
    public float Value;

    /// <summary>How long it takes, in seconds. Without it, sounds that follow a switch or state take their own time.</summary>
    public float? Fade;
}
