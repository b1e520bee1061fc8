using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;

namespace Lyrra.Content.Stories;

/// <summary>
/// What stories do with objects, as named effects of the simulation: <c>Run("spawn", ("what", ...))</c>. The numbers "in" and "for" say in
/// how many seconds something comes, and how long it stays.
/// </summary>
internal static class StoryOperations
{
    public static IReadOnlyDictionary<string, IExecutable> All { get; } = new Dictionary<string, Action<IScriptInspectable?>>
    {
        ["spawn"] = scope => SimOf(scope).Spawn(ScheduleOf(scope) ?? default, scope.ScriptGet("what"), Get<SimObject>(scope, "below"), With(scope)),
        ["dispatch"] = scope => (Get<ScriptedObject>(scope, "to") ?? (ISimActionDispatcher)SimOf(scope))
            .DispatchAction(Get<string>(scope, "what")!, With(scope), ScheduleOf(scope)),
        ["remove"] = scope => Get<SimObject>(scope, "what")?.Remove(scope, null, SecondsOf(scope, "in")),
        ["clone"] = scope => Get<SimObject>(scope, "what")?.Clone(null),
        ["move"] = scope => Get<ScriptedObject>(scope, "what")?.Parent = Get<SimObject>(scope, "below"),
        ["publish"] = scope => SimOf(scope).Publish(new NamedEvent(Get<string>(scope, "what")!, With(scope)), Get<SimObject>(scope, "to") ?? (IEventScope)GlobalScope.Instance),
    }.ToDictionary(entry => entry.Key, entry => (IExecutable)new DelegateEffect(entry.Value));

    private static ScriptedSim SimOf(IScriptInspectable? scope) => Get<ScriptedSim>(scope, "sim")!;

    private static T? Get<T>(IScriptInspectable? scope, string name) => scope.ScriptGetOrDefault<T>(name);

    private static Dictionary<string, object?>? With(IScriptInspectable? scope) => Get<Dictionary<string, object?>>(scope, "with");

    private static Schedule? ScheduleOf(IScriptInspectable? scope)
    {
        var schedule = new Schedule { In = SecondsOf(scope, "in"), For = SecondsOf(scope, "for") };
        return schedule.HasValue ? schedule : null;
    }

    private static TimeSpan? SecondsOf(IScriptInspectable? scope, string name) =>
        scope.ScriptGet(name) is { } seconds ? TimeSpan.FromSeconds(ScriptConvert.Convert<long>(seconds)) : null;
}
