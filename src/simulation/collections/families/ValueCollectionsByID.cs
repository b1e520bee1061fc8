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
    public ValueCollection? this[object? key_] => ObjectToID(key_, out long id) ? GetOrCreateValueCollection(id) : null;

    public bool ObjectToID(object? key_, out long id_) => UpToDate.TryGetID(key_, out id_);

    /// <summary>0 for what can't have a member.</summary>
    public long GetID(object? key_) => ObjectToID(key_, out long id) ? id : 0;

    /// <param name="payload_">The member's saved values.</param>
    public ValueCollection GetOrCreateValueCollection(long id_, Dictionary<string, object?>? payload_ = null)
    {
        if (_valueCollections.TryGetValue(id_, out ValueCollection? member))
        {
            member.LoadSerializedValues(payload_);
            return member;
        }
        // The family announces the member when it is complete.
        using IDisposable _ = _valueCollections.OnChange.Disable();
        member = RemovableValueCollection.Create(_valueCollections, id_, _proto.Value is not null);
        _valueCollections.Add(id_, member);
        Context context = ContextOf(id_);
        member.LoadSerializedValues(payload_);
        try
        {
            member.Initialize(_memberProto ??= new() { Value = _proto.Value, Values = _proto.Values }, context);
        }
        finally
        {
            member.SetFallback(context);
            if (_onChangeContext is not null) member.SetOnChangeContext(Context.Create(context, _onChangeContext));
            AddDependency(member);
        }
        return member;
    }

    /// <summary>The change effects of all members run in this scope, each with what tells the member from others.</summary>
    public void SetOnChangeContext(IScriptInspectable? context_)
    {
        _onChangeContext = context_;
        foreach ((long id, ValueCollection member) in _valueCollections.ToArray())
            member.SetOnChangeContext(Context.Create(member, ContextOf(id), context_));
    }

    /// <inheritdoc cref="ValueCollection.Retire"/>
    public void Retire()
    {
        _onChangeContext = null;
        foreach ((_, ValueCollection member) in _valueCollections.ToArray()) member.Retire();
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
            _valueCollections.Remove(id);
        _valueCollections.InOrder = false;
    }

    public virtual void AddDependency(IBindable? value_) => value_?.OnChange?.Add(OnChange);

    public virtual void RemoveDependency(IBindable? value_) => value_?.OnChange?.Remove(OnChange);

    /// <summary>The payloads of the members that have any, by id.</summary>
    public virtual bool GetPayload(out object? payload_, bool withMeta_)
    {
        var payloads = new Dictionary<long, object?>();
        foreach ((long id, ValueCollection member) in ValueCollections.ToArray())
        {
            if (member.GetSerializedValues(withMeta_) is { Count: > 0 } payload) payloads[id] = payload;
        }
        payload_ = payloads;
        return payloads.Count > 0;
    }

    /// <summary>Starts over with the members that were saved.</summary>
    public virtual void SetPayload(object? payload_)
    {
        if (!ScriptConvert.TryConvert(payload_, out Dictionary<long, object?>? payloads) || payloads is null) return;
        UpdateIDs();
        using IDisposable _ = OnChange.Disable();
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
    public virtual bool ScriptTryGet(object? key_, out object? result_)
    {
        if (_members.TryGet(this, ref _kept, key_, out result_)) return true;
        if (!_lists.TryGet(this, key_, out result_) || result_ is null) result_ = this[key_];
        return result_ is not null;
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

    /// <summary>A value that can't be made doesn't keep the other members from being there. Reading it raises the error again.</summary>
    private void CreateMember(long id, Dictionary<string, object?>? payload = null)
    {
        try
        {
            GetOrCreateValueCollection(id, payload);
        }
        catch (Exception error)
        {
            Stage.Log.Exception(error);
        }
    }

    /// <summary>Puts the members into the order of their ids when it is walked through.</summary>
    private sealed class Members<T>(FamilyIDs ids) : BindableDictionary<long, T>
    {
        public bool InOrder { get; set; } = true;

        public override void Add(long key_, T value_)
        {
            InOrder = false;
            base.Add(key_, value_);
        }

        protected override void SetValue(long key_, T value_)
        {
            InOrder = false;
            base.SetValue(key_, value_);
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

    public class WrapperClass(ValueCollectionsByID values_)
        : BaseValue, IGettable<ValueCollectionsByID>, ISerializableValue, IBindable
    {
        public virtual WeakEvent OnChange { get => values_.OnChange; set => values_.OnChange = value; }

        public override void SetOnChangeContext(IScriptInspectable? context_) => values_.SetOnChangeContext(context_);

        public override void Retire() => values_.Retire();

        public virtual ValueCollectionsByID Get() => values_;

        object? IGettable.Get() => values_;

        public virtual bool GetPayload(out object? payload_, bool withMeta_) => values_.GetPayload(out payload_, withMeta_);

        public virtual void SetPayload(object? payload_) => values_.SetPayload(payload_);

        public virtual void PostDeserialize() => values_.PostDeserialize();

        public virtual void AddDependency(IBindable? value_) => values_.AddDependency(value_);

        public virtual void RemoveDependency(IBindable? value_) => values_.RemoveDependency(value_);
    }
}
