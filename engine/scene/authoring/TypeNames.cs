using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Linq;
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;

namespace Stage;

/// <summary>
/// Finds components, data assets and records by the names that data files use: short ones, or full ones with the namespace. Only
/// the assemblies that the host lists are searched, later ones after earlier ones; the engine's own types go before all.
/// </summary>
public sealed class TypeNames
{
    /// <summary>All types of an assembly by their short names. The runtime loads only those that are asked for: all together take long.</summary>
    private static readonly ConcurrentDictionary<Assembly, Lazy<ILookup<string, int>>> _tokens = new();

    private readonly Assembly[] _assemblies;
    private readonly ConcurrentDictionary<string, Type[]> _types = new();

    internal TypeNames(IEnumerable<Assembly> assemblies) => _assemblies = [typeof(TypeNames).Assembly, .. assemblies];

    /// <summary>The first of that name which is of the kind asked for; null where there is none.</summary>
    public Type? Find(string name, Type kind) => Array.Find(_types.GetOrAdd(name, FindAuthored), kind.IsAssignableFrom);

    private Type[] FindAuthored(string name)
    {
        string own = name[(name.AsSpan().LastIndexOfAny('.', '+') + 1)..];
        return [.. _assemblies
            .SelectMany(assembly => TokensOf(assembly)[own].Select(assembly.ManifestModule.ResolveType))
            .Where(type => (own == name || type.FullName == name) && IsAuthored(type))];
    }

    private static ILookup<string, int> TokensOf(Assembly assembly) =>
        _tokens.GetOrAdd(assembly, static one => new Lazy<ILookup<string, int>>(() => ReadTokens(one))).Value;

    private static unsafe ILookup<string, int> ReadTokens(Assembly assembly)
    {
        if (!assembly.TryGetRawMetadata(out byte* start, out int length)) throw new NotSupportedException($"{assembly} has no names.");
        var names = new MetadataReader(start, length);
        return names.TypeDefinitions.ToLookup(type => names.GetString(names.GetTypeDefinition(type).Name), type => MetadataTokens.GetToken(type));
    }

    private static bool IsAuthored(Type type) =>
        !type.IsGenericTypeDefinition && (typeof(EngineObject).IsAssignableFrom(type) || AuthoredType.IsRecord(type));
}
