using System;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using CV.Core;
using CV.Core.CollectionPool;
using CV.Core.Collections;

namespace CV.Ivra;

/// <summary>An object of a simulation that content describes: its values, what it can do, and what it does when it hears events.</summary>
public partial class ScriptedObject : SimObject, ISimActionDispatcher
{
    private GeneratedScriptedObject? _generated;
    private string? _protoScriptName;
    private BindableList<QueuedActionCommand>? _queuedActions;
    private EventHandler? _eventHandler;
    private LocalizedStringExpression.Evaluator? _strings;

    /// <summary>The children that get every action that is dispatched to the object.</summary>
    private CVLinkedList<ScriptedObject>? _dispatchChildren;

    private string?[]? _defaultActionHandlerDispatchNames;

    /// <summary>The object's values, whether they are initialised or not.</summary>
    protected ValueCollection? _values;

    /// <summary>An object to be read.</summary>
    public ScriptedObject()
    {
    }

    /// <summary>From a template or from a definition. Without a simulation it is the parent's.</summary>
    public ScriptedObject(
        GeneratedScriptedObject? generated, ProtoScriptedObject? proto, SimObject? parent, Simulation? sim,
        Dictionary<string, object?>? parameters)
        : base(CheckSim(sim, parent)!, parent, ResolveProto(generated, proto, parameters), parameters) =>
        (_generated, _protoScriptName) = (generated, ProtoScripted?.ScriptName);

    /// <inheritdoc cref="ScriptedObject(GeneratedScriptedObject, ProtoScriptedObject, SimObject, Simulation, Dictionary{string, object})"/>
    public static ScriptedObject Create(
        GeneratedScriptedObject? generated, ProtoScriptedObject? proto, SimObject? parent, Simulation? sim,
        Dictionary<string, object?>? parameters)
    {
        var created = new ScriptedObject(generated, proto, parent, sim, parameters);
        created.Initialize();
        return created;
    }

    public ProtoScriptedObject? ProtoScripted => Proto as ProtoScriptedObject;

    /// <summary>The template that the object was made from.</summary>
    public GeneratedScriptedObject? Generated => _generated;

    /// <summary>The name by which the object's scripts know it.</summary>
    public virtual string ScriptName => _protoScriptName ?? "object";

    public ValueCollection? Values => EnsureReadable()._values;

    /// <summary>The texts of the definition, in the object's scope.</summary>
    public LocalizedStringExpression.Evaluator? Strings => _strings ??=
        ProtoScripted?.Strings is { } strings && Context is not null ? new(strings, Context) : null;

    /// <summary>The object's subscriptions. Null if it never had an event handler.</summary>
    public IEnumerable<IEventSubscription>? Subscriptions => _eventHandler?.Subscriptions;

    public virtual BindableList<QueuedActionCommand>? QueuedActions => _queuedActions;

    /// <summary>Setting it moves the object, with its scope, to another parent, or makes it a root.</summary>
    public new SimObject? Parent { get => base.Parent; set => MoveTo(value); }

    /// <summary>Makes the object ready for use without performing what its definition does with new ones.</summary>
    public void InitializeWithoutCreate() => base.Initialize();

    public override void Initialize()
    {
        base.Initialize();
        PerformLifeAction(ProtoScripted?.CreateAction, "create");
        Sim?.Publish(new SimObjectCreatedEvent(this));
    }

    /// <summary>Performs the action of that name, and passes it on to those children that want it. It is no error when none takes it.</summary>
    public void DispatchAction(string actionName, Dictionary<string, object?>? parameters, Schedule? when = null)
    {
        if (Sim is null) throw new InvalidOperationException($"Failed to Dispatch Action! ({this}.{actionName}) Sim == null");
        if (when is { } schedule)
        {
            if (!IsGoing) GetOrCreateQueuedActions().Add(new QueuedActionCommand(this, actionName, parameters, schedule));
            return;
        }
        if (ProtoScripted?.Actions.GetOrDefault(actionName) is { } action && action.Dispatch?.Evaluate<bool>(Context) != false)
            PerformAction(action, parameters);
        // Each of these may remove the object.
        if (Sim is not null && _defaultActionHandlerDispatchNames?.Contains(actionName) == true)
        {
            parameters = parameters.Merge("stack_name", actionName);
            ProtoSimAction handler = ProtoScripted!.DefaultActionHandler!;
            Context context = Context.With("action_name", actionName);
            if (handler.CanExecute(context, parameters)) handler.Execute(this, context, parameters, null);
        }
        if (_dispatchChildren is not { Count: > 0 } children) return;
        RuntimeHelpers.EnsureSufficientExecutionStack();
        using Pool<List<ScriptedObject>>.Returner _ = ListPool<ScriptedObject>.Use(out List<ScriptedObject> snapshot);
        snapshot.AddRange(children);
        foreach (ScriptedObject child in snapshot)
        {
            if (Sim is null) return;
            if (child.Sim is not null) child.DispatchAction(actionName, parameters);
        }
    }

