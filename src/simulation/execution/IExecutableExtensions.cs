using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

public static class IExecutableExtensions
{
    public const string NAMED_EFFECTS = "named_effects";

    /// <summary>Runs them in order, at once. The first that fails ends it.</summary>
    public static void ExecuteAll(this IEnumerable<IExecutable>? executables, IScriptInspectable? context)
    {
        foreach (IExecutable executable in executables ?? []) executable.Execute(context, null);
    }

    /// <summary>Adds effects to those that others call by name in the scope.</summary>
    public static Context MergeNamedEffects<T>(this Context context, IReadOnlyDictionary<string, T>? effects)
    {
        if (effects is null) return context;
        var merged = new Dictionary<string, object?>(effects.Count);
        foreach ((string name, T effect) in effects) merged[name] = effect;
        return context.Set(NAMED_EFFECTS, Context.Create(merged, context.ScriptGet(NAMED_EFFECTS)));
    }
}
