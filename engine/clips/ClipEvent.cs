namespace Stage.Animation;

/// <summary>A method that a clip calls on the animated object's components at some moment, with one argument or none.</summary>
[Authored]
public sealed class ClipEvent
{
    /// <summary>How many passes of an animation are heard in a frame, however fast it plays.</summary>
    internal const int MostRepeats = 100;

    public double Time;
    public string Method = "";
    public string? Text;
    public int? Int;
    public float? Float;

    internal void Send(SceneObject receiver)
    {
        object? argument = Text ?? Int ?? (object?)Float;
        if (argument is not null) receiver.Send(Method, argument);
        else receiver.Send(Method);
    }
}
