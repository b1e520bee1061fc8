using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using CV.Core;
using CV.Core.Collections;

namespace CV.Ivra;

/// <summary>
/// Turns what scripts put into values, lists, maps and modifiers into what a save can hold, and back. A save can hold the registered
/// types: definitions become references, gettables of other types what they give at that moment, and lists and maps that are or hold such
/// things plain copies. What then remains is left out.
/// </summary>
public static class Payload
{
    private static readonly object _leftOut = new();

    /// <summary>
    /// False, with a log line, for what can't be saved. Content that can be saved as it is, is its own payload: it is never changed, and
    /// only copied where it must be.
    /// </summary>
    public static bool TryCreate(object? content, out object? payload)
    {
        payload = new Copier(static part => part is IProtoIdentifiable { ProtoID: not 0 } or SimObject { Transient: true }, Store)
            .Copy(content);
        if (payload != _leftOut) return true;
        payload = null;
        return false;
    }

    /// <summary>The content of a payload that was read. References to definitions that are no more stay what they are.</summary>
    public static object? Restore(object? payload) =>
        new Copier(static part => part is SerializableProtoReference { Proto: not null }, Load).Copy(payload);

    /// <summary>
    /// The content that a value keeps when a script sets it. Results of list operators are views of other lists, and a position of a list,
    /// or its last item, is soon another item, or none: of these, wherever they are in the content, it keeps what they show now.
    /// </summary>
    public static object? Own(object? content) => Holds(content, static part => part is ListOp or ListValue.ItemValue or InvokableGetter)
        ? Snapshot(content)
        : content;

    /// <summary>Lists and maps as they are now, for what follows their changes. Other content is itself.</summary>
    public static object? Snapshot(object? content) => CopyAll(content, new(ReferenceEqualityComparer.Instance));

    /// <summary>
    /// Stores content that scripts call equal to the present one, where one of them is or holds a gettable: they needn't stay equal. Content
    /// that is read through the very place where it would stand isn't stored. False when the present content stays.
    /// </summary>
    public static bool Renew<T>(T place, object? present, object? content, Action<T, object?> store)
    {
        if (ReferenceEquals(present, content) || !HoldsGettable(present) && !HoldsGettable(content)) return false;
        store(place, content);
        try
        {
            content.UnwrapGettable();
            return true;
        }
        catch (Exception)
        {
            store(place, present);
            return false;
        }
    }

    private static bool HoldsGettable(object? content) => Holds(content, static part => part is IGettable);

    /// <summary>Whether the content is such a thing, or a list or a map that holds one in whatever depth.</summary>
    private static bool Holds(object? content, Predicate<object?> match)
    {
        if (match(content)) return true;
        if (content is not (IList or IDictionary)) return false;
        HashSet<object>? known = null;
        Stack<object>? open = null;
        object? container = content;
        do
        {
            foreach (object? item in container is IDictionary map ? map.Values : (IEnumerable)container)
            {
                if (match(item)) return true;
                if (item is not (IList or IDictionary)) continue;
                if ((known ??= new(ReferenceEqualityComparer.Instance) { content }).Add(item)) (open ??= []).Push(item);
            }
        }
        while (open?.TryPop(out container) == true);
        return false;
    }

    /// <summary>Copies lists and maps in all depth, but nothing that lies behind a gettable.</summary>
    private static object? CopyAll(object? content, Dictionary<object, object> copies)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        if (content is ListValue.ItemValue or InvokableGetter) return CopyAll(((IGettable)content).Get(), copies);
        if (content is IGettable or not (IList or IDictionary)) return content;
        if (copies.TryGetValue(content, out object? copy)) return copy;
        if (content is IDictionary map)
        {
            var entries = new Dictionary<object, object?>(map.Count);
            copies.Add(content, entries);
            foreach (DictionaryEntry entry in map) entries.Add(entry.Key, CopyAll(entry.Value, copies));
            return entries;
        }
        object?[] items = [.. ((IList)content).Cast<object?>()];
        copies.Add(content, items);
        foreach (ref object? entry in items.AsSpan()) entry = CopyAll(entry, copies);
        return items;
    }

    private static object? Store(object part)
    {
        if (part is IProtoIdentifiable { ProtoID: not 0 } proto) return new SerializableProtoReference(proto);
        try
        {
            if (part is IGettable) return part.UnwrapGettable();
        }
        catch (Exception error)
        {
            Stage.Log.Exception(error);
        }
        Stage.Log.Warning("Left out of what is saved: " + part.GetTypeDeclarationName(true));
        return _leftOut;
    }

    private static object? Load(object part) => part is SerializableProtoReference { Proto: { } proto } ? proto : part;

    /// <summary>Copies the lists and maps that hold a part to be replaced, in whatever depth and also if they hold each other.</summary>
    private sealed class Copier(Predicate<object> mustReplace, Func<object, object?> replace)
    {
        private Dictionary<object, object>? _copies;
        private Queue<Action>? _unfilled;

        public object? Copy(object? content)
        {
            object? copy = CopyOf(content);
            while (_unfilled?.TryDequeue(out Action? fill) == true) fill();
            return copy;
        }

        private object? CopyOf(object? content)
        {
            while (!CVSerializer.CanSerialize(content, SerializableTypes.Instance, mustReplace))
            {
                if (_copies?.TryGetValue(content!, out object? copy) == true) return copy;
                if (content.AsScriptDictionary() is { } map)
                {
                    TooManyEntriesException.Check(map.GetCount());
                    var entries = new Dictionary<object, object?>(map.GetCount());
                    return Begin(content!, entries, () => Fill(entries, map));
                }
                if (((content as ICollection)?.Count ?? (content as IBindableCollection)?.Count) is { } count)
                {
                    TooManyEntriesException.Check(count);
                    object?[] items = [.. ((IEnumerable)content!).Cast<object?>()];
                    return Begin(content!, items, () => Fill(items));
                }
                object? replacement = replace(content!);
                if (replacement == content || replacement == _leftOut) return replacement;
                content = replacement;
            }
            return content;
        }

        private object Begin(object content, object copy, Action fill)
        {
            (_copies ??= new(ReferenceEqualityComparer.Instance)).Add(content, copy);
            (_unfilled ??= []).Enqueue(fill);
            return copy;
        }

        private void Fill(object?[] items)
        {
            foreach (ref object? item in items.AsSpan())
            {
                item = CopyOf(item);
                if (item == _leftOut) item = null;
            }
        }

        private void Fill(Dictionary<object, object?> entries, IScriptDictionary map)
        {
            foreach (ScriptDictionaryEntry entry in map.GetScriptData() ?? [])
            {
                object? key = CopyOf(entry.Key), value = CopyOf(entry.Value);
                if (key is not null && key != _leftOut && value != _leftOut) entries[key] = value;
            }
        }
    }
}

/// <summary>Keeps a list or a map that has more entries than a save can hold from being saved as nothing.</summary>
public class TooManyEntriesException(int count) : InvalidOperationException
{
    private string? _name;

    /// <summary>Names the value at fault by the collections that it lies in.</summary>
    public override string Message => $"Unable to save {count} entries of {_name ?? "one value"}: {ushort.MaxValue} are the most";

    internal static void Check(int count)
    {
        if (count > ushort.MaxValue) throw new TooManyEntriesException(count);
    }

    /// <summary>Called by exception filters, from the innermost collection outwards. Always false: nothing is caught on the way.</summary>
    internal bool PassesThrough(string name)
    {
        _name = _name is null ? name : $"{name}.{_name}";
        return false;
    }
}
