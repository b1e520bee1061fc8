using System.Collections;
using System.Collections.Generic;
using System.Linq;

namespace CV.Core;

/// <summary>
/// Chooses a result by cases. Without a root, the first case that is true counts. With one, it is the first case that equals the root's
/// value, or each element of it in turn; a filter then picks elements instead.
/// </summary>
public sealed class MapExpression : Expression
{
    public static new readonly StoredMembers<MapExpression> Stored = new(Expression.Stored)
    {
        { "_collection", node => ref node._collection },
        { "_default", node => ref node._default },
        { "_element", node => ref node._element },
        { "_filter", node => ref node._filter },
        { "_index", node => ref node._index },
        { "_map", node => ref node._map },
        { "_root", node => ref node._root },
    };

    private Expression? _root;

    // The names that elements, their positions and the whole collection have in the cases.
    private string? _element;
    private string? _index;
    private string? _collection;

    private Dictionary<Expression, Expression>? _map;
    private Expression? _filter;
    private Expression? _default;

    protected override StoredMembers Members => Stored;

    protected override bool TryEvaluateNode(IScriptInspectable? context, out object? value, List<string>? errors)
    {
        value = null;
        if (_root is null) return TryMap(true, context, out value, out _, errors);
        if (!_root.TryEvaluate(context, out object? subject, errors)) return false;

        subject = subject.UnwrapGettable();
        Context scope = Context.Create(context);
        if (subject is IEnumerable items and not string)
        {
            var dictionary = items as IDictionary;
            if (dictionary is not null) items = dictionary.DictionaryEntries().Cast<object?>().ToArray();
            return TryMapAll(items, dictionary is not null, scope, out value, errors);
        }
        Bind(scope, _element, subject);
        bool succeeds = TryMap(subject, scope, out object? result, out bool keep, errors);
        if (keep) value = result;
        return succeeds;
    }

    /// <summary>Entries become a dictionary again, as long as there is nothing else among the results.</summary>
    private bool TryMapAll(IEnumerable items, bool isDictionary, Context scope, out object? result, List<string>? errors)
    {
        result = null;
        Bind(scope, _collection, items);
        var results = new List<object?>();
        bool areEntries = items is IList;
        int position = 0;
        foreach (object? item in items)
        {
            Bind(scope, _index, Boxed.Of(position++));
            Bind(scope, _element, item);
            if (!TryMap(item, scope, out object? mapped, out bool keep, errors)) return false;
            if (!keep) continue;
            results.Add(mapped);
            areEntries &= mapped is DictionaryEntry;
        }
        result = results;
        if (results.Count > 0 ? !areEntries : !isDictionary) return true;
        var entries = new Dictionary<object, object?>(results.Count);
        foreach (DictionaryEntry entry in results.Cast<DictionaryEntry>()) entries.Add(entry.Key, entry.Value);
        result = entries;
        return true;
    }

    /// <param name="keep">False for an element that the filter leaves out.</param>
    private bool TryMap(object? subject, IScriptInspectable? scope, out object? result, out bool keep, List<string>? errors)
    {
        result = _root is null ? null : subject;
        keep = true;
        if (_filter is not null) return _filter.TryEvaluateAs(scope, out keep, errors);
        foreach ((Expression test, Expression value) in _map ?? [])
        {
            if (!test.TryEvaluate(scope, out object? expected, errors)) return false;
            if (Matches(expected.UnwrapGettable(), subject)) return value.TryEvaluate(scope, out result, errors);
        }
        return _default is null || _default.TryEvaluate(scope, out result, errors);
    }

    private static bool Matches(object? expected, object? subject) => expected is IList list
        ? list.Cast<object?>().Any(item => ScriptFunctions.EqualTo(item, subject))
        : ScriptFunctions.EqualTo(expected, subject);

    private static void Bind(Context scope, string? name, object? value)
    {
        if (!string.IsNullOrEmpty(name)) scope.Set(name, value);
    }
}
