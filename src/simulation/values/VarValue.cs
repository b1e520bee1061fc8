using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>Holds anything that was last set. It changes when scripts would call the new content unequal.</summary>
public class VarValue : WatchedValue, IBindableValue, ISerializableValue, ICVSerializable, IScriptInspectable
{
    private static readonly ScriptMembers<VarValue> _members = new ScriptMembers<VarValue>(CommonMembers)
        .Value("value", value => value._value);

    private object? _value;

    public VarValue()
    {
    }

    public VarValue(object? value_, string? scope_ = null)
    {
        _value = Payload.Own(value_);
        Scope = scope_;
    }

    public virtual string? Scope { get; set; }

    /// <summary>The kind of value that fits: numbers, truth values, vectors, rectangles and times get a type of their own.</summary>
    public static IValue Create(object? value_, string? scope_ = null)
    {
        if (value_ is not (null or bool or long or FixedPointNumber) && value_.IsNumeric()) value_ = value_.ToScriptNumber();
        return value_ switch
        {
            FixedPointNumber number => new VarValue<FixedPointNumber>(number, scope_),
            long number => new VarValue<long>(number, scope_),
            bool flag => new VarValue<bool>(flag, scope_),
            IVector3 vector => new VarValue<FVector3>(vector.ToFVector3(), scope_),
            IRectangle rectangle => new VarValue<FRectangle>(rectangle.ToFRectangle(), scope_),
            DateTime time => new VarValue<DateTime>(time, scope_),
            TimeSpan span => new VarValue<TimeSpan>(span, scope_),
            _ => new VarValue(value_, scope_),
        };
    }

    public object? Get() => _value;

    public void Set(object? value_)
    {
        object? previous = _value;
        if (ScriptFunctions.EqualTo(previous, value_))
        {
            Payload.Renew(this, previous, value_, static (value, content) => value.Store(content));
            return;
        }
        Store(value_);
        OnChange.Invoke(previous);
    }

    public bool GetPayload(out object? payload_, bool withMeta_) => Payload.TryCreate(_value, out payload_);

    public void SetPayload(object? payload_)
    {
        object? content = Payload.Restore(payload_);
        Set(content);
        // A reference to a definition that is missing now reads as nothing, but has to be there at the next save.
        if (content is SerializableProtoReference) _value = content;
    }

    public void Serialize(ICVMemberSerializer serializer_)
    {
        if (GetPayload(out object? payload, false) && payload is not null) serializer_.SerializeMember("_payload", payload);
    }

    public void Deserialize(byte version_, string member_, object? value_)
    {
        if (member_ == "_payload") SetPayload(value_);
    }

    public virtual bool ScriptTryGet(object? key_, out object? result_) =>
        _members.TryGet(this, key_, out result_) || _value.ScriptTryGet(key_, out result_);

    public override string ToString() => this.UnwrapGettable()?.ToString() ?? "<null>";

    private void Store(object? content) => _value = Payload.Own(content);
}
