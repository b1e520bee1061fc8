/*
 * Spells types as source code does and caches the result for each pair of type and form.
 * DeclarationName looks in the cache and leaves a miss to MakeDeclarationName, which calls back
 * into DeclarationName for element, declaring, underlying and argument types, so their names are
 * cached too.
 */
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
    public static string DeclarationName(this Type type_, bool full)
    {
        // The key is a tuple, which the dictionary would accept even with a null type in it.
        ArgumentNullException.ThrowIfNull(type_);
        return _declarationNames.GetOrAdd((type_, full), static key => MakeDeclarationName(key.Type, key.Full));
    }

    public static string GetTypeDeclarationName(this object? instance, bool full) => instance?.GetType().DeclarationName(full) ?? "<null>";

    private static string MakeDeclarationName(Type type, bool full)
    {
        // The rank gives one comma less: int[,] has rank 2 and gets one, int[] gets none.
        if (type.IsArray)
            return type.GetElementType()!.DeclarationName(full) + "[" + new string(',', type.GetArrayRank() - 1) + "]";
        if (Keyword(type.Name) is { } keyword) return keyword;
        // Type parameters also report a declaring type, but stand under their bare name.
        if (full && type.IsNested && !type.IsGenericParameter) return type.DeclaringType!.DeclarationName(true) + "." + type.Name;
        // Must come before the generic case, which would spell int? as Nullable<int>.
        if (Nullable.GetUnderlyingType(type) is { } underlying) return underlying.DeclarationName(full) + "?";

        string name = full && type.Namespace != null && !type.IsGenericParameter ? type.Namespace + "." + type.Name : type.Name;
        if (!type.IsGenericType) return name;
        // Dictionary`2 is cut at index 10, before its arguments are added. A type nested in a
        // generic one may have no backtick and keeps its whole name.
        int arity = name.IndexOf('`');
        return (arity > 0 ? name[..arity] : name)
            + "<" + string.Join(", ", type.GetGenericArguments().Select(argument => argument.DeclarationName(full))) + ">";
    }

    /// <summary>Only the plain name counts: any class called Object is an "object".</summary>
    private static string? Keyword(string name) => name switch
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
