using System;
using System.Collections.Generic;
using CV.Core;
using CV.Core.CollectionPool;
using CV.Core.Collections;
using CV.Praxel;

namespace CV.Ivra;

/// <summary>A simulation that content describes.</summary>
public class ScriptedSim : Simulation, ISimActionDispatcher, IGenerationModifier, SpawnEffect.Handler, SimCommandEffect.Handler
{
    private readonly Dictionary<string, GenerationModifiers> _generationModifiers = [];
    private int _deserializedProtoID;
    private BindableList<QueuedActionCommand>? _queuedActions;
    private ValueCollection? _values;

    /// <summary>Roots that couldn't be completed after a load, and that the definition gives up.</summary>
    private List<SimObject>? _deadRoots;

    public static new readonly StoredMembers<ScriptedSim> Stored = new(Simulation.Stored)
    {
        { "_protoID", sim => sim.Proto?.ProtoID ?? ProtoIDResolver.InvalidProtoID, (sim, id) => sim._deserializedProtoID = id },
        { "QueuedActions", sim => ref sim._queuedActions },
        { "Values", "values", sim => ref sim._values },
        new ScriptMembers<ScriptedSim>()
            .Value("proto", sim => sim.Proto)
            .Value("queued_actions", sim => sim.GetOrCreateQueuedActions()),
    };

    /// <summary>A simulation to be read.</summary>
    public ScriptedSim() => TrackEventHierarchy = true;

    /// <param name="seed">Without one, it follows from the time.</param>
    public ScriptedSim(ProtoSimulation protoSim_, DateTime now, long? seed = null) : this()
    {
        ArgumentNullException.ThrowIfNull(protoSim_);
        Proto = protoSim_;
        AddObjectHooks();
        UpdateTo(now);
        SetupRandomSeed(seed ?? now.Ticks);
        // Values may draw where they begin.
        Process(InitContext);
    }

    /// <summary>Null for a simulation that was read, until it is completed.</summary>
    public ProtoSimulation? Proto { get; private set; }

    public ValueCollection? Values => _values;

    public override string ScriptName => Proto?.Name ?? "sim";

    public override string SimName => ScriptName;

    public override string ValueScope => ScriptName;

    public virtual BindableList<QueuedActionCommand>? QueuedActions => _queuedActions;

    protected override StoredMembers Members => Stored;

    protected override object? ScriptFallback => _values;

    /// <summary>Performs what the definition does with a new simulation.</summary>
    public void PerformCreateAction() => PerformProtoAction(Proto?.CreateAction);

    /// <summary>Performs what the definition does before the simulation goes.</summary>
    public void PerformRemoveAction() => PerformProtoAction(Proto?.RemoveAction);

    public void Remove() => PerformRemoveAction();

    /// <summary>Finds the definition of a simulation that was read.</summary>
    public void ResolveProto()
    {
        if (_deserializedProtoID != ProtoIDResolver.InvalidProtoID) Proto ??= ProtoIDResolver.GetProtoByID<ProtoSimulation>(_deserializedProtoID);
    }

    public override bool TryResolveProtoSimCommandByName(string? name, out ProtoSimCommand? command)
    {
        command = Proto?.Commands.GetOrDefault(name);
        return command is not null;
    }

    /// <summary>Dispatches the action to all roots.</summary>
    public virtual void DispatchAction(string actionName, Dictionary<string, object?>? parameters, Schedule? when = null)
    {
        if (when is { } schedule)
        {
            var command = new QueuedActionCommand(this, actionName, parameters, schedule);
            GetOrCreateQueuedActions().Add(command);
            return;
        }
        Roots.ForEach(root => (root as ISimActionDispatcher)?.DispatchAction(actionName, parameters, null));
    }

    /// <summary>Has all roots perform the action. False when one of them couldn't.</summary>
    public virtual bool? PerformAction(
        ProtoSimAction protoSimAction, Dictionary<string, object?>? parameters, List<LocalizedString>? errors = null,
        Schedule? when = null)
    {
        if (when is { } schedule)
        {
            var command = new QueuedActionCommand(this, protoSimAction, parameters, schedule);
            GetOrCreateQueuedActions().Add(command);
            return null;
        }
        bool succeeds = true;
        Roots.ForEach(root =>
        {
            if ((root as ISimActionDispatcher)?.PerformAction(protoSimAction, parameters, errors, null) == false) succeeds = false;
        });
        return succeeds;
    }

    /// <summary>Keeps the command. The callbacks aren't called.</summary>
    public virtual void ProcessCommand(string name, Dictionary<string, object?>? parameters, Action? onProcessed, Action<object?>? onResponse) =>
        Block(new NamedCommand(name, parameters));

