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
    public static bool IsNullable(this Type type_) => Nullable.GetUnderlyingType(type_) is not null;

    /// <summary>The type's default value as source code spells it.</summary>
    public static string GetDefaultDeclaration(this Type type_, bool full_) =>
        type_.IsValueType && !type_.IsNullable() ? $"default({type_.DeclarationName(full_)})" : "null";

    public static string GetAccessDeclaration(this Type type_) =>
        type_.IsPublic || type_.IsNestedPublic ? "public"
        : type_.IsNestedFamily ? "protected"
        : "private";

    /// <summary>A field of that name, else a property, else a method.</summary>
    public static MemberInfo? CVGetMemberInfo(this Type type_, string name_, BindingFlags flags_) =>
        (MemberInfo?)type_.GetField(name_, flags_) ?? (MemberInfo?)type_.GetProperty(name_, flags_) ?? type_.GetMethod(name_, flags_);

    public static Type CVGetMemberType(this MemberInfo? member_) => member_ switch
    {
        FieldInfo field => field.FieldType,
        PropertyInfo property => property.PropertyType,
        MethodInfo method => method.ReturnType,
        _ => throw new InvalidOperationException(),
    };

    /// <summary>The method of that name that a delegate type describes exactly.</summary>
    public static MethodInfo? CVGetMethod<T>(this Type type_, string name_, BindingFlags flags_)
    {
        MethodInfo signature = CVGetDelegateSignature<T>();
        return type_.GetMethods(flags_).FirstOrDefault(method => method.Name == name_ && method.HasSignature(signature, true));
    }

    public static MethodInfo CVGetDelegateSignature<T>() => typeof(T).IsSubclassOf(typeof(Delegate))
        ? typeof(T).GetMethod("Invoke")!
        : throw new InvalidOperationException("Unsupported type: " + typeof(T).Name);

    public static bool HasSignature(this MethodInfo lhs_, MethodInfo rhs_, bool exact_) => lhs_.HasSignature(rhs_, exact_, exact_);

    public static bool HasSignature(this MethodInfo lhs_, MethodInfo rhs_, bool exactResult_, bool exactParams_) =>
        lhs_.HasSignature(rhs_.ReturnType, TypesOf(rhs_), exactResult_, exactParams_)
        && Directions(lhs_).SequenceEqual(Directions(rhs_));

    /// <summary>Without a result type the method must give nothing, and without parameter types it must take nothing.</summary>
    public static bool HasSignature(this MethodInfo method_, Type? result_, Type[]? params_, bool exactResult_, bool exactParams_)
    {
        Type[] types = TypesOf(method_), expected = params_ ?? [];
        return TypesMatch(result_ ?? typeof(void), method_.ReturnType, exactResult_)
            && types.Length == expected.Length
            && types.Zip(expected).All(pair => TypesMatch(pair.First, pair.Second, exactParams_));
    }

    /// <summary>Whether the types are the same or, unless that is asked for, the first takes values of the second.</summary>
    public static bool TypesMatch(Type type1_, Type type2_, bool exact_) => type1_ == type2_ || !exact_ && type1_.IsAssignableFrom(type2_);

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
    public static bool TryGetGenericBaseType(this Type type_, Type? genericType_, [NotNullWhen(true)] out Type? result_)
    {
        CheckDefinition(type_, genericType_);
        result_ = type_;
        while (result_ is not null && !IsMadeFrom(result_, genericType_)) result_ = result_.BaseType;
        return result_ is not null;
    }

    /// <summary>The first interface that is made from a generic definition.</summary>
    public static bool TryGetGenericInterface(this Type type_, Type? genericType_, [NotNullWhen(true)] out Type? result_)
    {
        CheckDefinition(type_, genericType_);
        result_ = Array.Find(type_.GetInterfaces(), face => IsMadeFrom(face, genericType_));
        return result_ is not null;
    }

    public static T? GetAttribute<T>(this MemberInfo member_, bool inherit_) where T : Attribute =>
        (T?)Attribute.GetCustomAttribute(member_, typeof(T), inherit_);

    public static T[] GetAttributes<T>(this MemberInfo member_, bool inherit_) where T : Attribute =>
        (T[])Attribute.GetCustomAttributes(member_, typeof(T), inherit_);

    public static bool HasAttribute<T>(this MemberInfo member_, bool inherit_) where T : Attribute =>
        Attribute.IsDefined(member_, typeof(T), inherit_);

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
