using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// A family of collections that have the same definitions: one for each id, which scripts also reach by name or by object. Members are
/// made when they are asked for, unless the definition wants them at once, and go when their id does.
/// </summary>
public class ValueCollectionsByID : ISerializableValue, IBindable, IScriptInspectable
{
    private static readonly ScriptMembers<ValueCollectionsByID> _members = new ScriptMembers<ValueCollectionsByID>()
        .Value("payload", family => family.Payload)
        .Value("count", family => family.Count)
        .Value("value_collections", family => family.ValueCollections)
        .Function("get_id", family => family.GetID);

    /// <summary>Members of the family may have these names where it has no such list.</summary>
    private static readonly ScriptMembers<ValueCollectionsByID> _lists = new ScriptMembers<ValueCollectionsByID>()
        .Value("ids", family => family.IDs)
        .Value("names", family => family.Names)
        .Value("proto_objects", family => family.ProtoObjects);

    private readonly ProtoValueCollectionsByID _proto;
    private readonly IScriptInspectable _context;
    private readonly FamilyIDs _ids;
    private Members<ValueCollection> _valueCollections;
    private ProtoValueCollection? _memberProto;
    private IScriptInspectable? _onChangeContext;
    private WrapperClass? _wrapper;
    private object?[]? _kept;
    private bool _dirty = true;

    public ValueCollectionsByID(ProtoValueCollectionsByID? proto_, IScriptInspectable? context_)
    {
        ArgumentNullException.ThrowIfNull(proto_);
        ArgumentNullException.ThrowIfNull(context_);
        (_proto, _context) = (proto_, context_);
        _ids = FamilyIDs.Of(proto_, context_);
        _valueCollections = new Members<ValueCollection>(_ids);
        UpdateIDs();
        AddDependency(_valueCollections);
    }

    public virtual WeakEvent OnChange { get; set; } = new();

    /// <summary>The family as a value of a collection.</summary>
    public IGettable Wrapper
    {
        get
        {
            if (_wrapper is not null) return _wrapper;
            _wrapper = new WrapperClass(this);
            _wrapper.Init(_proto, _context);
            return _wrapper;
        }
    }

    /// <inheritdoc cref="ValueCollection.WaitsForReaders"/>
    internal bool WaitsForReaders { get; set; }

    /// <summary>The ids that can have a member, or those that do where any can.</summary>
    public long[]? IDs => [.. UpToDate.Admitted ?? (IEnumerable<long>)_valueCollections.Keys];

    /// <summary>Null for a family that has no names.</summary>
    public string[]? Names => UpToDate.GetNames(_valueCollections.Keys);

    /// <summary>Null for a family that isn't about definitions.</summary>
    public ProtoIdentifiable[]? ProtoObjects => UpToDate.ProtoObjects;

    public int Count => UpToDate.Admitted?.Count ?? _valueCollections.Count;

    public BindableDictionary<long, ValueCollection> ValueCollections
    {
        get
        {
            UpdateIDs();
            return _valueCollections;
        }
    }

    public object? Payload => GetPayload(out object? payload, false) ? payload : null;

    private FamilyIDs UpToDate
    {
        get
        {
            UpdateIDs();
            return _ids;
        }
    }

    /// <summary>Makes the member if there can be one. The key is an id, or what the definition can find the id of.</summary>
    public ValueCollection? this[object? key] => ObjectToID(key, out long id) ? GetOrCreateValueCollection(id) : null;

    public bool ObjectToID(object? key, out long id) => UpToDate.TryGetID(key, out id);

    /// <summary>0 for what can't have a member.</summary>
    public long GetID(object? key) => ObjectToID(key, out long id) ? id : 0;

    /// <param name="payload">The member's saved values.</param>
    public ValueCollection GetOrCreateValueCollection(long id, Dictionary<string, object?>? payload = null)
    {
        if (_valueCollections.TryGetValue(id, out ValueCollection? member))
        {
            member.LoadSerializedValues(payload);
            return member;
        }
        // Outside of its commands a simulation is only read: a member that is made for that is no change of it.
        if (_context.ScriptGetOrDefault<object>("event_dispatcher") is not Simulation { Processing: false }) return Create(id, payload);
        RemoveDependency(_valueCollections);
        try
        {
            return Create(id, payload);
        }
        finally
        {
            AddDependency(_valueCollections);
        }
    }

    private ValueCollection Create(long id, Dictionary<string, object?>? payload)
    {
        // The family announces the member when it is complete.
        using IDisposable _ = _valueCollections.OnChange.Disable();
        ValueCollection member = RemovableValueCollection.Create(_valueCollections, id, _proto.Value is not null);
        member.WaitsForReaders = WaitsForReaders;
        _valueCollections.Add(id, member);
        Context context = ContextOf(id);
        member.LoadSerializedValues(payload);
        // A value that can't be made doesn't keep the member from being there. Only who reads that value gets the error again: after a load,
        // members of which nothing was saved are made anew when they are asked for, and then all must be as it was.
        Stage.Guarded.Run(() => member.Initialize(_memberProto ??= new() { Value = _proto.Value, Values = _proto.Values }, context));
        member.SetFallback(context);
        if (_onChangeContext is not null) member.SetOnChangeContext(Context.Create(context, _onChangeContext));
        AddDependency(member);
        return member;
    }

    /// <summary>The change effects of all members run in this scope, each with what tells the member from others.</summary>
    public void SetOnChangeContext(IScriptInspectable? context)
    {
        _onChangeContext = context;
        foreach ((long id, ValueCollection member) in _valueCollections.ToArray())
            member.SetOnChangeContext(Context.Create(member, ContextOf(id), context));
    }

