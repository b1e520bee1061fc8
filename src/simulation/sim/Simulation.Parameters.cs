using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using CV.Core;

namespace CV.Ivra;

/// <remarks>
/// Parameters that outlive the moment: those of objects, and of what happens later. Definitions become references, and gettables what they
/// give at that moment.
/// </remarks>
public partial class Simulation
{
    /// <summary>Whether the value must be converted before it can be saved. The result is the converted one, if asked for.</summary>
    public static bool SanitizeParam(object? value, out object? sanitized, bool modify)
    {
        bool mustConvert = MustConvert(value);
        sanitized = mustConvert && modify ? ToParam(value, false) : value;
        return mustConvert;
    }

    /// <summary>Whether a value of the map must be converted before it can be saved. Converts them in place, if asked for.</summary>
    public static bool SanitizeParams(Dictionary<string, object?>? parameters, bool modify)
    {
        if (parameters is null) return false;
        bool mustConvert = false;
        Exception? failure = null;
        // Giving an entry that is there another value doesn't disturb the walk.
        foreach ((string name, object? value) in parameters)
        {
            try
            {
                if (!SanitizeParam(value, out object? sanitized, modify)) continue;
                if (!modify) return true;
                mustConvert = true;
                parameters[name] = sanitized;
            }
            catch (Exception error)
            {
                failure = error;
            }
            if (failure is not null)
                throw new InvalidOperationException($"Error Sanitizing Param {name} ({value})", failure.ForNesting());
        }
        return mustConvert;
    }

    /// <summary>The value in a form that can be saved.</summary>
    public static object? Sanitize(object? value) => SanitizeParam(value, out object? sanitized, true) ? sanitized : value;

    /// <summary>The parameters without what a save can't hold: it is left out, with a log line.</summary>
    internal static Dictionary<string, object?>? GetStorable(Dictionary<string, object?>? parameters)
    {
        if (parameters is null) return null;
        Dictionary<string, object?>? storable = null;
        foreach ((string name, object? value) in parameters)
        {
            bool isStorable = Payload.TryCreate(value, out object? payload);
            if (isStorable && ReferenceEquals(payload, value)) continue;
            storable ??= parameters.Copy();
            if (isStorable) storable[name] = payload;
            else storable.Remove(name);
        }
        return storable ?? parameters;
    }

    /// <inheritdoc cref="GetStorable(Dictionary{string, object})"/>
    private static object?[]? GetStorable(object?[]? parameters) =>
        Payload.TryCreate(parameters, out object? payload) ? (object?[]?)payload : null;

    private static bool MustConvert(object? value)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        return value switch
        {
            SerializableProtoReference => false,
            IGettable or IProtoIdentifiable => true,
            IList list => list.Cast<object?>().Any(MustConvert),
            IDictionary map => map.Keys.Cast<object?>().Any(MustConvert) || map.Values.Cast<object?>().Any(MustConvert),
            ProtoBase => throw new InvalidOperationException($"ProtoBase Param: {value}"),
            _ => false,
        };
    }

    /// <param name="isLive">Whether the value lies in another one, which may change it. Then lists and maps are copied.</param>
    private static object? ToParam(object? value, bool isLive)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        while (value is IGettable gettable and not SerializableProtoReference) (value, isLive) = (gettable.Get(), true);
        if (value is IProtoIdentifiable proto) return new SerializableProtoReference(proto);
        if (!isLive && !MustConvert(value)) return value;
        return value switch
        {
            Array array when array.GetType().GetElementType()!.IsPrimitive => array.Clone(),
            IList list => ToParam(list, isLive),
            IDictionary map => ToParam(map, isLive),
            ProtoBase => throw new InvalidOperationException($"ProtoBase Param: {value}"),
            _ => value,
        };
    }

    /// <summary>Always a new array: a save tells whether two parameters are one object, also for empty ones.</summary>
    private static object?[] ToParam(IList list, bool isLive)
    {
        var converted = new object?[list.Count];
        for (int i = 0; i < converted.Length; i++) converted[i] = ToParam(list[i], isLive);
        return converted;
    }

    private static Dictionary<object, object?> ToParam(IDictionary map, bool isLive)
    {
        var converted = new Dictionary<object, object?>(map.Count);
        foreach (DictionaryEntry entry in map)
        {
            object? key = null, value = null;
            Exception? failure = null;
            try
            {
                (key, value) = (ToParam(entry.Key, isLive), ToParam(entry.Value, isLive));
            }
            catch (Exception error)
            {
                failure = error;
            }
            if (failure is not null) throw new InvalidOperationException($"Failed to Sanitize Param: {entry.Key}", failure.ForNesting());
            if (!converted.TryAdd(key!, value))
                throw new InvalidOperationException($"Dictionary collision sanitizing params, key: {key}");
        }
        return converted;
    }
}
