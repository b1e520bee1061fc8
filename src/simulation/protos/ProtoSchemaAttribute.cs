using System;
using System.Collections.Concurrent;
using System.Collections.Generic;

namespace CV.Ivra;

/// <summary>Tells story tools where a member stands in the source of a definition, and how to read it.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class ProtoSchemaAttribute : Attribute
{
    /// <param name="schema_">A path: "@" stands before the name of an attribute, "." before that of an element, and "*" for all.</param>
    public ProtoSchemaAttribute(string schema_, Parse.As parseAs)
    {
        ArgumentNullException.ThrowIfNull(schema_);
        if (schema_.StartsWith('_') || schema_.Contains("._")) throw new InvalidOperationException("Invalid ProtoSchema: " + schema_);
        Schema = schema_;
        ParseAs = parseAs;
    }

    public ProtoSchemaAttribute(string schema, Type parseType, params Type[] parseTypes) : this(schema, Parse.As.Type) =>
        ParseTypes = [parseType, .. parseTypes];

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
public sealed class ProtoDefaultAttribute(params Type[] types) : Attribute
{
    public IReadOnlyList<Type> Types { get; } = types;
}

[AttributeUsage(AttributeTargets.Class)]
public sealed class ProtoFinalizeAttribute(int priority) : Attribute
{
    public int Priority { get; } = priority;
}

/// <summary>Whether what a definition inherits is taken over in depth.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Field | AttributeTargets.Property)]
public sealed class RecursiveImportAttribute(bool value) : Attribute
{
    private static readonly ConcurrentDictionary<Type, bool> _types = new();

    public static readonly RecursiveImportAttribute Default = new(true);

    public bool Value { get; } = value;

    public static void Register<T>(bool recurse) => _types[typeof(T)] = recurse;

    /// <summary>Null for a type that isn't registered.</summary>
    public static bool? Recurse(Type type) => _types.TryGetValue(type, out bool recurse) ? recurse : null;

    public static implicit operator bool(RecursiveImportAttribute? attribute) => attribute?.Value == true;
}
