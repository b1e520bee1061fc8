using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;

namespace CV.Core;

/// <summary>
/// A list that also files each value under a key, so that all values of a key come back at once. A value whose key is null is in
/// the list alone. Scripts read it by position or by key.
/// </summary>
public class IndexedCollection<TIndex, TValue> : WrappedList<TValue>, ICollection<TValue>, IList, IScriptInspectable
    where TIndex : notnull
{
    private readonly Func<TValue, TIndex?> _indexer;
    private Dictionary<TIndex, List<TValue>> _index = [];

    public IndexedCollection(Func<TValue, TIndex?> indexer)
    {
        ArgumentNullException.ThrowIfNull(indexer);
        _indexer = indexer;
    }

    public IReadOnlyList<TValue> Values => _list;

    public override object SyncRoot => this;

    public List<TValue> this[TIndex? key] => ValuesByIndex(key);

    /// <summary>The list filed under the key, in the order of filing; when there is none, a new one that isn't filed.</summary>
    public List<TValue> ValuesByIndex(TIndex? key) => key is not null && _index.TryGetValue(key, out List<TValue>? filed) ? filed : [];

    /// <summary>Files an empty list under a key that has none.</summary>
    public void RegisterIndex(TIndex key) => Filed(key);

    /// <summary>Gives the position of the value.</summary>
    public new int Add(TValue value)
    {
        Insert(Count, value);
        return Count - 1;
    }

    public override void Insert(int position, TValue value)
    {
        base.Insert(position, value);
        if (_indexer(value) is { } key) Filed(key).Add(value);
    }

    public override bool Remove(TValue value)
    {
        if (!base.Remove(value)) return false;
        // A key that has changed since the value was filed leads to the wrong list, or to none.
        if (!ValuesByIndex(_indexer(value)).Remove(value)) _index.Values.Any(filed => filed.Remove(value));
        return true;
    }

    public override void RemoveAt(int position) => Remove(_list[position]);

    protected override void SetItem(int position, TValue value)
    {
        RemoveAt(position);
        Insert(position, value);
    }

    /// <summary>Starts over with new lists: those handed out earlier keep what they hold.</summary>
    public override void Clear()
    {
        _list = [];
        _index = [];
    }

    public bool ScriptTryGet(object? key, out object? result)
    {
        IScriptInspectable? view = key.IsNumeric() ? _list.AsScriptInspectable() : new ScriptDictionary<TIndex, List<TValue>>(_index);
        result = null;
        return view is not null && view.ScriptTryGet(key, out result);
    }

    void ICollection<TValue>.Add(TValue value) => Add(value);

    int IList.Add(object? value) => Add((TValue)value!);

    bool IList.Contains(object? value) => Contains((TValue)value!);

    int IList.IndexOf(object? value) => IndexOf((TValue)value!);

    void IList.Insert(int position, object? value) => Insert(position, (TValue)value!);

    void IList.Remove(object? value) => Remove((TValue)value!);

    private List<TValue> Filed(TIndex key)
    {
        if (!_index.TryGetValue(key, out List<TValue>? filed)) _index[key] = filed = [];
        return filed;
    }
}
