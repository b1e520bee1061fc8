namespace Stage;

/// <summary>A call that a data file binds to an event: a method of a component or data asset, by name.</summary>
[Authored]
public sealed class AuthoredListener
{
    public EngineObject? Target;

    /// <summary>May be private.</summary>
    public string Method = "";

    /// <summary>What the method gets, where the binding has an argument of its own; else it gets the event's.</summary>
    [Authored]
    public object? Argument;

    public bool HasArgument;

    public bool Enabled = true;
}
