using System;
using System.Collections.Concurrent;
using System.Linq;

namespace CV.Core;

public static partial class MemberReferenceExtensions
{
    private static readonly ConcurrentDictionary<(Type Type, bool Full), string> _declarationNames = new();

    /// <summary>
    /// A type's name as source code spells it (<c>int</c>, <c>List&lt;string&gt;</c>, <c>FixedPointNumber?</c>), with or without its
    /// namespace.
    /// </summary>
    public static string DeclarationName(this Type type_, bool full_)
    {
        ArgumentNullException.ThrowIfNull(type_);
        return _declarationNames.GetOrAdd((type_, full_), static key => MakeDeclarationName(key.Type, key.Full));
    }

    public static string GetTypeDeclarationName(this object? object_, bool full_) => object_?.GetType().DeclarationName(full_) ?? "<null>";

    private static string MakeDeclarationName(Type type_, bool full_)
    {
        if (type_.IsArray)
            return type_.GetElementType()!.DeclarationName(full_) + "[" + new string(',', type_.GetArrayRank() - 1) + "]";
        if (Keyword(type_.Name) is { } keyword) return keyword;
        if (full_ && type_.IsNested && !type_.IsGenericParameter) return type_.DeclaringType!.DeclarationName(true) + "." + type_.Name;
        if (Nullable.GetUnderlyingType(type_) is { } underlying) return underlying.DeclarationName(full_) + "?";

        string name = full_ && type_.Namespace != null && !type_.IsGenericParameter ? type_.Namespace + "." + type_.Name : type_.Name;
        if (!type_.IsGenericType) return name;
        int arity = name.IndexOf('`');
        return (arity > 0 ? name[..arity] : name)
            + "<" + string.Join(", ", type_.GetGenericArguments().Select(argument => argument.DeclarationName(full_))) + ">";
    }

    /// <summary>Only the plain name counts: any class called Object is an "object".</summary>
    private static string? Keyword(string name_) => name_ switch
    {
        "Boolean" => "bool",
        "Byte" => "byte",
        "SByte" => "sbyte",
        "Char" => "char",
        "Int16" => "short",
        "UInt16" => "ushort",
        "Int32" => "int",
        "UInt32" => "uint",
        "Int64" => "long",
        "UInt64" => "ulong",
        "Single" => "float",
        "Double" => "double",
        "Decimal" => "decimal",
        "String" => "string",
        "Object" => "object",
        _ => null,
    };
}
