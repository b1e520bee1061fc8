using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using static CV.Core.ScriptMath;
using Any = CV.Core.TypeMap.Any;
using Null = CV.Core.TypeMap.Null;

namespace CV.Core;

/// <summary>
/// Lists and dictionaries in scripts. Few values are both: scripts see those as dictionaries, but compute with them as lists, and the
/// order of these rows says so.
/// </summary>
/// <remarks>
/// A type with a row of its own, such as Range, no longer gets the rules of its interfaces: it needs those for pairs of lists or
/// dictionaries as well.
/// </remarks>
internal static class CollectionTypes
{
    public static void Register()
    {
        ScriptInspectors.Register<IDictionary>(static dictionary => new IDictionaryInspector(dictionary));
        ScriptInspectors.Register<DictionaryEntry>(static entry => new ScriptDictionaryEntry(entry.Key, entry.Value));
        ScriptInspectors.Register<IList>(static list => new IListInspector(list));
        ScriptConvert.Register<IReadOnlyDictionary<string, object?>, IScriptDictionary>(
            static table => new ScriptDictionary<string, object?>(table));
        ScriptConvert.Register<IDictionary, IScriptDictionary>(static dictionary => new ScriptDictionary(dictionary));
        RegisterLists();
        RegisterDictionaries();
    }

    private static void RegisterLists()
    {
        EqualTo.Define<IList, IList>(AreEqual);
        Add.Define<ScriptMath.Range, ScriptMath.Range>(Continue);
        Add.Define<ScriptMath.Range, IList>(Concat);
        Add.Define<IList, IList>(Concat);
        Add.Register<IList, Any>(static (list, item) => Append((IList)list!, item));
        Add.Register<IList, Null>(static (list, item) => Append((IList)list!, item));
        Add.Register<Any, IList>(static (item, list) => Prepend((IList)list!, item));
        Add.Register<Null, IList>(static (item, list) => Prepend((IList)list!, item));
        Sub.Register<IList, Any>(static (list, item) => Remove((IList)list!, item));
    }

    /// <summary>When two dictionaries are added, the entries of the first win.</summary>
    private static void RegisterDictionaries()
    {
        EqualTo.Define<IDictionary, IDictionary>(AreEqual);
        EqualTo.Define<DictionaryEntry, DictionaryEntry>(static (a, b) => AreEqual(a.Key, b.Key) && AreEqual(a.Value, b.Value));
        Add.Define<IDictionary, IDictionary>(static (a, b) => a.Merged(b));
        Add.Define<IDictionary, DictionaryEntry>(static (dictionary, entry) => dictionary.Merged(entry));
        Add.Define<IDictionary, IScriptDictionary>(static (a, b) => b.MergeTo(a));
        Add.Define<IScriptDictionary, IScriptDictionary>(static (a, b) => a.MergeWith(b));
        Add.Define<IScriptDictionary, IDictionary>(static (a, b) => a.MergeWith(b));
        Add.Define<IScriptDictionary, DictionaryEntry>(static (dictionary, entry) => dictionary.MergeWith(entry));

        Sub.Define<IDictionary, DictionaryEntry>(static (dictionary, removed) => Without(
            dictionary, entry => AreEqual(removed.Key, entry.Key) && AreEqual(removed.Value, entry.Value), single: true));
        Sub.Define<IDictionary, IList>(static (dictionary, keys) =>
            Without(dictionary, entry => keys.Cast<object?>().Any(key => AreEqual(key, entry.Key))));
        // Of keys that are equal to scripts, the first decides.
        Sub.Define<IDictionary, IDictionary>(static (dictionary, removed) => Without(dictionary, entry =>
            removed.DictionaryEntries().Where(other => AreEqual(other.Key, entry.Key)).Take(1).Any(other => AreEqual(other.Value, entry.Value))));
        Sub.Register<IDictionary, Any>(static (dictionary, key) =>
            Without((IDictionary)dictionary!, entry => AreEqual(key, entry.Key), single: true));
    }

    private static bool AreEqual(object? a, object? b) => EqualTo.Apply(a.UnwrapGettable(), b.UnwrapGettable());

    private static bool AreEqual(IList a, IList b)
    {
        if (a.Equals(b)) return true;
        if (a.Count != b.Count) return false;
        RuntimeHelpers.EnsureSufficientExecutionStack();
        for (int i = 0; i < a.Count; i++)
        {
            if (!AreEqual(a[i], b[i])) return false;
        }
        return true;
    }

    private static bool AreEqual(IDictionary a, IDictionary b)
    {
        if (a.Equals(b)) return true;
        if (a.Count != b.Count) return false;
        RuntimeHelpers.EnsureSufficientExecutionStack();
        foreach (DictionaryEntry entry in a)
        {
            if (!b.Contains(entry.Key) || !AreEqual(b[entry.Key], entry.Value)) return false;
        }
        return true;
    }

    /// <summary>Two ranges that continue each other are one range.</summary>
    private static IList Continue(ScriptMath.Range a, ScriptMath.Range b) =>
        a.Step == b.Step && a.Step != 0 && b.From == (long)a.To + a.Step ? new ScriptMath.Range(a.From, b.To) : Concat(a, b);

    private static IList Remove(IList list, object? item) => IndexOf(list, item) is >= 0 and var position ? ScriptMath.Without(list, position) : list;

    /// <summary>Leaves out the entries that meet the test, or just the first of them. Without any, the result is the dictionary itself.</summary>
    private static IDictionary Without(IDictionary dictionary, Func<DictionaryEntry, bool> test, bool single = false)
    {
        var rest = new Dictionary<object, object?>(dictionary.Count);
        bool searches = true;
        foreach (DictionaryEntry entry in dictionary)
        {
            if (searches && test(entry)) searches = !single;
            else rest.Add(entry.Key, entry.Value);
        }
        return rest.Count == dictionary.Count ? dictionary : rest;
    }
}
