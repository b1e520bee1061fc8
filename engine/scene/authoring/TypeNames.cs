using System;
using System.Collections.Generic;
using System.Reflection;

namespace Stage;

/// <summary>
/// Finds components, data assets and records by the names that data files use: short ones, or full ones with the namespace. Only
/// the engine and the assemblies that the host lists are searched; of two types with one short name, the first counts.
/// </summary>
public sealed class TypeNames
{
    private readonly Dictionary<string, Type> _types = [];

    internal TypeNames(IEnumerable<Assembly> assemblies)
    {
        foreach (Assembly assembly in (Assembly[])[typeof(TypeNames).Assembly, .. assemblies])
        {
            foreach (Type type in assembly.GetTypes())
            {
                if (!typeof(EngineObject).IsAssignableFrom(type) && !AuthoredType.IsRecord(type)) continue;
                _types.TryAdd(type.Name, type);
                if (type.FullName is { } full) _types.TryAdd(full, type);
            }
        }
    }

    /// <summary>Null for an unknown name, and for a type that isn't of the kind asked for.</summary>
    public Type? Find(string name, Type kind) =>
        _types.TryGetValue(name, out Type? type) && kind.IsAssignableFrom(type) ? type : null;
}