    /// <param name="data_">A definition or a template.</param>
    public virtual SimObject? Spawn(Schedule schedule, object? data_, SimObject? parent, Dictionary<string, object?>? parameters)
    {
        if (ScriptConvert.TryConvert(data_, out ProtoSimObject? proto) && proto is not null)
            return ScheduleSimObject(schedule, proto, parent, parameters);
        if (!ScriptConvert.TryConvert(data_, out GeneratedScriptedObject? generated) || generated is null)
            throw new InvalidOperationException($"Unexpected data_: {data_}");
        proto = generated.Proto ?? throw new InvalidOperationException($"The definition of the template {generated} is gone");
        return ScheduleSimObject(schedule, proto, parent, parameters.Merged(generated.InitParams));
    }

    public virtual void ModifyScriptedObjectGeneration(
        IScriptInspectable? context, string effectName, Dictionary<string, object?>? parameters)
    {
        if (effectName.EndsWith("_root", StringComparison.Ordinal)) return;
        foreach (ScriptedObject modifier in GetGenerationModifiers(effectName) ?? []) modifier.ExecuteEffect(effectName, context, parameters);
    }

    /// <summary>The objects that take part when templates are made. Null when there are none.</summary>
    public IReadOnlyList<ScriptedObject>? GetGenerationModifiers(string name)
    {
        if (!_generationModifiers.TryGetValue(name, out GenerationModifiers? modifiers))
            _generationModifiers[name] = modifiers = new GenerationModifiers(_values.ScriptInspect<IBindable>("generation_modifiers", name));
        return modifiers.Get();
    }

    public override void PostDeserialize()
    {
        ResolveProto();
        AddObjectHooks();
        base.PostDeserialize();
    }

    public override void SimObjectPostDeserializeFailure(SimObject simObject, Exception error)
    {
        if (Proto?.Requirements.GetOrDefault("remove_sim_object_on_error")?.Evaluate(Context.With("sim_object", simObject), null) == true)
            (_deadRoots ??= []).Add(simObject);
        else base.SimObjectPostDeserializeFailure(simObject, error);
    }

    internal BindableList<QueuedActionCommand> GetOrCreateQueuedActions() => _queuedActions ??= new BindableList<QueuedActionCommand>(1);

    protected override void InitContext()
    {
        Context.Set("context_name", ScriptName)
            .Set("spawn_handler", this)
            .Set(GeneratedScriptedObject.GENERATION_MODIFIER, this)
            .Set(SimName, this)
            .Set("value_scope", ValueScope)
            .SetGetter("proto_data", static () => GameProtoData.LoadedData)
            .SetFunction("get_sim", GetSimObjectByID);
        if (Rand is null) SetupRandomSeed(DateTime.UtcNow.Ticks);
        Context.Set("rand", Rand).Import((IScriptInspectable)new RandContext(Rand!)).MergeNamedEffects(Proto?.NamedEffects);

        if (Proto?.Values is null) return;
        _values ??= new ValueCollection();
        _values.WaitsForReaders = PostDeserializing;
        _values.Initialize(Proto.Values, Context, ValueScope);
        // An error that the player has played on with must not cost the save. Whoever reads the value gets it again.
        List<Exception> failures = [];
        _values.StopWaiting(failures);
        failures.ForEach(Stage.Log.Exception);
        _values.SetOnChangeContext(Context);
        _values.OnChange.Add(OnValuesChanged);
    }

    protected override void OnPostRootsDeserialized()
    {
        List<SimObject>? dead = _deadRoots;
        _deadRoots = null;
        dead?.ForEach(static root => root.GiveUp());
        base.OnPostRootsDeserialized();
    }

    private void OnValuesChanged()
    {
        if (!Processing) throw new InvalidOperationException($"Modified {this} values while not Processing");
    }

    private void AddObjectHooks()
    {
        if (Proto?.SimObjectAdded is { } added) OnSimObjectAdded += one => Execute(added, one);
        if (Proto?.SimObjectRemoved is { } removed) OnSimObjectRemoved += one => Execute(removed, one);

        void Execute(ProtoSimAction action, SimObject one) =>
            action.Execute(this, Context, new Dictionary<string, object?> { ["sim_object"] = one }, null);
    }

    private void PerformProtoAction(ProtoSimAction? action)
    {
        if (action is null) return;
        Process(() =>
        {
            using Pool<List<LocalizedString>>.Returner _ = ListPool<LocalizedString>.Use(out List<LocalizedString> errors);
            if (!action.CanExecute(Context, null, errors))
            {
                throw new InvalidOperationException(
                    $"{nameof(ScriptedSim)} ({this}) unable to perform proto action {action.Name}\n{string.Join('\n', errors)}");
            }
            action.Execute(this, Context, null, null);
        });
    }

    /// <summary>Keeps the list that a value gives, until the value changes.</summary>
    private sealed class GenerationModifiers
    {
        private readonly IBindable? _source;
        private List<ScriptedObject>? _modifiers;
        private bool _isStale = true;

        public GenerationModifiers(IBindable? source)
        {
            _source = source;
            source?.OnChange?.Add(this, static it => it._isStale = true);
        }

        public List<ScriptedObject>? Get()
        {
            if (_isStale) _modifiers = ScriptConvert.ConvertOrDefault<List<ScriptedObject>>(_source);
            _isStale = false;
            return _modifiers;
        }
    }
}