    /// <param name="parameters">Names and values in turn.</param>
    public void DispatchAction(string actionName, params object?[] parameters) => DispatchAction(actionName, parameters.ToNamedValues());

    /// <inheritdoc cref="ISimActionDispatcher.PerformAction"/>
    public bool? PerformAction(
        ProtoSimAction protoSimAction, Dictionary<string, object?>? parameters, List<LocalizedString>? errors = null,
        Schedule? when = null)
    {
        if (when is { } schedule)
        {
            if (!IsGoing) GetOrCreateQueuedActions().Add(new QueuedActionCommand(this, protoSimAction, parameters, schedule));
            return null;
        }
        if (!protoSimAction.CanExecute(Context, parameters, errors)) return false;
        protoSimAction.Execute(this, Context, parameters, null);
        return true;
    }

    /// <summary>An action of the definition. A name that it doesn't know is an error.</summary>
    public bool? PerformAction(string actionName, Dictionary<string, object?>? parameters)
    {
        if (Sim is null) throw new InvalidOperationException($"Failed to Dispatch Action! ({this}.{actionName}) Sim == null");
        return ProtoScripted?.Actions.GetOrDefault(actionName) is { } action
            ? PerformAction(action, parameters)
            : throw new InvalidOperationException($"Failed to Dispatch Action! ({this}.{actionName}) action not found");
    }

    /// <inheritdoc cref="DispatchAction(string, object[])"/>
    public bool? PerformAction(string actionName, params object?[] parameters) => PerformAction(actionName, parameters.ToNamedValues());

    void ISimActionDispatcher.DispatchAction(string actionName, Dictionary<string, object?>? parameters, Schedule? schedule)
    {
        if (Sim is not null) DispatchAction(actionName, parameters, schedule);
    }

    bool? ISimActionDispatcher.PerformAction(
        ProtoSimAction protoSimAction, Dictionary<string, object?>? parameters, List<LocalizedString>? errors, Schedule? schedule) =>
        Sim is null ? null : PerformAction(protoSimAction, parameters, errors, schedule);

    public bool CanExecute(string actionName, Dictionary<string, object?>? parameters = null) =>
        ProtoScripted?.Actions.GetOrDefault(actionName)?.CanExecute(Context, parameters) == true;

    /// <summary>Runs a named effect of the definition, or of the scope. False when there is none.</summary>
    /// <param name="innerEffects">An action that the effect can call as "inner_effects".</param>
    public bool ExecuteEffect(
        string effectName, IScriptInspectable? outer, Dictionary<string, object?>? parameters, Action? innerEffects = null)
    {
        if (Sim is null) throw new InvalidOperationException($"Failed to Execute Effect! ({this}.{effectName})  Sim == null");
        Context context = outer is null && innerEffects is null ? Context! : Context.Create(Context, outer);
        if (innerEffects is not null) context.SetNamedEffect("inner_effects", innerEffects);
        if (context.ScriptInspect<IExecutable>(IExecutableExtensions.NAMED_EFFECTS, effectName) is not { } effect) return false;
        effect.Execute(context, parameters);
        return true;
    }

    /// <inheritdoc cref="DispatchAction(string, object[])"/>
    public bool ExecuteEffect(string effectName, IScriptInspectable? outer, params object?[] parameters) =>
        ExecuteEffect(effectName, outer, parameters.ToNamedValues());

    /// <summary>True for a requirement that the definition doesn't have.</summary>
    /// <param name="messages">Takes the texts that say what isn't met.</param>
    public bool EvaluateRequirement(string name, Dictionary<string, object?>? parameters = null, List<LocalizedString>? messages = null) =>
        ProtoScripted?.Requirements.GetOrDefault(name)?.Evaluate(Context.With(parameters), messages) != false;

    /// <summary>Calls the object's own function "generate".</summary>
    public virtual GeneratedScriptedObject? Generate(
        IScriptInspectable? context, GeneratedScriptedObject? parent, Dictionary<string, object?>? parameters) =>
        this.ScriptInvoke<GeneratedScriptedObject?>("generate", context, parent, parameters);

    /// <summary>Takes back what is to be performed later.</summary>
    public virtual void Cleanup()
    {
        BindableList<QueuedActionCommand>? commands = _queuedActions;
        _queuedActions = null;
        foreach (QueuedActionCommand command in commands ?? []) Sim?.Withdraw(command);
    }

