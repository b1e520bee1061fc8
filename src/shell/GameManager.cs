using System;
using CV.Core;

namespace CV.Praxel;

/// <summary>The root of the application.</summary>
public static class GameManager
{
    /// <summary>In UTC. The clocks of sessions count from here.</summary>
    public static DateTime AppStartTime { get; set; } = DateTime.UtcNow;

    /// <summary>None while no session runs.</summary>
    public static GameUX? UX { get; set; }
}

/// <summary>The root of what a session shows.</summary>
public class GameUX(UXManager manager_)
{
    public UXManager Manager { get; } = manager_;

    /// <summary>The scope at the root of all UX scripts.</summary>
    public Context Context => Manager.Context;

    /// <summary>Ends all that is being played.</summary>
    public void CancelAllTasks() => Manager.CancelAll();
}
