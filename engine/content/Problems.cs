using System;

namespace Stage.Content;

/// <summary>Mistakes in data files: each is logged with its location, and everything else in the file loads.</summary>
internal static class Problems
{
    /// <summary>Raised in the thread that found the mistake.</summary>
    public static event Action<string>? Found
    {
        add => Engine.State.ProblemFound += value;
        remove => Engine.State.ProblemFound -= value;
    }

    public static void Add(FileLocation location, string text) => Add($"{location}: {text}.");

    public static void Add(string problem)
    {
        Log.Error(problem);
        Guarded.Raise(Engine.State.ProblemListeners, problem);
    }
}
