using System;
using System.Diagnostics.CodeAnalysis;
using System.Linq;
using System.Reflection;
using LinqExpression = System.Linq.Expressions.Expression;

namespace CV.Core;

/// <remarks>Lookups of members, signatures and markers.</remarks>
public static partial class MemberReferenceExtensions
{
    private const int MaxParameters = 16;

    /// <summary>Whether null is a value of a type that otherwise wouldn't have it.</summary>
    public static bool IsNullable(this Type type) => Nullable.GetUnderlyingType(type) is not null;

    /// <summary>The type's default value as source code spells it.</summary>
    public static string GetDefaultDeclaration(this Type type, bool full) =>
        type.IsValueType && !type.IsNullable() ? $"default({type.DeclarationName(full)})" : "null";

    public static string GetAccessDeclaration(this Type type) =>
        type.IsPublic || type.IsNestedPublic ? "public"
        : type.IsNestedFamily ? "protected"
        : "private";

    /// <summary>A field of that name, else a property, else a method.</summary>
    public static MemberInfo? CVGetMemberInfo(this Type type, string name, BindingFlags flags) =>
        (MemberInfo?)type.GetField(name, flags) ?? (MemberInfo?)type.GetProperty(name, flags) ?? type.GetMethod(name, flags);

    public static Type CVGetMemberType(this MemberInfo? member) => member switch
    {
        FieldInfo field => field.FieldType,
        PropertyInfo property => property.PropertyType,
        MethodInfo method => method.ReturnType,
        _ => throw new InvalidOperationException(),
    };

    /// <summary>The method of that name that a delegate type describes exactly.</summary>
    public static MethodInfo? CVGetMethod<T>(this Type type, string name, BindingFlags flags)
    {
        MethodInfo signature = CVGetDelegateSignature<T>();
        return type.GetMethods(flags).FirstOrDefault(method => method.Name == name && method.HasSignature(signature, true));
    }

    public static MethodInfo CVGetDelegateSignature<T>() => typeof(T).IsSubclassOf(typeof(Delegate))
        ? typeof(T).GetMethod("Invoke")!
        : throw new InvalidOperationException("Unsupported type: " + typeof(T).Name);

    public static bool HasSignature(this MethodInfo lhs, MethodInfo rhs, bool exact) => lhs.HasSignature(rhs, exact, exact);

    public static bool HasSignature(this MethodInfo lhs, MethodInfo rhs, bool exactResult, bool exactParams) =>
        lhs.HasSignature(rhs.ReturnType, TypesOf(rhs), exactResult, exactParams)
        && Directions(lhs).SequenceEqual(Directions(rhs));

    /// <summary>Without a result type the method must give nothing, and without parameter types it must take nothing.</summary>
    public static bool HasSignature(this MethodInfo method, Type? result, Type[]? parameters, bool exactResult, bool exactParams)
    {
        Type[] types = TypesOf(method), expected = parameters ?? [];
        return TypesMatch(result ?? typeof(void), method.ReturnType, exactResult)
            && types.Length == expected.Length
            && types.Zip(expected).All(pair => TypesMatch(pair.First, pair.Second, exactParams));
    }

    /// <summary>Whether the types are the same or, unless that is asked for, the first takes values of the second.</summary>
    public static bool TypesMatch(Type type1, Type type2, bool exact) => type1 == type2 || !exact && type1.IsAssignableFrom(type2);

    /// <summary>The Action or Func that a method fits.</summary>
    public static Type GetSignature(this MethodInfo method_)
    {
        ArgumentNullException.ThrowIfNull(method_);
        Type[] types = TypesOf(method_);
        if (types.Length > MaxParameters) throw new InvalidOperationException($"Unsupported number of arguments: {types.Length}");
        return method_.ReturnType == typeof(void)
            ? LinqExpression.GetActionType(types)
            : LinqExpression.GetFuncType([.. types, method_.ReturnType]);
    }

    /// <summary>The base class that is made from a generic definition.</summary>
    public static bool TryGetGenericBaseType(this Type type, Type? genericType, [NotNullWhen(true)] out Type? result)
    {
        CheckDefinition(type, genericType);
        result = type;
        while (result is not null && !IsMadeFrom(result, genericType)) result = result.BaseType;
        return result is not null;
    }

    /// <summary>The first interface that is made from a generic definition.</summary>
    public static bool TryGetGenericInterface(this Type type, Type? genericType, [NotNullWhen(true)] out Type? result)
    {
        CheckDefinition(type, genericType);
        result = Array.Find(type.GetInterfaces(), face => IsMadeFrom(face, genericType));
        return result is not null;
    }

    public static T? GetAttribute<T>(this MemberInfo member, bool inherit) where T : Attribute =>
        (T?)Attribute.GetCustomAttribute(member, typeof(T), inherit);

    public static T[] GetAttributes<T>(this MemberInfo member, bool inherit) where T : Attribute =>
        (T[])Attribute.GetCustomAttributes(member, typeof(T), inherit);

    public static bool HasAttribute<T>(this MemberInfo member, bool inherit) where T : Attribute =>
        Attribute.IsDefined(member, typeof(T), inherit);

    private static Type[] TypesOf(MethodInfo method) => Array.ConvertAll(method.GetParameters(), parameter => parameter.ParameterType);

    private static (bool, bool)[] Directions(MethodInfo method) =>
        Array.ConvertAll(method.GetParameters(), parameter => (parameter.IsIn, parameter.IsOut));

    private static bool IsMadeFrom(Type type, Type? definition) => type.IsGenericType && type.GetGenericTypeDefinition() == definition;

    private static void CheckDefinition(Type type_, Type? genericType)
    {
        if (genericType is not { IsGenericTypeDefinition: true })
            throw new ArgumentException($"{genericType?.DeclarationName(false) ?? "<null>"} is not a generic type definition.");
        ArgumentNullException.ThrowIfNull(type_);
    }
}
