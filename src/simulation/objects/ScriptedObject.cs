using System;
using System.Collections.Generic;
using CV.Core;
using CV.Core.Collections;

namespace CV.Ivra;

/// <summary>An object of a simulation that content describes: its values, what it can do, and what it does when it hears events.</summary>
public class ScriptedObject : SimObject, ISimActionDispatcher
{
    private GeneratedScriptedObject? _generated;
    private string? _protoScriptName;
    private BindableList<QueuedActionCommand>? _queuedActions;

    /// <summary>Its values, whether they are initialised or not.</summary>
    protected ValueCollection? _values;

    public static new readonly StoredMembers<ScriptedObject> Stored = new(SimObject.Stored)
    {
        { "_generated", "generated", o => ref o._generated },
        { "_protoScriptName", o => ref o._protoScriptName },
        { "_values", o => ref o._values },
        { "QueuedActions", o => ref o._queuedActions },
        new ScriptMembers<ScriptedObject>()
            .Function("can_execute", o => o.CanExecute)
            .Function("eval_req", o => o.ScriptEvaluateRequirement)
            .Settable("parent", o => o.Parent, (o, parent) => o.Parent = parent, o => o.Context.ScriptGetOrDefault<string>("value_scope"))
            .Value("queued_actions", o => o.GetOrCreateQueuedActions())
            .Value("script_name", o => o.ScriptName)
            .Value("strings", o => o.Strings)
            .Value("values", o => o.Values),
    };

    /// <summary>An object to be read.</summary>
    public ScriptedObject()
    {
    }

    /// <summary>From a template or from a definition. Without a simulation it is the parent's.</summary>
    public ScriptedObject(
        GeneratedScriptedObject? generated_, ProtoScriptedObject? proto_, SimObject? parent_, Simulation? sim_,
        Dictionary<string, object?>? params_) =>
        throw new NotSupportedException("ScriptedObject is missing");

    /// <inheritdoc cref="ScriptedObject(GeneratedScriptedObject, ProtoScriptedObject, SimObject, Simulation, Dictionary{string, object})"/>
    public static ScriptedObject Create(
        GeneratedScriptedObject? generated_, ProtoScriptedObject? proto_, SimObject? parent_, Simulation? sim_,
        Dictionary<string, object?>? params_)
    {
        var created = new ScriptedObject(generated_, proto_, parent_, sim_, params_);
        created.Initialize();
        return created;
    }

    public ProtoScriptedObject? ProtoScripted => Proto as ProtoScriptedObject;

    /// <summary>The template that the object was made from.</summary>
    public GeneratedScriptedObject? Generated => _generated;

    /// <summary>The name by which the object's scripts know it.</summary>
    public virtual string ScriptName => _protoScriptName ?? "object";

    public ValueCollection? Values => throw new NotSupportedException("ScriptedObject.Values is missing");

    /// <summary>The texts of the definition, in the object's scope.</summary>
    public LocalizedStringExpression.Evaluator? Strings => throw new NotSupportedException("ScriptedObject.Strings is missing");

    /// <summary>What the object listens to. Null for one that never did.</summary>
    public IEnumerable<IEventSubscription>? Subscriptions => throw new NotSupportedException("ScriptedObject.Subscriptions is missing");

    public virtual BindableList<QueuedActionCommand>? QueuedActions => _queuedActions;

    /// <summary>Setting it moves the object, with its scope, to another parent, or makes it a root.</summary>
    public new SimObject? Parent
    {
        get => base.Parent;
        set => throw new NotSupportedException("ScriptedObject.Parent is missing");
    }

    /// <summary>Makes the object ready for use without performing what its definition does with new ones.</summary>
    public void InitializeWithoutCreate() => base.Initialize();

    public override void Initialize() => throw new NotSupportedException("ScriptedObject.Initialize is missing");

    /// <summary>Performs the action of that name, and passes it on to those children that want it. It may be nobody's.</summary>
    public void DispatchAction(string actionName_, Dictionary<string, object?>? parameters_, Schedule? schedule_ = null) =>
        throw new NotSupportedException("ScriptedObject.DispatchAction is missing");

