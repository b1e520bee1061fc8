using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// The named values of an owner. Each is made from its definition when it is first asked for, unless the definition wants it at once,
/// and then takes what was saved of it.
/// </summary>
public partial class ValueCollection : ICVSerializable, IEventScope, ISharedValue, IScriptInspectable
{
    public ValueCollection()
    {
    }

    /// <summary>Has a definition and a scope, but no values yet: <see cref="Merge"/> or <c>Initialize</c> bring them.</summary>
    public ValueCollection(
        IScriptInspectable? context_, string? scope_, ProtoValueCollection? proto_, Func<EventHandler?>? getEventHandler_ = null) =>
        throw new NotImplementedException();

    public ProtoValueCollection? Proto { get; set; }

    /// <summary>Raised for each change of a value.</summary>
    public virtual WeakEvent OnChange { get; set; } = new();

    /// <summary>Where the definitions' expressions are evaluated: they see the other values by name, then the owner's scope.</summary>
    public IScriptInspectable? Context => throw new NotImplementedException();

    /// <summary>The names of the definitions in their order, then those of added values.</summary>
    public IReadOnlyList<string> Keys => throw new NotImplementedException();

    public int Count => Keys.Count;

    /// <summary>Makes all values that don't exist yet.</summary>
    public IReadOnlyDictionary<string, IGettable> AllValues => throw new NotImplementedException();

    /// <summary>Raises an error for a name that has no value.</summary>
    public IGettable this[string key_] => GetOrCreateValue(key_, out IGettable? value) ? value! : throw new KeyNotFoundException(key_);

    public virtual bool HasPopulatedSharedValues => throw new NotImplementedException();

    public virtual int SharedSchemaID => Proto?.SharedSchemaID ?? 0;

    public virtual int SharedInstanceID { get; private set; }

    public virtual Dictionary<string, object?>? SharedKeyParams { get; private set; }

    /// <summary>Starts over with the values of a definition. One with a shared key makes the collection a shared one.</summary>
    public void Initialize(
        ProtoValueCollection? proto_, IScriptInspectable? context_, string? scope_ = null, Func<EventHandler?>? getEventHandler_ = null) =>
        throw new NotImplementedException();

    /// <summary>Starts over with these values. What was saved of them is still there.</summary>
    /// <param name="scope_">The layer that owns the values. Without one, it stays or is the context's "value_scope".</param>
    /// <param name="getEventHandler_">Lets definitions depend on events: <c>event('name')</c>.</param>
    public void Initialize(
        IReadOnlyDictionary<string, IProtoValue>? protoValues_, IScriptInspectable? context_, string? scope_ = null,
        Func<EventHandler?>? getEventHandler_ = null) =>
        throw new NotImplementedException();

    /// <summary>Adds definitions that the collection lacks. Their expressions are evaluated in a context of their own.</summary>
    public void Merge(IReadOnlyDictionary<string, IProtoValue>? protoValues_, IScriptInspectable? context_, string? scope_ = null) =>
        throw new NotImplementedException();

    /// <summary>False for a name that has no value.</summary>
    public bool GetOrCreateValue(string key_, out IGettable? value_) => throw new NotImplementedException();

    /// <param name="fallback_">Also asks the fallback.</param>
    public bool TryGetValue(object? key_, out object? result_, bool fallback_) => throw new NotImplementedException();

    /// <summary>Null for a name that has no value, or one that can't be made.</summary>
    public IGettable? GetOrDefault(string key_) => throw new NotImplementedException();

    public T? GetOrDefaultAs<T>(string key_, T? default_ = default) => ScriptConvert.ConvertOrDefault(GetOrDefault(key_), default_);

    public bool ContainsKey(string key_) => throw new NotImplementedException();

    /// <summary>Finds a value here or, breadth first, in the collections inside. Null when there is none.</summary>
    public IGettable? Find(string name_) => throw new NotImplementedException();

    /// <summary>Adds a value that has no definition.</summary>
    public void Add(string key_, IGettable value_) => throw new NotImplementedException();

    /// <summary>Forgets a value and its definition; all of them without a name.</summary>
    public void Clear(string? name_ = null) => throw new NotImplementedException();

    /// <summary>Asked by scripts for names that the collection doesn't know.</summary>
    public void SetFallback(IScriptInspectable? fallback_) => throw new NotImplementedException();

    /// <summary>From now on the values' change effects run, in this scope. Shared collections run none.</summary>
    public void SetOnChangeContext(IScriptInspectable? context_) => throw new NotImplementedException();

    public virtual void AddDependency(IBindable? value_) => value_?.OnChange?.Add(OnChange);

    public virtual void RemoveDependency(IBindable? value_) => value_?.OnChange?.Remove(OnChange);

    /// <summary>What is to be saved, by name.</summary>
    /// <param name="withMeta_">Asks for all values, each with the flags of its definition.</param>
    public Dictionary<string, object?> GetSerializedValues(bool withMeta_) => throw new NotImplementedException();

    public virtual Dictionary<string, object?> GetSerializedValues() => GetSerializedValues(false);

    /// <summary>Gives the values what was saved of them. Values that don't exist yet take it when they are made.</summary>
    public virtual void LoadSerializedValues(Dictionary<string, object?>? values_) => throw new NotImplementedException();

    public virtual bool ScriptTryGet(object? key, out object? result) => throw new NotImplementedException();

    public static void RegisterTypes(CVSerializableTypeRegistry typeRegistry)
    {
        typeRegistry.RegisterObjectType<RemoveDependencyOperation>();
        typeRegistry.RegisterObjectType<OnChangeOperation>();
    }

    /// <summary>What scripts find by name; the last step of <see cref="ScriptTryGet"/>.</summary>
    protected virtual bool TryGet(object? key_, out object? result_) => TryGetValue(key_, out result_, true);

    byte ICVSerializable.VERSION => 0;

    void ICVSerializable.PreObjectSerialize()
    {
    }

    void ICVSerializable.Serialize(ICVMemberSerializer serializer_)
    {
        foreach ((string name, object? payload) in GetSerializedValues(false)) serializer_.SerializeMember(name, payload);
    }

    void ICVSerializable.Deserialize(byte version_, string member_, object? value_) => throw new NotImplementedException();

    void ICVSerializable.PostObjectDeserialize()
    {
    }

    bool ICVSerializable.MemberDeserializationError(string member_, Exception exception_) => false;
}
