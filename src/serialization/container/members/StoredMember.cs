using System;
using System.Globalization;

namespace CV.Core;

/// <summary>One stored member of a class.</summary>
public abstract class StoredMember(string name_, string? scriptKey_)
{
    public string Name { get; } = name_;

    public string? ScriptKey { get; } = scriptKey_;

    public abstract object? Get(object owner_);

    public abstract void Set(object owner_, object? value_);

    public abstract void Serialize(object owner_, ICVMemberSerializer serializer_);

    /// <summary>
    /// A stored value as a T. Null is the default of any type, numbers take the width that is asked for, and everything else must be
    /// a T already.
    /// </summary>
    public static T Convert<T>(object? value_)
    {
        if (value_ is T value) return value;
        if (value_ is null) return default!;
        Type type = Nullable.GetUnderlyingType(typeof(T)) ?? typeof(T);
        bool isNumber = !type.IsEnum && Type.GetTypeCode(type) is >= TypeCode.SByte and <= TypeCode.Decimal;
        return (T)(isNumber ? System.Convert.ChangeType(value_, type, CultureInfo.InvariantCulture) : value_);
    }
}

internal sealed class StoredMember<T, TValue>(
    string name_, string? scriptKey_, Func<T, TValue> get_, Action<T, TValue> set_, Unless<TValue> unless_)
    : StoredMember(name_, scriptKey_) where T : class
{
    /// <summary>Spares most members a second call for each value that is read.</summary>
    private readonly StoredField<T, TValue>? _field;

    public StoredMember(string name_, string? scriptKey_, StoredField<T, TValue> field_, Unless<TValue> unless_)
        : this(name_, scriptKey_, owner => field_(owner), (owner, value) => field_(owner) = value, unless_) => _field = field_;

    public override object? Get(object owner_) => Boxed.Of(get_((T)owner_));

    public override void Set(object owner_, object? value_)
    {
        TValue value = Convert<TValue>(value_);
        if (_field is null) set_((T)owner_, value);
        else _field((T)owner_) = value;
    }

    public override void Serialize(object owner_, ICVMemberSerializer serializer_)
    {
        TValue value = get_((T)owner_);
        if (!unless_.Holds(value)) serializer_.SerializeMember(Name, value);
    }
}
