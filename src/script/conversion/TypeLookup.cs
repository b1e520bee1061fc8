using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;

namespace CV.Core;

/// <summary>
/// Values by type. A type without a value of its own gets that of its most derived base class, else that of one of its interfaces or
/// of its generic definition.
/// </summary>
public class TypeLookup<T>
{
    private readonly ConcurrentDictionary<Type, T> _values = new();

    /// <summary>The values that answer for other types too, those of the deepest classes first.</summary>
    private readonly List<Entry> _entries = [];

    /// <summary>
    /// The results of earlier lookups among the entries. Kept apart from the values, so that a type can still get its own.
    /// </summary>
    private readonly ConcurrentDictionary<Type, T> _found = new();

    public void Add(Type type_, T value, TypeMatch match = TypeMatch.Assignable)
    {
        ArgumentNullException.ThrowIfNull(type_);
        if (!_values.TryAdd(type_, value))
            throw new InvalidOperationException("TypeLookup already contains type: " + type_.DeclarationName(false));

        if (match == TypeMatch.Assignable && (type_.IsGenericTypeDefinition || !type_.IsSealed))
        {
            var entry = new Entry(type_, value);
            int index = _entries.FindIndex(other => other.Depth < entry.Depth);
            _entries.Insert(index < 0 ? _entries.Count : index, entry);
        }
        _found.Clear();
    }

    public bool Lookup(Type type, [MaybeNullWhen(false)] out T result, TypeMatch match = TypeMatch.Assignable)
    {
        if (_values.TryGetValue(type, out result)) return true;
        if (match == TypeMatch.Exact) return false;
        if (_found.TryGetValue(type, out result)) return true;

        foreach (Entry entry in _entries)
        {
            if (!entry.Match(type)) continue;
            result = _found[type] = entry.Value;
            return true;
        }
        return false;
    }

    /// <summary>The values of all that answer for the type, the nearest first. A value that is its own alone isn't among them.</summary>
    public IEnumerable<T> LookupAll(Type type)
    {
        foreach (Entry entry in _entries)
        {
            if (entry.Match(type)) yield return entry.Value;
        }
    }

    /// <summary>The value of exactly this type, made and added when there is none.</summary>
    public T GetOrCreate(Type type, Func<T> create, TypeMatch match = TypeMatch.Assignable)
    {
        if (!_values.TryGetValue(type, out T? value)) Add(type, value = create(), match);
        return value;
    }

    private readonly record struct Entry(Type Type, T Value)
    {
        /// <summary>How many base classes stand above the type; -1 for interfaces and generic definitions, which come last.</summary>
        public int Depth { get; } = DepthOf(Type);

        public bool Match(Type type) =>
            Type.IsAssignableFrom(type)
            || Type.IsGenericTypeDefinition && type.IsConstructedGenericType && Type.IsAssignableFrom(type.GetGenericTypeDefinition());

        private static int DepthOf(Type type)
        {
            if (type.IsInterface || type.IsGenericTypeDefinition) return -1;
            int depth = 0;
            while ((type = type.BaseType!) != null) depth++;
            return depth;
        }
    }
}
