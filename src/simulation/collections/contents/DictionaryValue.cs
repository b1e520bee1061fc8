using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using CV.Core;
using CV.Core.CollectionPool;

namespace CV.Ivra;

/// <summary>A map that scripts change and watch, as a whole and by key. A key needn't be there yet to be read, watched or set.</summary>
public class DictionaryValue : WatchedValue, IBindableValue, ISerializableValue, IScriptInspectable
{
    /// <summary>The members that scripts read of the map itself. Keys of these names can only be reached from code.</summary>
    private static readonly string[] RESERVED = ["keys", "values", "entries", "count", "any"];

    /// <summary>
    /// The dictionaries that would put a new key into the place of a removed one. Several values can share one. Those that can be watched
    /// keep their order by themselves.
    /// </summary>
    private static readonly ConditionalWeakTable<IDictionary, object> _withGaps = [];

    private readonly IDictionary _dictionary;
    private readonly IDictionaryInspector _inspector;
    private readonly WeakKeyedDictionary<object, EntryValue> _entries = [];

    public DictionaryValue(string? scope) : this(null, scope)
    {
    }

    /// <summary>Works on the dictionary that it gets, which may have other owners.</summary>
    public DictionaryValue(IDictionary? dictionary, string? scope)
    {
        _dictionary = dictionary ?? new Dictionary<object, object?>();
        _inspector = new IDictionaryInspector(_dictionary);
        Scope = scope;
    }

    public virtual string? Scope { get; set; }

    public IValue this[object key] => EntryOf(KeyOf(key));

    /// <summary>The map itself. What is changed there goes unnoticed.</summary>
    public IDictionary Get() => _dictionary;

    public object? Get(object key) => this[key].Get();

    public void Set(object key, object? value) => this[key].Set(value);

    /// <summary>Replaces the whole content.</summary>
    public void Set(IDictionary? dictionary) => Replace(dictionary);

    public void Remove(object entryKey)
    {
        object key = KeyOf(entryKey);
        if (!_dictionary.Contains(key)) return;
        Drop(key);
        Notify(FindEntry(key));
    }

    public virtual bool GetPayload(out object? payload, bool withMeta) => Payload.TryCreate(Copy(_dictionary), out payload);

    /// <summary>Replaces the content and the order of its keys.</summary>
    public virtual void SetPayload(object? payload) => Replace(Payload.Restore(payload), inOrder: true);

    public virtual bool ScriptTryGet(object? entryKey, out object? result)
    {
        if (CommonMembers.TryGet(this, entryKey, out result)) return true;
        object? key = entryKey.UnwrapGettable();
        if (key is string name && RESERVED.Contains(name)) return _inspector.ScriptTryGet(name, out result);
        result = key is null ? null : this[key];
        return key is not null;
    }

    object? IGettable.Get() => _dictionary;

    void ISettable.Set(object? value) => Replace(value.UnwrapGettable());

    /// <summary>The key as the map holds it: numbers may have come in another width.</summary>
    private object KeyOf(object key)
    {
        if (_dictionary.Contains(key)) return key;
        return ScriptDictionary.InOtherWidth(key) is { } other && _dictionary.Contains(other) ? other : key;
    }

    private EntryValue EntryOf(object key)
    {
        if (FindEntry(key) is not { } entry) _entries[key] = entry = new EntryValue(this, key);
        return entry;
    }

    /// <summary>A number may have been watched in another width before it became a key.</summary>
    private EntryValue? FindEntry(object key) => _entries.GetOrDefault(key)
        ?? (ScriptDictionary.InOtherWidth(key) is { } other && !_dictionary.Contains(other) ? _entries.GetOrDefault(other) : null);

    /// <summary>The entries as the value keeps them. Changing it doesn't change them, even if they come from a view of it.</summary>
    private Dictionary<object, object?> Copy(object? content)
    {
        var entries = new Dictionary<object, object?>();
        foreach (ScriptDictionaryEntry entry in content.AsScriptDictionary()?.GetScriptData() ?? []) entries[entry.Key!] = Own(entry.Value);
        return entries;
    }

    /// <summary>An entry of this map stands for what is there: the map couldn't hold itself.</summary>
    private object? Own(object? content) =>
        content is EntryValue entry && entry.IsOf(this) ? entry.Get() : Payload.Own(content);

