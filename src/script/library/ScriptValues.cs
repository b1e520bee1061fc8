using System.Collections;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;

namespace CV.Core;

/// <summary>Brings what scripts compute into a form that can be stored.</summary>
public static class ScriptValues
{
    /// <summary>
    /// The value with an object[] in place of each list view, a Dictionary in place of each script dictionary, and what it gives in place of
    /// each gettable that can't be stored itself, at any depth. Containers without such things in them stay the same objects.
    /// </summary>
    public static object? Plain(object? value) =>
        HasViews(value, new HashSet<object>(ReferenceEqualityComparer.Instance))
            ? Copy(value, new Dictionary<object, ICollection>(ReferenceEqualityComparer.Instance))
            : value;

    private static bool HasViews(object? value, HashSet<object> seen)
    {
        if (value is ListOp or IScriptDictionary || MustBeRead(value)) return true;
        if (value is not (object?[] or List<object?> or Dictionary<object, object?> or Dictionary<string, object?>)) return false;
        if (!seen.Add(value)) return false;
        RuntimeHelpers.EnsureSufficientExecutionStack();
        return (value is IDictionary dictionary ? dictionary.Values : (ICollection)value).Cast<object?>().Any(item => HasViews(item, seen));
    }

    /// <param name="copies">Containers that stand in several places, or in themselves, stay one.</param>
    private static object? Copy(object? value, Dictionary<object, ICollection> copies)
    {
        if (MustBeRead(value)) value = value.UnwrapGettable();
        if (value is null) return null;
        if (copies.TryGetValue(value, out ICollection? copy)) return copy;
        if (ShallowCopy(value) is not { } made) return value;
        copies.Add(value, made);
        RuntimeHelpers.EnsureSufficientExecutionStack();
        if (made is IList list)
        {
            for (int i = 0; i < list.Count; i++) list[i] = Copy(list[i], copies);
        }
        else if (made is IDictionary dictionary)
        {
            foreach (object key in dictionary.Keys.Cast<object>().ToArray()) dictionary[key] = Copy(dictionary[key], copies);
        }
        return made;
    }

    private static bool MustBeRead(object? value) => value is IGettable && !CVSerializer.CanSerialize(value, SerializableTypes.Instance);

    private static ICollection? ShallowCopy(object value) => value switch
    {
        ListOp view => view.ToArray(),
        object?[] array => (ICollection)array.Clone(),
        List<object?> list => new List<object?>(list),
        IScriptDictionary view => (view.GetScriptData() ?? []).ToDictionary(entry => entry.Key!, entry => entry.Value),
        Dictionary<object, object?> dictionary => new Dictionary<object, object?>(dictionary),
        Dictionary<string, object?> dictionary => new Dictionary<string, object?>(dictionary),
        _ => null,
    };
}
