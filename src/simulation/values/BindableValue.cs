using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>A runtime value of one type that can be set and is saved.</summary>
public abstract class BindableValue<T> : Bindable<T>, IBindableValue<T>, IBindableValue, ISerializableValue, ICVSerializable
{
    public virtual string? Scope { get; set; }

    public Func<bool>? SkipIf { get; set; }

    public abstract void Set(T value);

    void ISettable.Set(object? value) => Set(ScriptConvert.Convert<T>(value));

    /// <summary>The value alone. Some kinds add their other parts.</summary>
    public virtual bool GetPayload(out object? payload, bool withMeta)
    {
        payload = Boxed.Of(Get());
        return (withMeta || SkipIf?.Invoke() != true) && CVSerializer.CanSerialize(payload, SerializableTypes.Instance);
    }

    /// <summary>Takes a payload. Of one that has bounds, too, only the value counts.</summary>
    public virtual void SetPayload(object? payload)
    {
        if (payload is Dictionary<string, object?> parts && !parts.TryGetValue("value", out payload)) return;
        if (ScriptConvert.TryConvert(payload, out T? value)) Set(value!);
    }

    public void Serialize(ICVMemberSerializer serializer)
    {
        using ModifierList.Writing _ = new();
        if (GetPayload(out object? payload, false)) serializer.SerializeMember("payload", payload);
    }

    public void Deserialize(byte version, string member, object? value)
    {
        if (member == "payload") SetPayload(value);
    }
}
