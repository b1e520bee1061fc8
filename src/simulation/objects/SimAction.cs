using System;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using CV.Core;

namespace CV.Ivra;

/// <summary>One run of an action. It lives as long as it is under way, or as long as events tell of it.</summary>
public class SimAction : ScriptedObject
{
    public const string CREATED_EVENT = "SimAction Created";

    private static readonly string[] _createdEvent = [CREATED_EVENT];

    private readonly IEventDispatcher _eventDispatcher;
    private readonly string? _name;

    private Context.DictionaryWrapper? _namedParams;

    /// <summary>The actions that were under way when this one started, which is the last.</summary>
    private Simulation.SimActionStack? _stack;

    public static new readonly StoredMembers<SimAction> Stored = new(ScriptedObject.Stored)
    {
        new ScriptMembers<SimAction>()
            .Value("action_stack", action => action._stack)
            .Value("has_been_post_deserialized", action => action.HasBeenPostDeserialized)
            .Value("name", action => action.Name)
            .Value("proto_scripted", action => action.ProtoScripted)
            .Value("proto_sim_action", action => action.ProtoSimAction)
            .Value("transient", action => action.Transient)
            .Value("trigger", action => action.Trigger)
            .Value("values", action => action.GetOrCreateValues()),
    };

    /// <summary>An action of the simulation itself.</summary>
    /// <param name="trigger">The event that caused the action.</param>
    public SimAction(Simulation sim, ProtoSimAction proto, Dictionary<string, object?>? parameters, Event? trigger)
        : this(sim, null, proto, parameters, trigger)
    {
    }

    /// <inheritdoc cref="SimAction(Simulation, ProtoSimAction, Dictionary{string, object}, Event)"/>
    public SimAction(ScriptedObject parent, ProtoSimAction proto, Dictionary<string, object?>? parameters, Event? trigger)
        : this(null, parent, proto, parameters, trigger)
    {
    }

    private SimAction(
        Simulation? sim, ScriptedObject? parent, ProtoSimAction proto, Dictionary<string, object?>? parameters, Event? trigger)
        : base(null, proto, parent, sim, parameters)
    {
        (_eventDispatcher, Trigger) = (Sim!, trigger);
        _eventDispatcher.Publish(new NamedEvent(_createdEvent, (Dictionary<string, object?>?)null), GlobalScope.Instance);
    }

    /// <summary>Code that runs as an action of that name.</summary>
    private SimAction(SimObject? parent_, string name, Dictionary<string, object?>? parameters)
    {
        _eventDispatcher = parent_?.Sim ?? throw new InvalidOperationException("parent_.Sim == null");
        (_name, Params) = (name, parameters);
    }

    /// <inheritdoc cref="SimAction(Simulation, ProtoSimAction, Dictionary{string, object}, Event)"/>
    public static SimAction Create(Simulation sim, ProtoSimAction proto, Dictionary<string, object?>? parameters, Event? trigger) =>
        new SimAction(sim, proto, parameters, trigger).MakeReady();

    /// <inheritdoc cref="SimAction(Simulation, ProtoSimAction, Dictionary{string, object}, Event)"/>
    public static SimAction Create(ScriptedObject parent, ProtoSimAction proto, Dictionary<string, object?>? parameters, Event? trigger) =>
        new SimAction(parent, proto, parameters, trigger).MakeReady();

    public override bool Transient => true;

    public override string ScriptName => "action";

    public ProtoSimAction? ProtoSimAction => Proto as ProtoSimAction;

    public string? Name => _name ?? Param<string>("stack_name") ?? Proto?.Name;

    /// <summary>The event that caused the action.</summary>
    public Event? Trigger { get; private set; }

    public Dictionary<string, object?>? ScriptParams => Params;

    protected override StoredMembers Members => Stored;

    /// <summary>The parameters by their names, which may be those that scripts know of a map itself, such as "count".</summary>
    protected override object? ScriptFallback => Params is null ? null : _namedParams ??= new Context.DictionaryWrapper(Params);

