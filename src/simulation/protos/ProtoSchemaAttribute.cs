using System;
using System.Collections.Concurrent;
using System.Collections.Generic;

namespace CV.Ivra;

/// <summary>Tells story tools where a member stands in the source of a definition, and how to read it.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class ProtoSchemaAttribute : Attribute
{
    /// <param name="schema_">A path: "@" stands before the name of an attribute, "." before that of an element, and "*" for all.</param>
    public ProtoSchemaAttribute(string schema_, Parse.As parseAs_)
    {
        ArgumentNullException.ThrowIfNull(schema_);
        if (schema_.StartsWith('_') || schema_.Contains("._")) throw new InvalidOperationException("Invalid ProtoSchema: " + schema_);
        Schema = schema_;
        ParseAs = parseAs_;
    }

    public ProtoSchemaAttribute(string schema_, Type parseType_, params Type[] parseTypes_) : this(schema_, Parse.As.Type) =>
        ParseTypes = [parseType_, .. parseTypes_];

    public string Schema { get; }

    public Parse.As ParseAs { get; }

    /// <summary>The types that are tried in turn.</summary>
    public IReadOnlyList<Type> ParseTypes { get; } = [];

    /// <summary>Whether the member is taken over from inherited definitions.</summary>
    public bool Import { get; set; } = true;

    public bool MatchDefault { get; set; } = true;

    /// <summary>The meaning of an empty text.</summary>
    public string? EmptyIs { get; set; }

    public bool IsWild => Schema.Contains('*') || Schema.Contains('/');
}

public static class Parse
{
    public enum As
    {
        String = 0,
        Expression = 1,
        Type = 2,
    }
}

[AttributeUsage(AttributeTargets.Class)]
public sealed class ProtoDefaultAttribute(params Type[] types_) : Attribute
{
    public IReadOnlyList<Type> Types { get; } = types_;
}

[AttributeUsage(AttributeTargets.Class)]
public sealed class ProtoFinalizeAttribute(int priority_) : Attribute
{
    public int Priority { get; } = priority_;
}

/// <summary>Whether what a definition inherits is taken over in depth.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Field | AttributeTargets.Property)]
public sealed class RecursiveImportAttribute(bool value_) : Attribute
{
    private static readonly ConcurrentDictionary<Type, bool> _types = new();

    public static readonly RecursiveImportAttribute Default = new(true);

    public bool Value { get; } = value_;

    public static void Register<T>(bool recurse_) => _types[typeof(T)] = recurse_;

    /// <summary>Null for a type that isn't registered.</summary>
    public static bool? Recurse(Type type_) => _types.TryGetValue(type_, out bool recurse) ? recurse : null;

    public static implicit operator bool(RecursiveImportAttribute? attribute_) => attribute_?.Value == true;
}