    public override string ToString()
    {
        // Values can be read only when they exist, and an object may be named before.
        if (_isReadable && _values is not null && Proto is not null
            && _values.ScriptGetOrDefault<string>("debug_string") is { } text) return text;
        return Proto is not null ? base.ToString()
            : $"{GetType().Name}:{InstanceID} <invalid {ScriptName}> ({_deserializedProtoID}){(Sim is null ? "<removed>" : "")}";
    }

    public override void OnPreRemove()
    {
        base.OnPreRemove();
        if (Proto is null || !_isReadable) return;
        if (Sim is not null) DispatchAction("pre_remove", new Dictionary<string, object?> { ["removing"] = this });
        PerformRemoveActions(this);
        if (Sim is not null) DispatchAction("post_remove", new Dictionary<string, object?> { ["removed"] = this });
        CleanupAll(this);
    }

    protected override object? ScriptFallback => Values;

    protected override void InitNonSerialized()
    {
        if (_isReadable) return;
        // Scripts that run on the way may ask for what there is by then.
        _isReadable = true;
        bool succeeds = false;
        try
        {
            // The scope lies within the parent's.
            (Parent as ScriptedObject)?.EnsureReadable();
            base.InitNonSerialized();
            InitValues();
            InitDispatch();
            succeeds = true;
        }
        finally
        {
            _isReadable = succeeds;
        }
    }

    protected override void InitContext()
    {
        base.InitContext();
        Context!.Set(ScriptName, this).Set("event_scope", this).MergeNamedEffects(ProtoScripted?.NamedEffects);
    }

    protected override void InitParams()
    {
        Params.Merge(_generated?.InitParams);
        base.InitParams();
        if (!Transient) Simulation.SanitizeParams(Params, true);
        foreach (string name in ProtoScripted?.PersistedParams ?? [])
        {
            if (Params!.TryGetValue(name, out object? value)) (_persistedParams ??= [])[name] = value;
        }
    }

    protected virtual void InitValues()
    {
        _values ??= new ValueCollection();
        _values.WaitsForReaders = _isAhead;
        _values.Initialize(ProtoScripted?.Values, Context, null, GetOrCreateEventHandler);
        if (!_isAhead) _values.SetOnChangeContext(Context);
        _values.OnChange.Add(OnValuesChanged);
    }

    protected internal override void InitEventHandlers()
    {
        if (ProtoScripted?.EventHandlers is not { } handlers) return;
        List<Exception>? failures = CanBePlayed ? [] : null;
        GetOrCreateEventHandler()?.Subscribe(handlers, this, this, failures);
        failures?.ForEach(Stage.Log.Exception);
    }

    protected override void OnChildAdded(SimObject added)
    {
        if (added is not ScriptedObject child) return;
        if (child.TakesParentActions) (_dispatchChildren ??= new()).AddLast(child);
        TryPerformAction("child_added", "child", child);
    }

    protected override void OnChildRemoved(SimObject removed)
    {
        if (removed is not ScriptedObject child) return;
        try
        {
            TryPerformAction("child_removed", "child", child);
        }
        finally
        {
            _dispatchChildren?.Remove(child);
        }
    }

    protected override void OnSessionStart(object? sessionData)
    {
        if (ProtoScripted?.StartSession is { } action) PerformAction(action, new Dictionary<string, object?> { ["session_data"] = sessionData });
    }

    protected override void OnRemovedFromSim()
    {
        // Objects that come later may get the same id, and with it what is still queued.
        Cleanup();
        StopListening();
        _values?.Retire();
        _dispatchChildren = null;
    }

    protected override List<object?> GetCloneExcludes(SimObject root, List<object?>? excludes)
    {
        excludes = base.GetCloneExcludes(root, excludes);
        excludes.Add(_generated);
        return excludes;
    }

    /// <summary>The copy stands for itself. What it has of the template, it keeps.</summary>
    protected override void OnPostCloned(SimObject copy)
    {
        if (copy is not ScriptedObject { _generated: { } generated } clone) return;
        clone._persistedParams = clone._persistedParams.Merged(generated.InitParams);
        clone._generated = null;
    }

    internal BindableList<QueuedActionCommand> GetOrCreateQueuedActions() => _queuedActions ??= new BindableList<QueuedActionCommand>(1);

    private bool TakesParentActions => Param<bool>("dispatch_parent_actions") || ProtoScripted?.DispatchParentActions == true;

    private void InitDispatch()
    {
        try
        {
            _defaultActionHandlerDispatchNames = ProtoScripted?.DefaultActionHandler?.Dispatch.EvaluateAsArray<string?>(Context);
        }
        catch (Exception error) when (_missing is not null)
        {
            _missing.Add(error);
        }
    }