    /// <inheritdoc cref="ValueCollection.Retire"/>
    public void Retire()
    {
        _onChangeContext = null;
        foreach ((_, ValueCollection member) in _valueCollections.ToArray()) member.Retire();
    }

    /// <summary>Has the members make the values that their definitions want at once.</summary>
    internal void StopWaiting()
    {
        if (!WaitsForReaders) return;
        WaitsForReaders = false;
        List<Exception> failures = [];
        foreach ((_, ValueCollection member) in _valueCollections.ToArray()) member.StopWaiting(failures);
        failures.ForEach(Stage.Log.Exception);
    }

    /// <summary>Has the ids read again, when there may be others.</summary>
    public void MarkDirty()
    {
        _dirty = true;
        CreateEagerMembers();
    }

    /// <summary>Removes the members whose ids are gone.</summary>
    public void UpdateIDs()
    {
        if (!_dirty) return;
        // The definition's expressions may look at the family.
        _dirty = false;
        _ids.Source?.OnChange?.Remove(MarkDirty);
        try
        {
            _ids.Read();
        }
        finally
        {
            _ids.Source?.OnChange?.Add(MarkDirty);
        }
        using IDisposable _ = OnChange.Disable();
        foreach (long id in _valueCollections.Keys.Where(id => _ids.Admitted?.Contains(id) == false).ToArray())
        {
            _valueCollections[id].Retire();
            _valueCollections.Remove(id);
        }
        _valueCollections.InOrder = false;
    }

    public virtual void AddDependency(IBindable? value) => value?.OnChange?.Add(OnChange);

    public virtual void RemoveDependency(IBindable? value) => value?.OnChange?.Remove(OnChange);

    /// <summary>The payloads of the members that have any, by id.</summary>
    public virtual bool GetPayload(out object? saved, bool withMeta)
    {
        var payloads = new Dictionary<long, object?>();
        foreach ((long id, ValueCollection member) in ValueCollections.ToArray())
        {
            if (member.GetSerializedValues(withMeta) is { Count: > 0 } payload) payloads[id] = payload;
        }
        saved = payloads;
        return payloads.Count > 0;
    }

    /// <summary>Starts over with the members that were saved.</summary>
    public virtual void SetPayload(object? saved)
    {
        if (!ScriptConvert.TryConvert(saved, out Dictionary<long, object?>? payloads) || payloads is null) return;
        UpdateIDs();
        using IDisposable _ = OnChange.Disable();
        foreach (ValueCollection member in _valueCollections.Values) member.Retire();
        AddDependency(_valueCollections = new Members<ValueCollection>(_ids));
        foreach ((long id, object? payload) in payloads)
        {
            if (_ids.Admitted?.Contains(id) != false && ScriptConvert.TryConvert(payload, out Dictionary<string, object?>? values))
                CreateMember(id, values);
        }
        CreateEagerMembers();
    }

    /// <summary>Only now, so that no member is made in vain that was saved.</summary>
    public virtual void PostDeserialize() => CreateEagerMembers();

    /// <summary>The member of that key, where it names nothing of the family itself.</summary>
    public virtual bool ScriptTryGet(object? key, out object? result)
    {
        if (_members.TryGet(this, ref _kept, key, out result)) return true;
        if (!_lists.TryGet(this, key, out result) || result is null) result = this[key];
        return result is not null;
    }

    private Context ContextOf(long id)
    {
        Context context = Context.Create(_context);
        _ids.Describe(context, id);
        return context;
    }

    private void CreateEagerMembers()
    {
        if (_proto.Lazy) return;
        foreach (long id in UpToDate.Admitted?.ToArray() ?? []) CreateMember(id);
    }

    private void CreateMember(long id, Dictionary<string, object?>? payload = null) =>
        Stage.Guarded.Run(() => GetOrCreateValueCollection(id, payload));

    /// <summary>Puts the members into the order of their ids when it is walked through.</summary>
    private sealed class Members<T>(FamilyIDs ids) : BindableDictionary<long, T>
    {
        public bool InOrder { get; set; } = true;

        public override void Add(long key, T value)
        {
            InOrder = false;
            base.Add(key, value);
        }

        protected override void SetValue(long key, T value)
        {
            InOrder = false;
            base.SetValue(key, value);
        }

        public override IEnumerator<KeyValuePair<long, T>> GetEnumerator()
        {
            if (!InOrder)
            {
                InOrder = true;
                long[] order = [.. ids.Arrange(Keys).Where(ContainsKey)];
                if (!order.SequenceEqual(Keys)) Arrange(order);
            }
            return base.GetEnumerator();
        }
    }

    public class WrapperClass(ValueCollectionsByID values)
        : BaseValue, IGettable<ValueCollectionsByID>, ISerializableValue, IBindable
    {
        public virtual WeakEvent OnChange { get => values.OnChange; set => values.OnChange = value; }

        public override void SetOnChangeContext(IScriptInspectable? context) => values.SetOnChangeContext(context);

        public override void Retire() => values.Retire();

        public virtual ValueCollectionsByID Get() => values;

        object? IGettable.Get() => values;

        public virtual bool GetPayload(out object? payload, bool withMeta) => values.GetPayload(out payload, withMeta);

        public virtual void SetPayload(object? payload) => values.SetPayload(payload);

        public virtual void PostDeserialize() => values.PostDeserialize();

        public virtual void AddDependency(IBindable? value) => values.AddDependency(value);

        public virtual void RemoveDependency(IBindable? value) => values.RemoveDependency(value);
    }
}
