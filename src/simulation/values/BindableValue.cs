using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>A runtime value of one type that can be set and is saved.</summary>
public abstract class BindableValue<T> : Bindable<T>, IBindableValue<T>, IBindableValue, ISerializableValue, ICVSerializable
{
    public virtual string? Scope { get; set; }

    public Func<bool>? SkipIf { get; set; }

    public abstract void Set(T value_);

    void ISettable.Set(object? value_) => Set(ScriptConvert.Convert<T>(value_));

    /// <summary>The value alone. Some kinds add their other parts.</summary>
    public virtual bool GetPayload(out object? payload_, bool withMeta_)
    {
        payload_ = Boxed.Of(Get());
        return (withMeta_ || SkipIf?.Invoke() != true) && CVSerializer.CanSerialize(payload_, SerializableTypes.Instance);
    }

    /// <summary>Takes a payload. Of one that has bounds, too, only the value counts.</summary>
    public virtual void SetPayload(object? payload_)
    {
        if (payload_ is Dictionary<string, object?> parts && !parts.TryGetValue("value", out payload_)) return;
        if (ScriptConvert.TryConvert(payload_, out T? value)) Set(value!);
    }

    public void Serialize(ICVMemberSerializer serializer_)
    {
        using ModifierList.Writing _ = new();
        if (GetPayload(out object? payload, false)) serializer_.SerializeMember("payload", payload);
    }

    public void Deserialize(byte version_, string member_, object? value_)
    {
        if (member_ == "payload") SetPayload(value_);
    }
}
