using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using CV.Hub.Core.Util;

namespace CV.Hub.Core.DataProviders.Catalog.Models;

/// <summary>
/// The keys of one kind of node, a line each: the name (dots lead into objects inside the node), what takes the value, and what is said
/// when there is none. They are read in this order.
/// </summary>
internal sealed class NodeKeys<T> where T : BaseProviderModel
{
    private readonly List<Func<T, Dictionary<string, object?>, bool>> _keys = [];

    /// <param name="note">Follows "ID is missing KEY" in the log; {0} is what is taken instead.</param>
    /// <param name="instead">Gives a value where the key is missing. If that is null too, the node can't be used.</param>
    public NodeKeys<T> Key<TValue>(
        string name, Action<T, TValue> take, IfMissing ifMissing = IfMissing.Fail, string note = "", Func<T, TValue?>? instead = null)
        where TValue : notnull
    {
        string[] path = name.Split('.');
        _keys.Add((model, node) =>
        {
            if (Find(node, path, out string missing) is { } found && ScriptConvert.TryConvert(found, out TValue? value) && value is not null)
            {
                take(model, value);
                return true;
            }
            TValue? other = instead is null ? default : instead(model);
            if (instead is not null && other is null) throw new InvalidDataException($"It is missing {missing}, and has none to inherit.");
            if (other is not null) take(model, other);
            Say(ifMissing, $"{model.Identifier} is missing {missing}{string.Format(note, other)}");
            return ifMissing != IfMissing.Fail;
        });
        return this;
    }

    /// <returns>False when a key is missing that the model can't do without.</returns>
    public bool Read(T model, Dictionary<string, object?> node)
    {
        bool isWhole = true;
        foreach (Func<T, Dictionary<string, object?>, bool> key in _keys) isWhole &= key(model, node);
        return isWhole;
    }

    /// <param name="missing">The first part of the path that isn't there, or the last one.</param>
    private static object? Find(Dictionary<string, object?> node, string[] path, out string missing)
    {
        object? value = node;
        missing = "";
        foreach (string part in path)
        {
            missing = part;
            if (value is not Dictionary<string, object?> values || !values.TryGetValue(part, out value)) return null;
        }
        return value;
    }

    private static void Say(IfMissing ifMissing, string text)
    {
        switch (ifMissing)
        {
            case IfMissing.Mention: HubDebug.Log(text); break;
            case IfMissing.Warn: HubDebug.LogWarning(text); break;
            default: HubDebug.LogError(text, true); break;
        }
    }
}

/// <summary>The consequence of a missing key: a line of the log, and perhaps a model that can't be played.</summary>
internal enum IfMissing { Fail, Complain, Warn, Mention }

/// <summary>The values of an enumeration by their names, in any case. Numbers and lists of names aren't names.</summary>
internal static class NamesOf<T> where T : struct, Enum
{
    private static readonly Dictionary<string, T> _values =
        Enum.GetNames<T>().ToDictionary(name => name, Enum.Parse<T>, StringComparer.OrdinalIgnoreCase);

    public static bool TryParse(string name, out T value) => _values.TryGetValue(name, out value);
}
