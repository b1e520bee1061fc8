using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

// The saved content of the values: one payload for each name, kept until the value of that name exists. The table of payloads is the
// collection's own: the one that it takes or gives may have other users.
public partial class ValueCollection
{
    private Dictionary<string, object?>? _serializedValues;

    public virtual bool HasPopulatedSharedValues => Proto?.SharedKey is not null && _serializedValues is not null;

    public virtual int SharedSchemaID => Proto?.SharedSchemaID ?? 0;

    public virtual int SharedInstanceID { get; private set; }

    public virtual Dictionary<string, object?>? SharedKeyParams { get; private set; }

    /// <summary>The payloads to be saved, by the names of their values.</summary>
    /// <param name="withMeta">Asks for all values, each with the flags of its definition.</param>
    public Dictionary<string, object?> GetSerializedValues(bool withMeta)
    {
        Dictionary<string, object?> payloads = GetPayloads(withMeta);
        if (!withMeta) _serializedValues = new Dictionary<string, object?>(payloads);
        return payloads;
    }

    private Dictionary<string, object?> GetPayloads(bool withMeta)
    {
        var payloads = new Dictionary<string, object?>(Count);
        if (_protoValues is null) payloads.Merge(_serializedValues);
        foreach (string name in Keys)
        {
            IGettable? value = withMeta ? this[name] : _values.GetValueOrDefault(name);
            object? payload = null;
            bool isSaved;
            try
            {
                isSaved = value is null
                    ? _serializedValues?.TryGetValue(name, out payload) == true
                    : value is ISerializableValue saved && saved.SkipIf?.Invoke() != true && saved.GetPayload(out payload, withMeta);
            }
            catch (TooManyEntriesException error) when (error.PassesThrough(name))
            {
                throw;
            }
            if (isSaved) payloads[name] = withMeta ? WithFlags(payload, (value as BaseValue)?.ProtoValue) : payload;
        }
        return payloads;
    }

    public virtual Dictionary<string, object?> GetSerializedValues() => GetSerializedValues(false);

    /// <summary>Gives the values what was saved of them. Values that don't exist yet take it when they are made.</summary>
    public virtual void LoadSerializedValues(Dictionary<string, object?>? values)
    {
        if (values is null) return;
        _serializedValues = new Dictionary<string, object?>(values);
        if (_values.Count == 0) return;
        foreach ((string name, object? payload) in values)
        {
            if (_values.GetValueOrDefault(name) is ISerializableValue value) value.SetPayload(payload);
        }
    }

    public static void RegisterTypes(CVSerializableTypeRegistry typeRegistry)
    {
        typeRegistry.RegisterObjectType<RemoveDependencyOperation>();
        typeRegistry.RegisterObjectType<OnChangeOperation>();
    }

    void ICVSerializable.Serialize(ICVMemberSerializer serializer)
    {
        using ModifierList.Writing _ = new();
        _serializedValues = GetPayloads(false);
        foreach ((string name, object? payload) in _serializedValues) serializer.SerializeMember(name, payload);
    }

    void ICVSerializable.Deserialize(byte version, string member, object? value) => (_serializedValues ??= [])[member] = value;

    private Dictionary<string, object?> Gather(bool withMeta = false) => GetSerializedValues(withMeta);

    private void Load(string name, IGettable value)
    {
        // The server's copy of a shared value is newer than the saved one.
        if (value is ISharedValue { HasPopulatedSharedValues: true }) _serializedValues?.Remove(name);
        if (value is not ISerializableValue saved) return;
        if (_serializedValues?.TryGetValue(name, out object? payload) == true)
        {
            saved.SetPayload(payload);
            _serializedValues.Remove(name);
        }
        saved.PostDeserialize();
    }

    /// <summary>Marks a copy: a payload may be the value's own content.</summary>
    private static object? WithFlags(object? payload, ProtoValue? proto)
    {
        if (proto is not ({ CsModify: true } or { CsShow: true })) return payload;
        if (payload is Dictionary<object, object?> map)
        {
            var marked = new Dictionary<object, object?>(map);
            if (proto.CsModify) marked["cs_modify"] = true;
            if (proto.CsShow) marked["cs_show"] = true;
            return marked;
        }
        Dictionary<string, object?> parts = payload is Dictionary<string, object?> named ? new(named) : new() { ["value"] = payload };
        if (proto.CsModify) parts["cs_modify"] = true;
        if (proto.CsShow) parts["cs_show"] = true;
        return parts;
    }
}
