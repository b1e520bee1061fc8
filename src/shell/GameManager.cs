using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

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
    private readonly Dictionary<string, UXObject> _sims = [];

    public UXManager Manager { get; } = manager_;

    /// <summary>The scope at the root of all UX scripts.</summary>
    public Context Context => Manager.Context;

    /// <summary>Shows a simulation of the player's side, under a name of its own.</summary>
    public virtual UXObject SpawnUXSim(string? name_, ProtoUXSimulation proto_, Dictionary<string, object?>? params_)
    {
        ArgumentException.ThrowIfNullOrEmpty(name_);
        if (_sims.GetValueOrDefault(name_) is { Destroyed: false }) throw new InvalidOperationException("Sim name already in use: " + name_);
        return _sims[name_] = proto_.Instantiate(null, null, Manager, params_);
    }

    /// <summary>Ends all that is being played.</summary>
    public void CancelAllTasks() => Manager.CancelAll();
}
