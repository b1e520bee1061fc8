using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// The state of a story that is played. It never goes on by itself: its owner moves it on in time, and it does, one after the other, what was
/// queued for that time. Only then it changes, so that the same commands at the same times give the same state.
/// </summary>
public partial class Simulation : EventDispatcher, ISimCommandQueue, ITimeProvider, IDelayedInvokeScheduler, IScriptInspectable
{
    private readonly List<string> _simErrors = [];
    private object?[]? _kept;
    private SimRand? _rand;

    public Simulation()
    {
        _nextInvokableKey = InvokableKey.GenerateTimeBasedKey();
        Context = Context.Create(ScriptFunctions.Context)
            .Set("sim", this)
            .Set("action_stack", ActionStack)
            .Set(SimName, this)
            .Set("value_scope", ValueScope)
            .Set("time_provider", this)
            .Set("event_dispatcher", this)
            .Set("env", EnvSettings)
            .Set("delayed_invoke_scheduler", this)
            .SetFunction("b64_encode", Base64Encode)
            .SetFunction("b64_decode", Base64Decode)
            .SetFunction("rng", RNG);
    }

    /// <summary>Set by the session when its server allows that.</summary>
    public static bool DebugEnv
    {
        get;
        set => EnvSettings["debug_build"] = field = value;
    }

    /// <summary>Facts about the program, for the scripts of all simulations.</summary>
    public static Dictionary<string, object?> EnvSettings { get; } =
        new() { ["debug_build"] = false, ["engine_editor"] = false, ["run_offline"] = false };

    public virtual string ScriptName => "sim";

    public virtual string SimName => "sim";

    /// <summary>The layer that owns the simulation's values.</summary>
    public virtual string ValueScope => "Sim";

    /// <summary>The scope that all scripts of the simulation see.</summary>
    public Context Context { get; }

    /// <summary>Null until <see cref="SetupRandomSeed"/>.</summary>
    public SimRand? Rand => _rand;

    /// <summary>Whether a replay will draw here again.</summary>
    public virtual bool RandChangesAreValid => Processing && !_postDeserializing;

    public SimActionStack ActionStack { get; } = new();

    public IReadOnlyList<string> SimErrors => _simErrors;

    public void SimError(string format, params object?[] args) => _simErrors.Add(string.Format(format, args));

    /// <summary>Seeds the generator. That happens once.</summary>
    public virtual void SetupRandomSeed(long seed) =>
        _rand = _rand is null ? new SimRand(this, seed) : throw new InvalidOperationException("_rand != null");

    /// <summary>False for a name that the simulation's definition doesn't know.</summary>
    public virtual bool TryResolveProtoSimCommandByName(string? name, out ProtoSimCommand? command)
    {
        command = null;
        return false;
    }

    public override bool Publish(Event event_, params IEventScope?[] scopes) => Processing
        ? base.Publish(event_, scopes)
        : throw new InvalidOperationException("Publishing a Sim Event while not Processing a Command");

    public virtual void OnEvent(IEventScope?[] scopes, Event happened)
    {
    }

    public bool ScriptTryGet(object? key, out object? result) =>
        Members.Script.TryGet(this, ref _kept, key, out result) || ScriptFallback.ScriptTryGet(key, out result);

    /// <summary>Answers scripts that ask for none of the members.</summary>
    protected virtual object? ScriptFallback => null;

    /// <summary>Fills the scope, in a new simulation as in one that was loaded.</summary>
    protected virtual void InitContext()
    {
    }

    /// <summary>Null for what can't be stored.</summary>
    private static string? Base64Encode(object? value)
    {
        try
        {
            return ScriptFunctions.B64Encode(value.UnwrapGettable());
        }
        catch (Exception)
        {
            return null;
        }
    }

    /// <summary>Null for a text that holds nothing stored.</summary>
    private static object? Base64Decode(string? text)
    {
        try
        {
            return ScriptFunctions.B64Decode(text);
        }
        catch (Exception)
        {
            return null;
        }
    }

    /// <summary>A generator of a script's own, which obeys the same rule.</summary>
    private SimRand RNG(long seed = 0) => new(this, seed);
}
