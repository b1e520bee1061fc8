/*
 * Copies object trees in two passes. Build makes all objects and components first, and Fill then
 * writes the authored values, so a reference to any part of the tree finds its counterpart already
 * there. Copy decides value by value: references into the tree are mapped, other engine objects
 * stay shared, and the rest goes to a delegate chosen by runtime type. CopyAsset and CopyRecord
 * use a copier without a tree, which leaves references to scene objects as they are.
 */
using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Stage;

/// <summary>Copies one tree of objects, or a data asset: first all that there is, then the authored values.</summary>
internal sealed class Copier
{
    /// <summary>
    /// Shared by all copiers, so a delegate must keep no state of one copy: the copier comes in as
    /// its argument.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, Func<Copier, object, object>> _ways = new();

    private readonly SceneObject? _original;
    private readonly SceneObject? _copy;

    private Copier()
    {
    }

    private Copier(SceneObject original)
    {
        _original = original;
        // Must be set before Fill runs, because Copy looks up counterparts in it.
        _copy = Build(original, null);
        Fill(original, _copy);
    }

    /// <summary>The copy belongs to no scene yet: nothing in it has woken.</summary>
    public static SceneObject CopyTree(SceneObject original) => new Copier(original)._copy!;

    public static EngineObject CopyAsset(EngineObject original)
    {
        var copy = (EngineObject)Activator.CreateInstance(original.GetType(), nonPublic: true)!;
        AuthoredType.Of(original.GetType()).Copy(original, copy, new Copier());
        if (copy is IReadFromData whole) Guarded.Run(whole.WhenRead);
        return copy;
    }

    public static T CopyRecord<T>(T original) where T : class => (T)new Copier().Copy(original)!;

    /// <summary>The object in the copy that stands for one in the original; null for objects outside.</summary>
    public static SceneObject? Counterpart(SceneObject wanted, SceneObject original, SceneObject copy)
    {
        if (ReferenceEquals(wanted, original)) return copy;
        // Climbs to the original, then goes down the copy by the same sibling indices: child 2 of
        // child 0 becomes Children[0], then Children[2]. A climb that ends at a root without
        // meeting the original gives null. Both trees must still have the same child order.
        if (wanted.Transform.Parent is not { } parent || Counterpart(parent.SceneObject, original, copy) is not { } above) return null;
        return above.Transform.Children[wanted.Transform.SiblingIndex].SceneObject;
    }

    /// <inheritdoc cref="Counterpart(SceneObject, SceneObject, SceneObject)"/>
    public static Component? Counterpart(Component wanted, SceneObject original, SceneObject copy) =>
        Counterpart(wanted.SceneObject, original, copy)?.ComponentList[wanted.SceneObject.ComponentList.IndexOf(wanted)];

    /// <summary>
    /// Keeps no table of finished copies: a list that is reached twice becomes two lists.
    /// </summary>
    public object? Copy(object? value) => value switch
    {
        null or string => value,
        SceneObject wanted => _original is null ? wanted : Counterpart(wanted, _original, _copy!) ?? wanted,
        Component wanted => _original is null ? wanted : Counterpart(wanted, _original, _copy!) ?? wanted,
        EngineObject => value,
        _ => _ways.GetOrAdd(value.GetType(), FindWay)(this, value),
    };

    private static SceneObject Build(SceneObject original, SceneObject? parent)
    {
        List<Component> components = original.ComponentList;
        var copy = new SceneObject(original, parent);
        // Fill pairs components by index, so the constructor must leave exactly one, at index 0,
        // and Append must keep the order.
        for (int i = 1; i < components.Count; i++) copy.Append(ComponentType.Of(components[i].GetType()));
        foreach (Transform child in original.Transform.Children) Build(child.SceneObject, copy);
        return copy;
    }

    private void Fill(SceneObject original, SceneObject copy)
    {
        List<Component> from = original.ComponentList, to = copy.ComponentList;
        for (int i = 1; i < from.Count; i++) AuthoredType.Of(from[i].GetType()).Copy(from[i], to[i], this);
        TransformChildren children = original.Transform.Children;
        for (int i = 0; i < children.Count; i++) Fill(children[i].SceneObject, copy.Transform.Children[i].SceneObject);
    }

    private static Func<Copier, object, object> FindWay(Type type)
    {
        // Multidimensional arrays don't match here; they end at the last return and stay shared.
        if (type.IsSZArray) return Generic(nameof(CopyArray), type.GetElementType()!);
        if (type.IsGenericType && type.GetGenericTypeDefinition() is var generic)
        {
            if (generic == typeof(List<>)) return Generic(nameof(CopyList), type.GetGenericArguments());
            if (generic == typeof(Dictionary<,>)) return Generic(nameof(CopyDictionary), type.GetGenericArguments());
        }

        return AuthoredType.IsRecord(type) ? CopyRecord : static (_, value) => value;
    }

    /// <summary>
    /// Looks the method up by name alone, so a second private static overload of a helper named
    /// here would make the lookup throw.
    /// </summary>
    private static Func<Copier, object, object> Generic(string method, params Type[] types) =>
        typeof(Copier).GetMethod(method, BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(types)
            .CreateDelegate<Func<Copier, object, object>>();

    private static object CopyArray<T>(Copier copier, object value)
    {
        var copy = (T[])((T[])value).Clone();
        if (!AuthoredType.IsPlain(typeof(T)))
        {
            // Clone is shallow, so elements that aren't plain are replaced in place.
            foreach (ref T item in copy.AsSpan()) item = (T)copier.Copy(item)!;
        }

        return copy;
    }

    private static object CopyList<T>(Copier copier, object value)
    {
        var copy = new List<T>((List<T>)value);
        if (!AuthoredType.IsPlain(typeof(T)))
        {
            for (int i = 0; i < copy.Count; i++) copy[i] = (T)copier.Copy(copy[i])!;
        }

        return copy;
    }

    private static object CopyDictionary<TKey, TValue>(Copier copier, object value) where TKey : notnull
    {
        var original = (Dictionary<TKey, TValue>)value;
        // Keeps the comparer, or keys that ignore case, for example, would stop matching.
        var copy = new Dictionary<TKey, TValue>(original.Count, original.Comparer);
        foreach ((TKey key, TValue item) in original) copy.Add((TKey)copier.Copy(key)!, (TValue)copier.Copy(item)!);
        return copy;
    }

    private static object CopyRecord(Copier copier, object value)
    {
        Type type = value.GetType();
        // Records in a cycle recurse until the stack runs short; this exception can be caught, a
        // stack overflow would end the process.
        if (!RuntimeHelpers.TryEnsureSufficientExecutionStack())
            throw new InvalidOperationException($"Records of '{type.Name}' hold each other without end.");
        // A struct comes in a box of its own, with its private values.
        object copy = type.IsValueType ? value : Activator.CreateInstance(type, nonPublic: true)!;
        // For a struct both are the same box, so values that aren't authored survive; a class has
        // them from its constructor.
        AuthoredType.Of(type).Copy(value, copy, copier);
        if (copy is IReadFromData whole) Guarded.Run(whole.WhenRead);
        return copy;
    }
}
