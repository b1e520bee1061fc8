using System.Runtime.CompilerServices;

namespace Stage.Bridge;

/// <summary>Where the way to the device's objects begins.</summary>
internal static class EntryClass
{
    private static readonly ConditionalWeakTable<Engine, Activity> s_activities = [];

    public static Activity CurrentActivity => s_activities.GetValue(Engine.Current, static engine => new Activity(engine));
}
