using System;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// The named values of an owner. Each is made from its definition when it is first asked for, unless the definition wants it at once, and
/// then takes what was saved of it.
/// </summary>
public partial class ValueCollection : ICVSerializable, IEventScope, ISharedValue, IScriptInspectable
{
    internal static readonly ScriptMembers<ValueCollection> CollectionMembers = new ScriptMembers<ValueCollection>()
        .Value("values", collection => collection.Values)
        .Value("entries", collection => collection.Entries)
        .Value("proto", collection => collection.Proto)
        .Value("context", collection => collection.Context)
        .Value("keys", collection => collection.Keys)
        .Function("find", collection => collection.Find)
        .Function("get_serialized_values", collection => collection.Gather);

    private Dictionary<string, IGettable> _values = [];
    private readonly HashSet<string> _inCreation = [];
    private Dictionary<string, IProtoValue>? _protoValues;
    private List<string>? _adds;
    private List<string>? _keys;
    private IScriptInspectable? _fallback;

    /// <summary>Values that hold others, which wait until nothing else is being made here.</summary>
    private Queue<IGettable>? _waiting;

    private object?[]? _kept;

    public ValueCollection()
    {
    }

    /// <summary>Has a definition and a scope, but no values yet: <see cref="Merge"/> or <c>Initialize</c> bring them.</summary>
    public ValueCollection(
        IScriptInspectable? context, string? scope, ProtoValueCollection? proto, Func<EventHandler?>? getEventHandler = null)
    {
        Proto = proto;
        SetDefaultContext(context, scope, getEventHandler);
    }

    public ProtoValueCollection? Proto { get; set; }

    /// <summary>Raised for each change of a value.</summary>
    public virtual WeakEvent OnChange { get; set; } = new();

    /// <summary>The names of the definitions in their order, then those of added values.</summary>
    public IReadOnlyList<string> Keys => _keys ??= [.. _protoValues?.Keys ?? Enumerable.Empty<string>(), .. _adds ?? []];

    public int Count => Keys.Count;

    /// <summary>
    /// Whether values are made only when they are read, even those whose definitions want them at once. Those inside them wait, too.
    /// </summary>
    internal bool WaitsForReaders { get; set; }

    /// <summary>Makes all values that don't exist yet.</summary>
    public IReadOnlyDictionary<string, IGettable> AllValues
    {
        get
        {
            if (_values.Count == Count) return _values;
            foreach (string key in Keys) GetOrCreateValue(key, out _);
            return _values;
        }
    }

    /// <summary><see cref="AllValues"/> as scripts list them.</summary>
    public object? Values => AllValues.ScriptGet("values");

    public object? Entries => AllValues.ScriptGet("entries");

    /// <summary>Raises an error for a name that has no value.</summary>
    public IGettable this[string key] => GetOrCreateValue(key, out IGettable? value) ? value! : throw new KeyNotFoundException(key);

    /// <summary>Starts over with the values of a definition. One with a shared key makes the collection a shared one.</summary>
    public void Initialize(
        ProtoValueCollection? proto, IScriptInspectable? context, string? scope = null, Func<EventHandler?>? getEventHandler = null)
    {
        Proto = proto;
        if (proto?.SharedKey is not null) (context, scope) = Share(proto, context);
        Initialize(proto?.Values, context, scope, getEventHandler);
    }

    /// <summary>Starts over with these values. What was saved of them is still there.</summary>
    /// <param name="scope">The layer that owns the values. Without one, it stays or is the context's "value_scope".</param>
    /// <param name="getEventHandler">Lets definitions depend on events: <c>event('name')</c>.</param>
    public void Initialize(
        IReadOnlyDictionary<string, IProtoValue>? protoValues, IScriptInspectable? context, string? scope = null,
        Func<EventHandler?>? getEventHandler = null)
    {
        _values.Clear();
        _protoValues = protoValues.CopyOrNull();
        _createParams = null;
        _keys = null;
        SetDefaultContext(context, scope ?? _defaultCreateParams.Scope ?? ScopeOf(context), getEventHandler);
        CreateEagerValues(protoValues);
    }