    /// <summary>Empties the map if the content is no map.</summary>
    /// <param name="inOrder">Otherwise the keys that stay keep their places.</param>
    private void Replace(object? content, bool inOrder = false)
    {
        Dictionary<object, object?> entries = Copy(content);
        if (ScriptFunctions.EqualTo(_dictionary, entries))
        {
            foreach ((object key, object? value) in entries) Renew(key, value, FindEntry(key));
            if (inOrder) Arrange(entries.Keys);
            return;
        }
        // The whole map is there before its entries tell of it, so that what their listeners change stays.
        using Pool<List<object>>.Returner _ = ListPool<object>.Use(out List<object> changed);
        if (entries.Count == 0)
        {
            _dictionary.Clear();
        }
        else
        {
            foreach (object key in _dictionary.Keys)
            {
                if (!entries.ContainsKey(key)) changed.Add(key);
            }
            foreach (object key in changed) Drop(key);
        }
        foreach ((object key, object? value) in entries)
        {
            if (Store(key, value, FindEntry(key))) changed.Add(key);
        }
        if (inOrder) Arrange(entries.Keys);
        using (OnChange.Disable())
        {
            if (entries.Count == 0)
            {
                foreach (EntryValue entry in _entries.Values.ToArray()) entry.Notify(entry.Get());
            }
            else
            {
                foreach (object key in changed) Notify(FindEntry(key));
            }
        }
        OnChange.Invoke();
    }

    private void Drop(object key)
    {
        _dictionary.Remove(key);
        if (_dictionary is not IBindable) _withGaps.TryAdd(_dictionary, string.Empty);
    }

    private void Notify(EntryValue? entry)
    {
        entry?.Notify(entry.Get());
        OnChange.Invoke();
    }

    /// <summary>False for what was there already.</summary>
    private bool Store(object key, object? value, EntryValue? entry)
    {
        value = Own(value);
        bool isPresent = _dictionary.TryGetValue(key, out object? present);
        if (isPresent && ScriptFunctions.EqualTo(present, value))
        {
            Renew(key, value, entry);
            return false;
        }
        if (!isPresent && _withGaps.Remove(_dictionary)) Refill([.. _dictionary.Keys.Cast<object>()]);
        _dictionary[key] = value;
        return true;
    }

    /// <inheritdoc cref="Payload.Renew"/>
    private void Renew(object key, object? value, EntryValue? entry)
    {
        if (Payload.Renew((_dictionary, key), _dictionary[key], value, static (place, content) => place._dictionary[place.key] = content))
            entry?.Follow(value);
    }

    /// <summary>What listeners have set meanwhile comes last.</summary>
    private void Arrange(IEnumerable<object> order)
    {
        object[] keys = [.. order.Where(_dictionary.Contains).Union(_dictionary.Keys.Cast<object>())];
        if (!_dictionary.Keys.Cast<object>().SequenceEqual(keys)) Refill(keys);
    }

    /// <summary>Puts the entries into this order, without gaps. The dictionary stays the same, since others may hold it.</summary>
    private void Refill(ICollection<object> keys)
    {
        (object Key, object? Value)[] entries = [.. keys.Select(key => (key, _dictionary[key]))];
        _dictionary.Clear();
        foreach ((object key, object? value) in entries) _dictionary.Add(key, value);
    }

    /// <summary>The map's value under a key; null while there is none.</summary>
    public class EntryValue : ContentValue
    {
        private readonly DictionaryValue _dictionary;
        private readonly object _key;

        public EntryValue(DictionaryValue dictionary, object key)
        {
            (_dictionary, _key) = (dictionary, key);
            Follow(Get());
        }

        protected override IScoped Owner => _dictionary;

        internal bool IsOf(DictionaryValue dictionary) => _dictionary == dictionary;

        public override object? Get() => _dictionary._dictionary[_dictionary.KeyOf(_key)];

        public override void Set(object? value)
        {
            if (_dictionary.Store(_dictionary.KeyOf(_key), value, this)) _dictionary.Notify(this);
        }

        public override void Remove(IScriptInspectable? context, DateTime? specificTime, TimeSpan? delay)
        {
            if (specificTime is not null || delay is not null) throw new InvalidOperationException("Delayed Removal unsupported");
            _dictionary.Remove(_key);
        }
    }
}
