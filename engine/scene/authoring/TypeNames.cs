using System;
using System.Collections.Generic;
using System.Reflection;

namespace Stage;

/// <summary>
/// Finds components, data assets and records by the names that data files use: short ones, or full ones with the namespace. Only
/// the assemblies that the host lists are searched, later ones after earlier ones; the engine's own types go before all.
/// </summary>
public sealed class TypeNames
{
    private readonly Dictionary<string, List<Type>> _types = [];

    internal TypeNames(IEnumerable<Assembly> assemblies)
    {
        foreach (Assembly assembly in (Assembly[])[typeof(TypeNames).Assembly, .. assemblies])
        {
            foreach (Type type in assembly.GetTypes())
            {
                if (type.IsGenericTypeDefinition || !typeof(EngineObject).IsAssignableFrom(type) && !AuthoredType.IsRecord(type)) continue;
                Add(type.Name, type);
                if (type.FullName is { } full && full != type.Name) Add(full, type);
            }
        }
    }

    /// <summary>The first of that name which is of the kind asked for; null where there is none.</summary>
    public Type? Find(string name, Type kind) => _types.GetValueOrDefault(name)?.Find(kind.IsAssignableFrom);

    private void Add(string name, Type type)
    {
        if (_types.TryGetValue(name, out List<Type>? same)) same.Add(type);
        else _types.Add(name, [type]);
    }
}
