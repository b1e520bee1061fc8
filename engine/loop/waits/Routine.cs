using System.Collections;

namespace Stage;

/// <summary>Steps of a component that go on frame by frame. Another routine can wait for its end.</summary>
public sealed class Routine
{
    internal Routine(ScriptBehaviour owner, IEnumerator steps) => (Owner, Steps) = (owner, steps);

    /// <summary>False once it ended or was stopped.</summary>
    public bool IsRunning { get; internal set; } = true;

    internal ScriptBehaviour Owner { get; }

    internal IEnumerator Steps { get; }
}