    /// <summary>Adds definitions that the collection lacks. Their expressions are evaluated in a context of their own.</summary>
    public void Merge(IReadOnlyDictionary<string, IProtoValue>? protoValues, IScriptInspectable? context, string? scope = null)
    {
        if (protoValues is not { Count: > 0 }) return;
        CreateParams? createParams = null;
        foreach ((string name, IProtoValue proto) in protoValues)
        {
            if (!(_protoValues ??= []).TryAdd(name, proto)) continue;
            (_createParams ??= [])[proto] = createParams ??= new CreateParams(BuildContext(context, null), scope ?? ScopeOf(context));
            _keys = null;
        }
        CreateEagerValues(protoValues);
    }

    /// <summary>False for a name that has no value. Raises an error for a value that can't be made.</summary>
    public bool GetOrCreateValue(string key, out IGettable? value)
    {
        if (_values.TryGetValue(key, out value)) return true;
        if (_protoValues is null || !_protoValues.TryGetValue(key, out IProtoValue? proto)) return false;
        if (!_inCreation.Add(key))
        {
            Stage.Log.Warning($"'{key}' is needed to make '{key}'");
            return false;
        }
        CreateParams createParams = ParamsOf(proto);
        // A saved value is made again only to get its saved content: random numbers that this takes must not count.
        IDisposable? rehearsal = _serializedValues?.ContainsKey(key) == true ? SimRand.Rehearse() : null;
        long refusals = SimRand.Refusals;
        Exception? failure = null;
        try
        {
            RuntimeHelpers.EnsureSufficientExecutionStack();
            var dependencyToken = new CallbackToken();
            value = proto.CreateValueInstance(createParams.Context, createParams.Scope, dependencyToken);
            if (value is null) return false;
            dependencyToken.Invoke();
            if (refusals != SimRand.Refusals) throw new SimRand.RandAdvanceException("Its initial content draws where it mustn't.");
        }
        catch (Exception error)
        {
            failure = error;
        }
        finally
        {
            rehearsal?.Dispose();
            _inCreation.Remove(key);
        }
        if (failure is not null)
        {
            // Thrown out here, errors of values that need each other don't pile up on the stack.
            object? name = createParams.Context.ScriptGetOrDefault<object>("context_name");
            throw new InvalidOperationException(
                $"Unable to create value: {key}(context: {name}, scope: {createParams.Scope})", failure);
        }
        _values[key] = value!;
        if (value is ValueCollectionsByID.WrapperClass family) family.Get().WaitsForReaders = WaitsForReaders || _inCreation.Count > 0;
        Load(key, value!);
        if (!WaitsForReaders && value is NestedValueCollection or ValueCollectionsByID.WrapperClass) (_waiting ??= []).Enqueue(value);
        List<Exception>? failures = null;
        // What lies inside may need the value for which this one was made.
        while (_inCreation.Count == 0 && _waiting?.TryDequeue(out IGettable? next) == true) StopWaiting(next, failures ??= []);
        // The value is there, also where one inside can't be made.
        Adopt(value!);
        ThrowFirst(failures);
        return true;
    }

    /// <param name="fallback">Looks in the fallback if the collection has no such value.</param>
    public bool TryGetValue(object? key, out object? result, bool fallback)
    {
        if (key?.ToString() is { } name && GetOrCreateValue(name, out IGettable? value))
        {
            result = value;
            return true;
        }
        result = null;
        return fallback && _fallback is not null && _fallback.ScriptTryGet(key, out result);
    }

    /// <summary>Null for a name that has no value, or one that can't be made.</summary>
    public IGettable? GetOrDefault(string key)
    {
        IGettable? value = null;
        try
        {
            GetOrCreateValue(key, out value);
        }
        catch (Exception)
        {
        }
        return value;
    }

    public T? GetOrDefaultAs<T>(string key, T? fallback = default) =>
        GetOrDefault(key) is { } value ? ScriptConvert.ConvertOrDefault(value, fallback) : fallback;

    public bool ContainsKey(string key) => _protoValues?.ContainsKey(key) == true || _adds?.Contains(key) == true;

    /// <summary>Finds a value here or, breadth first, in the collections inside. Null when there is none.</summary>
    public IGettable? Find(string name)
    {
        var collections = new Queue<ValueCollection>([this]);
        while (collections.TryDequeue(out ValueCollection? collection))
        {
            if (collection.GetOrCreateValue(name, out IGettable? found)) return found;
            foreach (string key in collection.Keys)
            {
                // Only values that may hold others are worth making on the way.
                bool mayNest = collection._protoValues.GetOrDefault(key) is null or ProtoValueCollection;
                if (mayNest && collection.GetOrCreateValue(key, out IGettable? value) && value is NestedValueCollection nested)
                    collections.Enqueue(nested.Get());
            }
        }
        return null;
    }