    private protected void StopListening() => _eventHandler?.Unsubscribe();

    private EventHandler? GetOrCreateEventHandler() => _eventHandler ??= Sim is null ? null : new EventHandler(Sim);

    private void OnValuesChanged()
    {
        if (Sim is { Processing: false }) throw new InvalidOperationException($"Modified {this} values while Sim is not Processing");
    }

    private void MoveTo(SimObject? parent)
    {
        SimObject? old = base.Parent;
        if (parent == old && (Transient || IsInPlace) || HasGone) return;
        if (parent is not null && parent.Sim != Sim) throw new InvalidOperationException();
        if (parent == this || parent is not null && IsAncestorOf(parent))
            throw new InvalidOperationException($"{this} can't become a child of {parent}, which is below it");

        try
        {
            if (!Transient && old is not null && IsInPlace) old.RemoveChild(this);
        }
        finally
        {
            // The old parent's actions may fail. They may also have removed the object or moved it elsewhere, removed its new parent, with which
            // it goes, or moved that below the object.
            bool isOnItsWay = Sim is not null && base.Parent == old && (old is null || !IsInPlace);
            if (isOnItsWay)
            {
                if (parent is { HasGone: true }) Remove();
                else Join(parent is not null && IsAncestorOf(parent) ? null : parent);
            }
        }
    }

    private void Join(SimObject? parent)
    {
        SimObject? old = base.Parent;
        if ((old?.Context ?? Sim?.Context) is { } oldScope) Context?.RemoveImport(oldScope);
        base.Parent = parent;
        Context?.Import((IScriptInspectable?)(parent?.Context ?? Sim?.Context));
        if (Transient) return;
        Sim?.SetIsRoot(this, parent is null);
        parent?.AddChild(this);
    }

    /// <summary>
    /// Performs the definition's action for new objects, or for those that go. An object that may not do that is an error.
    /// </summary>
    private void PerformLifeAction(ProtoSimAction? action, string what)
    {
        if (Sim is null || action is null) return;
        using Pool<List<LocalizedString>>.Returner _ = ListPool<LocalizedString>.Use(out List<LocalizedString> messages);
        if (!action.Evaluate(Context, null, messages, messages).Passed())
            throw new InvalidOperationException($"Unable to {what} {this}\n{string.Join('\n', messages)}");
        PerformAction(action, null);
    }

    private void TryPerformAction(string name, string parameter, object? value)
    {
        if (Sim is not null && ProtoScripted?.Actions.GetOrDefault(name) is { } action)
            PerformAction(action, new Dictionary<string, object?> { [parameter] = value });
    }

    /// <summary>Children go before their parents.</summary>
    private static void PerformRemoveActions(SimObject simObject)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        simObject.Children.ForEach(PerformRemoveActions);
        if (simObject is ScriptedObject scripted) scripted.PerformLifeAction(scripted.ProtoScripted?.RemoveAction, "remove");
    }

    private static void CleanupAll(SimObject simObject)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        (simObject as ScriptedObject)?.Cleanup();
        simObject.Children.ForEach(CleanupAll);
    }

    private static Simulation? CheckSim(Simulation? sim, SimObject? parent) => sim is null || parent is null || parent.Sim == sim
        ? sim ?? parent?.Sim
        : throw new ArgumentException("If parent_ and sim_ are defined then parent_.Sim == sim_ must be true");

    /// <summary>The parameters can name another definition: those of the creator, or else those of the template.</summary>
    private static ProtoScriptedObject? ResolveProto(
        GeneratedScriptedObject? generated, ProtoScriptedObject? proto, Dictionary<string, object?>? parameters)
    {
        const string Override = "proto_override";
        if (generated is null == proto is null) throw new ArgumentException("Must provide generated_ OR proto_");
        proto ??= generated!.Proto ?? throw new InvalidOperationException($"The definition of the template {generated} is gone");
        if (parameters?.ContainsKey(Override) != true) parameters = generated?.InitParams;
        return parameters?.ContainsKey(Override) != true ? proto
            : ProtoIDResolver.GetOrDefaultProtoByID<IProtoIdentifiable>(parameters.GetOrDefaultAs<int>(Override)) as ProtoScriptedObject ?? proto;
    }

    private bool ScriptEvaluateRequirement(string name, Dictionary<string, object?>? parameters = null) =>
        EnsureReadable().EvaluateRequirement(name, parameters);

    private bool ScriptCanExecute(string actionName, Dictionary<string, object?>? parameters = null) =>
        EnsureReadable().CanExecute(actionName, parameters);
}
