using System;
using System.Globalization;

namespace CV.Core;

/// <summary>One stored member of a class.</summary>
public abstract class StoredMember(string name, string? scriptKey)
{
    public string Name { get; } = name;

    public string? ScriptKey { get; } = scriptKey;

    public abstract object? Get(object owner);

    public abstract void Set(object owner, object? given);

    public abstract void Serialize(object owner, ICVMemberSerializer serializer);

    /// <summary>
    /// A stored value as a T. Null is the default of any type, numbers take the width that is asked for, and everything else must be
    /// a T already.
    /// </summary>
    public static T Convert<T>(object? given)
    {
        if (given is T value) return value;
        if (given is null) return default!;
        Type type = Nullable.GetUnderlyingType(typeof(T)) ?? typeof(T);
        bool isNumber = !type.IsEnum && Type.GetTypeCode(type) is >= TypeCode.SByte and <= TypeCode.Decimal;
        return (T)(isNumber ? System.Convert.ChangeType(given, type, CultureInfo.InvariantCulture) : given);
    }
}

internal sealed class StoredMember<T, TValue>(
    string name, string? scriptKey, Func<T, TValue> get, Action<T, TValue> set, Unless<TValue> unless)
    : StoredMember(name, scriptKey) where T : class
{
    /// <summary>Spares most members a second call for each value that is read.</summary>
    private readonly StoredField<T, TValue>? _field;

    public StoredMember(string name, string? scriptKey, StoredField<T, TValue> field, Unless<TValue> unless)
        : this(name, scriptKey, owner => field(owner), (owner, value) => field(owner) = value, unless) => _field = field;

    public override object? Get(object owner) => Boxed.Of(get((T)owner));

    public override void Set(object owner, object? given)
    {
        TValue value = Convert<TValue>(given);
        if (_field is null) set((T)owner, value);
        else _field((T)owner) = value;
    }

    public override void Serialize(object owner, ICVMemberSerializer serializer)
    {
        TValue value = get((T)owner);
        if (!unless.Holds(value)) serializer.SerializeMember(Name, value);
    }
}