    /// <param name="parameters_">Names and values in turn.</param>
    public void DispatchAction(string actionName_, params object?[] parameters_) => DispatchAction(actionName_, parameters_.ToNamedValues());

    /// <inheritdoc cref="ISimActionDispatcher.PerformAction"/>
    public bool? PerformAction(
        ProtoSimAction protoSimAction_, Dictionary<string, object?>? parameters_, List<LocalizedString>? errors_ = null,
        Schedule? schedule_ = null) =>
        throw new NotSupportedException("ScriptedObject.PerformAction is missing");

    /// <summary>An action of the definition. A name that it doesn't know is an error.</summary>
    public bool? PerformAction(string actionName_, Dictionary<string, object?>? parameters_) =>
        throw new NotSupportedException("ScriptedObject.PerformAction is missing");

    /// <inheritdoc cref="DispatchAction(string, object[])"/>
    public bool? PerformAction(string actionName_, params object?[] parameters_) => PerformAction(actionName_, parameters_.ToNamedValues());

    void ISimActionDispatcher.DispatchAction(string actionName_, Dictionary<string, object?>? parameters_, Schedule? schedule_)
    {
        if (Sim is not null) DispatchAction(actionName_, parameters_, schedule_);
    }

    bool? ISimActionDispatcher.PerformAction(
        ProtoSimAction protoSimAction_, Dictionary<string, object?>? parameters_, List<LocalizedString>? errors_, Schedule? schedule_) =>
        Sim is null ? null : PerformAction(protoSimAction_, parameters_, errors_, schedule_);

    public bool CanExecute(string actionName_, Dictionary<string, object?>? parameters_ = null) =>
        ProtoScripted?.Actions.GetOrDefault(actionName_)?.CanExecute(Context, parameters_) == true;

    /// <summary>Runs a named effect of the definition, or of the scope. False when there is none.</summary>
    /// <param name="innerEffects_">What the effect can call as "inner_effects".</param>
    public bool ExecuteEffect(
        string effectName_, IScriptInspectable? context_, Dictionary<string, object?>? params_, Action? innerEffects_ = null) =>
        throw new NotSupportedException("ScriptedObject.ExecuteEffect is missing");

    /// <inheritdoc cref="DispatchAction(string, object[])"/>
    public bool ExecuteEffect(string effectName_, IScriptInspectable? context_, params object?[] params_) =>
        ExecuteEffect(effectName_, context_, params_.ToNamedValues());

    /// <summary>True for a requirement that the definition doesn't have.</summary>
    /// <param name="messages_">Takes the texts that say what isn't met.</param>
    public bool EvaluateRequirement(string name_, Dictionary<string, object?>? params_ = null, List<LocalizedString>? messages_ = null) =>
        throw new NotSupportedException("ScriptedObject.EvaluateRequirement is missing");

    /// <summary>Calls the object's own function "generate".</summary>
    public virtual GeneratedScriptedObject? Generate(
        IScriptInspectable? context_, GeneratedScriptedObject? parent_, Dictionary<string, object?>? params_) =>
        throw new NotSupportedException("ScriptedObject.Generate is missing");

    /// <summary>Takes back what is to be performed later.</summary>
    public virtual void Cleanup() => throw new NotSupportedException("ScriptedObject.Cleanup is missing");

    protected override StoredMembers Members => Stored;

    protected override object? ScriptFallback => Values;

    protected virtual void InitValues() => throw new NotSupportedException("ScriptedObject.InitValues is missing");

    protected internal override void InitEventHandlers() => throw new NotSupportedException("ScriptedObject.InitEventHandlers is missing");

    internal BindableList<QueuedActionCommand> GetOrCreateQueuedActions() => _queuedActions ??= new BindableList<QueuedActionCommand>(1);

    private bool ScriptEvaluateRequirement(string name_, Dictionary<string, object?>? params_ = null) => EvaluateRequirement(name_, params_);
}
