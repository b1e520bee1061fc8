/*
 * Ties a reflected member to its target and arguments, so that it can be read and written like any
 * other value. Create and TryCreate find the member by name, or take a given one, and check the
 * arguments of a method. Reads then go through GetValue and writes through Store, which raise an
 * error unless CanRead or CanWrite holds. A default reference has no member: it can be neither
 * read nor written, and its Type and Name are null.
 */
using System;
using System.Reflection;

namespace CV.Core;

/// <summary>
/// A field, a property or a method of an object, or a static one, together with the arguments that reading it takes. Named members are
/// looked up whether they are public or not.
/// </summary>
public readonly struct MemberReference : IValue
{
    /// <summary>
    /// Flattening adds the public and protected static members of base classes. Private ones that a
    /// base class declares aren't found.
    /// </summary>
    public const BindingFlags StaticFlags =
        BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.FlattenHierarchy;

    /// <summary>
    /// Includes the static flags, so a lookup through a target finds static members of its class
    /// too.
    /// </summary>
    public const BindingFlags InstanceFlags = StaticFlags | BindingFlags.Instance;

    public readonly MemberInfo? Info;
    public readonly object?[]? Params;
    /// <summary>
    /// A struct is boxed here, so a write changes the boxed copy and not the caller's variable.
    /// </summary>
    public readonly object? Target;

    private MemberReference(object? target, MemberInfo info, object?[]? parameters) => (Target, Info, Params) = (target, info, parameters);

    public Type? Type => Info?.CVGetMemberType();

    public string? Name => Info?.Name;

    /// <summary>
    /// A void method passes Create, yet has nothing to read and so counts as unreadable.
    /// </summary>
    public bool CanRead => Info switch
    {
        FieldInfo => true,
        PropertyInfo property => property.CanRead,
        MethodInfo method => method.ReturnType != typeof(void) && ValidateParams(),
        _ => false,
    };

    public bool CanWrite => Info is FieldInfo or PropertyInfo { CanWrite: true };

    public bool IsReadWrite => CanRead && CanWrite;

    public object? Value { get => GetValue(); set => SetValue(value); }

    public static MemberReference Create(object? target, MemberInfo? info_, params object?[]? parameters)
    {
        // The overloads that take a name pass on null for a member that wasn't found, so this is
        // where they fail.
        ArgumentNullException.ThrowIfNull(info_);
        var reference = new MemberReference(target, info_, parameters);
        return reference.ValidateParams() ? reference : throw new InvalidCastException("Invalid parameters for MemberReference!");
    }

    public static MemberReference Create(object? target, string? memberName, params object?[]? parameters) =>
        Create(target, Find(target, memberName), parameters);

    /// <summary>Names a static member of the class.</summary>
    public static MemberReference Create<T>(string? memberName, params object?[]? parameters) => Create(null, Find<T>(memberName), parameters);

    /// <summary>False when there is no such member; everything else that is wrong is an error.</summary>
    public static bool TryCreate(out MemberReference reference, object? target, string? memberName, params object?[]? parameters)
    {
        MemberInfo? info = Find(target, memberName);
        // Create would raise an error for a missing member, so that case gets the default
        // reference instead. A null target, an empty name or arguments that don't fit still raise
        // one.
        reference = info is null ? default : Create(target, info, parameters);
        return info is not null;
    }

    /// <inheritdoc cref="TryCreate(out MemberReference, object?, string?, object?[]?)"/>
    public static bool TryCreate<T>(out MemberReference reference, string? memberName, params object?[]? parameters)
    {
        MemberInfo? info = Find<T>(memberName);
        reference = info is null ? default : Create(null, info, parameters);
        return info is not null;
    }

    public object? GetValue()
    {
        if (!CanRead) throw new MemberAccessException("MemberReference is not readable.");
        // A method is called anew at each read. Without wrapping, an exception from a getter or
        // method reaches the caller as it was thrown, not inside a TargetInvocationException.
        return Info switch
        {
            FieldInfo field => field.GetValue(Target),
            PropertyInfo property => property.GetValue(Target, BindingFlags.DoNotWrapExceptions, null, Index, null),
            MethodInfo method => method.Invoke(Target, BindingFlags.DoNotWrapExceptions, null, ArgumentsFor(method), null),
            _ => throw new InvalidOperationException("Invalid MemberInfo"),
        };
    }

    public void SetValue(object? value) => Store(value, convert: false);

    /// <summary>Sets the value after its conversion to the member's type.</summary>
    public void SetAs(object? value) => Store(value, convert: true);

    /// <summary>Whether every value of the member is a T.</summary>
    public bool Is<T>() => typeof(T).IsAssignableFrom(Type);

    /// <summary>
    /// The type is checked before the read, so a mismatch raises its error without running a getter
    /// or method.
    /// </summary>
    public T Get<T>() => Is<T>() ? (T)GetValue()! : throw new ArgumentException("Incorrect Type!");

    public T? GetAs<T>() => ScriptConvert.ConvertOrDefault<T>(GetValue());

    /// <summary>
    /// Only the conversion can answer false. The read comes first, and its errors still reach the
    /// caller.
    /// </summary>
    public bool TryGetAs<T>(out T? result) => ScriptConvert.TryConvert(GetValue(), out result);

    public void Set<T>(T value)
    {
        if (!TrySet(value)) throw new ArgumentException("Incorrect Type!");
    }

    public bool TrySet<T>(T value)
    {
        // False stands for a type mismatch alone; a member that can't be written raises an error
        // in Store.
        if (!Is<T>()) return false;
        SetValue(value);
        return true;
    }

    /// <summary>The marker on the member or, where that has none, on its type.</summary>
    public T? GetAttribute<T>(bool fallBackToType = false) where T : Attribute =>
        Info?.GetAttribute<T>(true) ?? (fallBackToType ? Type?.GetAttribute<T>(true) : null);

    /// <inheritdoc cref="GetAttribute{T}"/>
    public T[] GetAttributes<T>(bool fallBackToType = false) where T : Attribute
    {
        // A single marker on the member is enough to hide all those on its type; the two sets are
        // never merged.
        if (Info?.GetAttributes<T>(true) is { Length: > 0 } own) return own;
        return fallBackToType ? Type?.GetAttributes<T>(true) ?? [] : [];
    }

    public bool HasAttribute<T>(bool fallBackToType = false) where T : Attribute => GetAttribute<T>(fallBackToType) is not null;

    object? IGettable.Get() => GetValue();

    /// <summary>
    /// Writes through the interface convert to the member's type, whereas SetValue stores the value
    /// as it is.
    /// </summary>
    void ISettable.Set(object? value) => SetAs(value);

    /// <summary>
    /// Searches the runtime type of the target. A name shared by several overloads raises an
    /// ambiguity error, as nothing here picks one by its arguments.
    /// </summary>
    private static MemberInfo? Find(object? target, string? name)
    {
        if (target is null) throw new ArgumentException("target_");
        if (string.IsNullOrEmpty(name)) throw new ArgumentException("memberName_");
        return target.GetType().CVGetMemberInfo(name, InstanceFlags);
    }

    private static MemberInfo? Find<T>(string? name) =>
        string.IsNullOrEmpty(name) ? throw new ArgumentException("memberName_") : typeof(T).CVGetMemberInfo(name, StaticFlags);

    private void Store(object? value, bool convert)
    {
        // Stays outside the try, so that callers get this error itself. Failed conversions and
        // setters are wrapped in one that names the member, with the cause inside.
        if (!CanWrite) throw new MemberAccessException("MemberReference is not writable.");
        try
        {
            object? stored = convert ? ScriptConvert.Convert(value, Type!) : value;
            if (Info is FieldInfo field) field.SetValue(Target, stored);
            else ((PropertyInfo)Info!).SetValue(Target, stored, BindingFlags.DoNotWrapExceptions, null, Index, null);
        }
        catch (Exception error)
        {
            throw new InvalidOperationException("Failed to set MemberRef {0} ({1}) to {2}".Fmt(Name, Type?.Name, value), error);
        }
    }

    /// <summary>
    /// Only an indexer takes the arguments. A plain property gets null, since reflection rejects a
    /// count that doesn't match.
    /// </summary>
    private object?[]? Index => Info is PropertyInfo property && property.GetIndexParameters().Length > 0 ? Params : null;

    /// <summary>The arguments for a call of the method. Missing ones take the defaults that it declares.</summary>
    private object?[] ArgumentsFor(MethodInfo method)
    {
        object?[] given = Params ?? [];
        return Array.ConvertAll(method.GetParameters(), parameter =>
            parameter.Position < given.Length ? given[parameter.Position] : Type.Missing);
    }

    /// <summary>A method can be read when it gets all the arguments it needs.</summary>
    private bool ValidateParams()
    {
        // Index arguments aren't checked here, so wrong ones only show up when the property is
        // read or set.
        if (Info is not MethodInfo method) return true;
        ParameterInfo[] parameters = method.GetParameters();
        for (int i = 0; i < parameters.Length; i++)
        {
            if (parameters[i].IsOut) return false;
            // For (string a, int b = 5), the argument "x" alone passes, since b is optional, and
            // ArgumentsFor fills in Type.Missing. "x" with 7L fails, as a long is no int. Null is
            // an instance of no type and fails as well. Surplus arguments are ignored in both
            // places.
            bool isGiven = i < Params?.Length;
            if (isGiven ? !parameters[i].ParameterType.IsInstanceOfType(Params![i]) : !parameters[i].IsOptional) return false;
        }
        return true;
    }
}