    /// <summary>Adds a value that has no definition.</summary>
    public void Add(string key, IGettable value)
    {
        if (ContainsKey(key)) throw new ArgumentException($"Key {key} already exists in the ValueCollection");
        _values[key] = value;
        (_adds ??= []).Add(key);
        _keys = null;
        AddDependency(value as IBindable);
    }

    /// <summary>Forgets a value and its definition; all of them without a name.</summary>
    public void Clear(string? name = null)
    {
        _keys = null;
        if (name is null)
        {
            _values.Clear();
            _protoValues?.Clear();
            _adds = null;
            return;
        }
        // A new dictionary keeps the order: in the old one, the next value to be added would take the free place between the others.
        if (_values.Remove(name, out IGettable? value))
        {
            _values = new Dictionary<string, IGettable>(_values);
            RemoveDependency(value as IBindable);
        }
        if (_protoValues?.Remove(name, out IProtoValue? proto) == true)
        {
            _protoValues = new Dictionary<string, IProtoValue>(_protoValues);
            _createParams?.Remove(proto);
        }
        _adds?.Remove(name);
    }

    /// <summary>Asked by scripts for names that the collection doesn't know.</summary>
    public void SetFallback(IScriptInspectable? fallback) => _fallback = fallback;

    public virtual void AddDependency(IBindable? value) => value?.OnChange?.Add(OnChange);

    public virtual void RemoveDependency(IBindable? value) => value?.OnChange?.Remove(OnChange);

    public virtual bool ScriptTryGet(object? key, out object? result) =>
        CollectionMembers.TryGet(this, ref _kept, key, out result) || TryGet(key, out result);

    /// <summary>Finds a value for scripts, after the collection's own members.</summary>
    protected virtual bool TryGet(object? key, out object? result) => TryGetValue(key, out result, true);

    /// <summary>Makes the values that their definitions want at once.</summary>
    /// <param name="failures">Takes the errors of those that can't be made.</param>
    internal void StopWaiting(List<Exception> failures)
    {
        if (!WaitsForReaders) return;
        WaitsForReaders = false;
        failures.AddRange(_paramFailures ?? []);
        CreateEagerValues(_protoValues, failures);
    }

    private static void StopWaiting(IGettable value, List<Exception> failures)
    {
        if (value is NestedValueCollection nested) nested.Get().StopWaiting(failures);
        else if (value is ValueCollectionsByID.WrapperClass family) family.Get().StopWaiting();
    }

    /// <remarks>Each of them may have effects or a timer, and so none is left out because of another.</remarks>
    /// <param name="failures">Takes the errors of those that can't be made. Without it, the first one is raised at the end.</param>
    private void CreateEagerValues(IReadOnlyDictionary<string, IProtoValue>? protoValues, List<Exception>? failures = null)
    {
        if (protoValues is null || WaitsForReaders) return;
        List<Exception> errors = failures ?? [];
        foreach ((string name, IProtoValue proto) in protoValues)
        {
            IGettable? present = _values.GetValueOrDefault(name);
            // A collection that was there when it was saved goes on: it may have timers and effects.
            bool goesOn = proto is ProtoValueCollection or ProtoValueCollectionsByID && _serializedValues?.ContainsKey(name) == true;
            if (present is null && proto.Lazy && !goesOn) continue;
            long refusals = SimRand.Refusals;
            try
            {
                if (present is null) GetOrCreateValue(name, out _);
                else StopWaiting(present, errors);
            }
            catch (Exception) when (refusals != SimRand.Refusals)
            {
                // The value needs a random number, which can't be had here. It is made when it is read where it can be had.
                SimRand.Refusals = refusals;
            }
            catch (Exception error)
            {
                errors.Add(error);
            }
        }
        if (failures is null) ThrowFirst(errors);
    }

    private static void ThrowFirst(List<Exception>? failures)
    {
        if (failures is { Count: > 0 }) ExceptionDispatchInfo.Throw(failures[0]);
    }

    /// <summary>Makes a new value one of the collection's.</summary>
    private void Adopt(IGettable value)
    {
        if (value is BaseValue baseValue) baseValue.Collection = this;
        if (_onChangeContext is not null) SetOnChangeContext(value, _onChangeContext);
        if (value is not NestedValueCollection { Proto.SharedKey: not null }) AddDependency(value as IBindable);
    }
}
