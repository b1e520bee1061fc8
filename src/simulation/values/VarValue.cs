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

    public VarValue(object? value, string? scope = null)
    {
        _value = Payload.Own(value);
        Scope = scope;
    }

    public virtual string? Scope { get; set; }

    /// <summary>The kind of value that fits: numbers, truth values, vectors, rectangles and times get a type of their own.</summary>
    public static IValue Create(object? value, string? scope = null)
    {
        if (value is not (null or bool or long or FixedPointNumber) && value.IsNumeric()) value = value.ToScriptNumber();
        return value switch
        {
            FixedPointNumber number => new VarValue<FixedPointNumber>(number, scope),
            long number => new VarValue<long>(number, scope),
            bool flag => new VarValue<bool>(flag, scope),
            IVector3 vector => new VarValue<FVector3>(vector.ToFVector3(), scope),
            IRectangle rectangle => new VarValue<FRectangle>(rectangle.ToFRectangle(), scope),
            DateTime time => new VarValue<DateTime>(time, scope),
            TimeSpan span => new VarValue<TimeSpan>(span, scope),
            _ => new VarValue(value, scope),
        };
    }

    public object? Get() => _value;

    public void Set(object? value)
    {
        object? previous = _value;
        if (ScriptFunctions.EqualTo(previous, value))
        {
            Payload.Renew(this, previous, value, static (value, content) => value.Store(content));
            return;
        }
        Store(value);
        OnChange.Invoke(previous);
    }

    public bool GetPayload(out object? payload, bool withMeta) => Payload.TryCreate(_value, out payload);

    public void SetPayload(object? payload)
    {
        object? content = Payload.Restore(payload);
        Set(content);
        // A reference to a definition that is missing now reads as nothing, but has to be there at the next save.
        if (content is SerializableProtoReference) _value = content;
    }

    public void Serialize(ICVMemberSerializer serializer)
    {
        if (GetPayload(out object? payload, false) && payload is not null) serializer.SerializeMember("_payload", payload);
    }

    public void Deserialize(byte version, string member, object? value)
    {
        if (member == "_payload") SetPayload(value);
    }

    public virtual bool ScriptTryGet(object? key, out object? result) =>
        _members.TryGet(this, key, out result) || _value.ScriptTryGet(key, out result);

    public override string ToString() => this.UnwrapGettable()?.ToString() ?? "<null>";

    private void Store(object? content) => _value = Payload.Own(content);
}