    /// <summary>Pays the costs, and runs the effects in their turn. That happens once.</summary>
    public void Execute(IScriptInspectable? context)
    {
        if (!HasRoom()) throw new InvalidOperationException($"SimAction {Name} runs itself, or is nested too deep");
        Simulation.SimActionStack stack = Sim!.ActionStack;
        stack.Push(this);
        Exception? failure = null;
        try
        {
            Run(context, stack);
        }
        catch (Exception error)
        {
            failure = error;
        }
        finally
        {
            StopListening();
            stack.Pop();
        }
        if (failure is not null) throw new InvalidOperationException($"Failed to execute SimAction: {Name}", failure.ForNesting());
    }

    /// <summary>
    /// With some to spare: where the stack nearly ends, a scope answers that it knows nothing, and an action that runs itself for ever would
    /// end as if all were well.
    /// </summary>
    [SkipLocalsInit, MethodImpl(MethodImplOptions.NoInlining)]
    private static bool HasRoom()
    {
        Span<byte> spare = stackalloc byte[16 * 1024];
        spare[^1] = 0;
        return RuntimeHelpers.TryEnsureSufficientExecutionStack();
    }

    /// <summary>Runs code as an action of that name. Nothing happens for a parent that is in no simulation.</summary>
    public static void Execute(SimObject? parent, string name, Dictionary<string, object?>? parameters, Action body)
    {
        if (parent?.Sim is not { } sim) return;
        var action = new SimAction(parent, name, parameters);
        sim.ActionStack.Push(action);
        try
        {
            action._stack = sim.ActionStack.Snapshot();
            IEventScope[] scopes = [parent];
            action.PublishEvent("begin", scopes);
            body();
            action.PublishEvent("end", scopes);
        }
        finally
        {
            sim.ActionStack.Pop();
        }
    }

    /// <inheritdoc cref="Execute(SimObject, string, Dictionary{string, object}, Action)"/>
    public static void Execute(SimObject? parent, string name, Action body) => Execute(parent, name, null, body);

    /// <summary>Tells those scopes that the action begins or ends. Without scopes the event isn't published.</summary>
    /// <param name="dispatcher">Takes the place of the simulation.</param>
    public void PublishEvent(string name, IEventScope?[]? scopes, IEventDispatcher? dispatcher = null)
    {
        if (scopes is null) return;
        var parameters = new Dictionary<string, object?>(2) { ["action"] = this, ["trigger"] = Trigger };
        (dispatcher ?? _eventDispatcher).Publish(new NamedEvent([$"{name}_action", $"{name}_{Name}"], parameters), scopes);
    }

    public override string ToString() =>
        $"SimAction: {Name} {string.Join(", ", (Params ?? []).Select(entry => $"{entry.Key}: {ScriptFunctions.Print(entry.Value)}"))}";

    protected override void InitContext()
    {
        base.InitContext();
        Context!.Set("this", Parent);
    }

    protected override void InitParams()
    {
        if (_persistedParams?.Remove("action_stack", out object? stack) == true)
        {
            _stack = stack as Simulation.SimActionStack;
            Params!.Remove("action_stack");
        }
        base.InitParams();
    }

    /// <summary>Few actions have values, and there are many actions.</summary>
    protected override void InitValues()
    {
        if (ProtoScripted?.Values is not null) base.InitValues();
    }

    private SimAction MakeReady()
    {
        bool succeeds = false;
        try
        {
            Initialize();
            succeeds = true;
        }
        finally
        {
            if (!succeeds) StopListening();
        }
        return this;
    }

    private ValueCollection? GetOrCreateValues()
    {
        if (Values is null && Proto is not null) base.InitValues();
        return Values;
    }

    private void Run(IScriptInspectable? context, Simulation.SimActionStack stack)
    {
        _stack = stack.Snapshot();
        ProtoSimAction proto = ProtoSimAction!;
        List<Cost.AppliedCost>? applied = proto.Costs is null ? null : [];
        // Effects also reach the actions around them by their names.
        Context scope = Context.Create(context, _stack).Set("action", this).Set("applied_costs", applied);
        IEventScope[]? scopes = proto.EventScope.EvaluateAsArrayOrNull<IEventScope>(scope.With("global", GlobalScope.Instance));
        PublishEvent("begin", scopes);
        proto.Costs.ApplyAll(scope, applied);
        proto.Effects.QueueAll(scope);
        PublishEvent("end", scopes);
    }
}
