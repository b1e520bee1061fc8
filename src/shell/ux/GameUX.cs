using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>
/// The root of what a session shows. It runs the simulations of an episode, hands them the player's commands, and shows what happens there
/// one event after the other.
/// </summary>
public partial class GameUX : IEventHandler, SimCommandEffect.Handler, SimActionEffect.Handler, ICVSerializable, IScriptInspectable
{
    /// <summary>None until the session is bound.</summary>
    public UXManager Manager { get; internal set; } = null!;

    /// <summary>The scope at the root of all UX scripts.</summary>
    public Context Context => Manager.Context;

    public GameSession? Session { get; private set; }

    /// <summary>How fast the session runs.</summary>
    public ModifiedValue<FixedPointNumber> TimeScale { get; private set; } = null!;

    /// <summary>Whether the program is about to start anew.</summary>
    public bool RestartingSession { get; private set; }

    /// <summary>Bound to a preference.</summary>
    public static bool SkipDialogue
    {
        get => throw new NotImplementedException("GameUX.SkipDialogue is missing");
        set => throw new NotImplementedException("GameUX.SkipDialogue is missing");
    }

    /// <summary>Once.</summary>
    public virtual void BindToSession(GameSession session_) => throw new NotImplementedException("GameUX.BindToSession is missing");

    /// <summary>In each frame.</summary>
    public void Update() => throw new NotImplementedException("GameUX.Update is missing");

    public void OnWillReset() => throw new NotImplementedException("GameUX.OnWillReset is missing");

    public virtual void Reset() => throw new NotImplementedException("GameUX.Reset is missing");

    /// <summary>Ends all that is being played.</summary>
    public void CancelAllTasks() => Manager.CancelAll();

    /// <summary>Starts a simulation beside the others.</summary>
    public UXSim SpawnUXSim(string name_, ProtoUXSimulation proto_, Dictionary<string, object?>? params_ = null) =>
        throw new NotImplementedException("GameUX.SpawnUXSim is missing");

    public UXSim? GetUXSim(string name_) => throw new NotImplementedException("GameUX.GetUXSim is missing");

    /// <summary>False where there is none of that name.</summary>
    public bool RemoveUXSim(string name_) => throw new NotImplementedException("GameUX.RemoveUXSim is missing");

    public IExecutable? GetNamedEffect(string name_) => throw new NotImplementedException("GameUX.GetNamedEffect is missing");

    /// <summary>Runs a named effect, where there is one.</summary>
    /// <param name="params_">Names and values in turn.</param>
    public void Execute(string name_, params object?[] params_) => throw new NotImplementedException("GameUX.Execute is missing");

    public virtual bool ScriptTryGet(object? key_, out object? result_) => throw new NotImplementedException("GameUX.ScriptTryGet is missing");

    public virtual void OnEvent(IEventScope?[] scopes_, Event event_)
    {
    }

    /// <summary>Nothing of it is stored.</summary>
    public void Serialize(ICVMemberSerializer serializer_)
    {
    }

    public void Deserialize(byte version_, string member_, object? value_)
    {
    }

    /// <summary>Makes the scope at the root.</summary>
    protected virtual void InitializeContext() => throw new NotImplementedException("GameUX.InitializeContext is missing");

    protected virtual void LeaveBreadcrumb(string? message_)
    {
    }
}
