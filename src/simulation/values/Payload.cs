using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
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
    public static bool TryCreate(object? content_, out object? payload_)
    {
        payload_ = new Copier(static part => part is IProtoIdentifiable { ProtoID: not 0 } or SimObject { Transient: true }, Store)
            .Copy(content_);
        if (payload_ != _leftOut) return true;
        payload_ = null;
        return false;
    }

    /// <summary>The content of a payload that was read. References to definitions that are no more stay what they are.</summary>
    public static object? Restore(object? payload_) =>
        new Copier(static part => part is SerializableProtoReference { Proto: not null }, Load).Copy(payload_);

    /// <summary>
    /// What a value keeps of what a script gives it. Results of list operators are views of other lists, which may go on changing: they
    /// are copied.
    /// </summary>
    public static object? Own(object? content_) => content_ is ListOp view ? view.ToArray() : content_;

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
                if (content.AsScriptDictionary() is { } map && map.GetCount() <= ushort.MaxValue)
                {
                    var entries = new Dictionary<object, object?>(map.GetCount());
                    return Begin(content!, entries, () => Fill(entries, map));
                }
                if (content is ICollection { Count: <= ushort.MaxValue } or IBindableCollection { Count: <= ushort.MaxValue })
                {
                    object?[] items = [.. ((IEnumerable)content).Cast<object?>()];
                    return Begin(content, items, () => Fill(items));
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
