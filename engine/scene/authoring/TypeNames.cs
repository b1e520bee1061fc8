using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Reflection;

namespace Stage;

/// <summary>
/// Finds components, data assets and records by the names that data files use: short ones, or full ones with the namespace. Only
/// the assemblies that the host lists are searched, later ones after earlier ones; the engine's own types go before all.
/// </summary>
public sealed class TypeNames
{
    /// <summary>Thousands of types are looked at for this: once for each assembly. A second thread waits for the first.</summary>
    private static readonly ConcurrentDictionary<Assembly, Lazy<Type[]>> s_authored = new();

    private readonly Dictionary<string, List<Type>> _types = [];

    internal TypeNames(IEnumerable<Assembly> assemblies)
    {
        foreach (Assembly assembly in (Assembly[])[typeof(TypeNames).Assembly, .. assemblies])
        {
            foreach (Type type in FindAuthored(assembly))
            {
                Add(type.Name, type);
                if (type.FullName is { } full && full != type.Name) Add(full, type);
            }
        }
    }

    /// <summary>Does most of the work ahead, in any thread: a host has time for it while its window opens.</summary>
    public static void Prepare(IEnumerable<Assembly> assemblies) => _ = new TypeNames(assemblies);

    /// <summary>The first of that name which is of the kind asked for; null where there is none.</summary>
    public Type? Find(string name, Type kind) => _types.GetValueOrDefault(name)?.Find(kind.IsAssignableFrom);

    private static Type[] FindAuthored(Assembly assembly) =>
        s_authored.GetOrAdd(assembly, static one => new Lazy<Type[]>(() => Array.FindAll(one.GetTypes(), IsAuthored))).Value;

    private static bool IsAuthored(Type type) =>
        !type.IsGenericTypeDefinition && (typeof(EngineObject).IsAssignableFrom(type) || AuthoredType.IsRecord(type));

    private void Add(string name, Type type)
    {
        if (_types.TryGetValue(name, out List<Type>? same)) same.Add(type);
        else _types.Add(name, [type]);
    }
}
