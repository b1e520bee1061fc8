using System;
using System.Collections.Generic;
using CV.Core;
using CV.Core.CollectionPool;
using CV.Ivra;
using Stage;
using Stage.Device;

namespace CV.Praxel;

/// <summary>
/// The root of what a session shows. It runs the simulations of an episode, hands them the player's commands, and shows what happens there
/// one event after the other.
/// </summary>
public partial class GameUX : IEventHandler, SimCommandEffect.Handler, SimActionEffect.Handler, ICVSerializable, IScriptInspectable
{
    private readonly OrderedDictionary<string, UXSim> _simulations = [];

    /// <summary>Null until the session is bound.</summary>
    public UXManager Manager { get; internal set; } = null!;

    /// <summary>The scope at the root of all UX scripts.</summary>
    public Context Context => Manager.Context;

    /// <summary>Null before the binding, and after a reset.</summary>
    public GameSession? Session { get; private set; }

    /// <summary>How fast the session runs.</summary>
    public ModifiedValue<FixedPointNumber> TimeScale { get; private set; } = null!;

    /// <summary>Whether the program is about to start anew.</summary>
    public bool RestartingSession { get; private set; }

    /// <summary>Once.</summary>
    public virtual void BindToSession(GameSession session_)
    {
        ArgumentNullException.ThrowIfNull(session_);
        if (Session is not null) throw new InvalidOperationException("GameUX already bound to a session");
        if (GameSession.DisableSavingPlayerData)
        {
            Preferences.DeleteAll();
            GameSession.DisableSavingPlayerData = true;
        }

        Session = session_;
        InitializeContext();
        Manager = new UXManager(RootContext) { SequenceAction = SequenceAction, RunAfterRecording = RunAfterRecording };
        // The library's functions of these names come before all that the root has, and don't know its types.
        Manager.Context.SetFunction("to_b64", B64Encode).SetFunction("from_b64", B64Decode);
        if (GameProtoData.LoadedData?.GlobalFunctionValues is { } functions)
        {
            _globalFunctions = new ValueCollection();
            _globalFunctions.Initialize(functions, Context);
            RootContext!.Import((IScriptInspectable)_globalFunctions);
        }

        TimeScale = new ModifiedValue<FixedPointNumber>(FixedPointNumber.One, "UX");
        TimeScale.OnChange.Add(this, static ux => GameManager.OverrideTimeScale = (float)ux.TimeScale.Get());
        Manager.Publish(new NamedEvent("bind_to_session"));
        // The events of the login come at once.
        session_.RegisterResponseInspector(SessionEventsKey, PublishSessionEvents);
    }

    /// <summary>In each frame.</summary>
    public void Update()
    {
        if (Session is null || _backgroundTask is not null) return;
        if (_commandInFlight is null && UIManager.Instance is not { ShowingTitleDialog: true }) AdvanceSimulations();
        Manager.Update();
        ShowEventsAndTakeCommands();
    }

    public void OnWillReset()
    {
        RestartingSession = true;
        CancelAllTasks();
    }

    /// <summary>Ends all that it shows. The application makes another root for the next session.</summary>
    public virtual void Reset()
    {
        RestartingSession = true;
        Guarded.Run(CancelAllTasks);
        if (Manager is not null) Guarded.Run(Manager.DestroyAllUXObjects);
        Session?.UnregisterResponseInspector(SessionEventsKey, PublishSessionEvents);
        Session = null;
        _recording.Cancel();
        _commandInFlight = null;
    }

    /// <summary>Ends all that is being played, and forgets what was to be shown.</summary>
    public void CancelAllTasks()
    {
        _pending.Clear();
        _nextPending = 0;
        Manager?.CancelAll();
    }

    /// <summary>Starts a simulation beside the others.</summary>
    public UXSim SpawnUXSim(string name, ProtoUXSimulation proto, Dictionary<string, object?>? parameters = null)
    {
        if (_simulations.ContainsKey(name)) throw InUse(name);
        var spawned = new UXSim(this, name, proto, parameters);
        // The first steps of the simulation may have ended it, or started another one of that name.
        if (spawned.Destroyed || _simulations.TryAdd(name, spawned)) return spawned;
        spawned.Destroy();
        throw InUse(name);
    }

    public UXSim? GetUXSim(string name) => _simulations.GetValueOrDefault(name);

    /// <summary>False where there is none of that name.</summary>
    public bool RemoveUXSim(string name)
    {
        if (GetUXSim(name) is not { } removed) return false;
        removed.Destroy();
        return true;
    }

    public virtual void OnEvent(IEventScope?[] scopes, Event happened)
    {
    }

    /// <summary>Writes nothing: the session isn't stored.</summary>
    public void Serialize(ICVMemberSerializer serializer)
    {
    }

    public void Deserialize(byte version, string member, object? value)
    {
    }

    private static InvalidOperationException InUse(string name) => new($"Sim name already in use: {name}");

    private void AdvanceSimulations()
    {
        if (_simulations.Count == 0) return;
        // Scripts add and remove some.
        using Pool<List<UXSim>>.Returner _ = ListPool<UXSim>.Use(out List<UXSim> running);
        running.AddRange(_simulations.Values);
        foreach (UXSim simulation in running)
        {
            if (!simulation.Destroyed) simulation.Update();
            if (simulation.Sim is not { } sim) continue;
            // Where nothing is due, there is nothing to record. That is so in most frames.
            if (simulation.IsIdle) simulation.UpdateToNow();
            else SubscribeAndProcess(sim, simulation.UpdateToNow);
        }
    }
}
