using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Core.CollectionPool;
using CV.Core.Collections;

namespace CV.Ivra;

/// <summary>
/// A list that scripts change and watch, as a whole, by item and by position. Inserting and resizing it isn't a change of the list, and
/// clearing it removes no single item.
/// </summary>
public class ListValue : WatchedValue, IBindableValue, IBindableCollection, ISerializableValue, IScriptInspectable
{
    private static readonly ScriptMembers<ListValue> _members = new ScriptMembers<ListValue>(CommonMembers)
        .Value("count", list => list._count)
        .Function("clear", list => list.Clear);

    private static readonly object UNCHANGED = new();

    private readonly List<object?> _list;
    private readonly IListInspector _inspector;
    private readonly GetterSetter<object?> _count;
    private Dictionary<int, ItemValue>? _items;
    private object?[]? _kept;

    /// <summary>Counts how often the list was cleared: what was still to come or to go then doesn't.</summary>
    private int _clears;

    public ListValue(IList? list, string? scope)
    {
        _list = [.. Copy(list)];
        _inspector = new IListInspector(_list);
        _count = new GetterSetter<object?>(
            () => _inspector.ScriptGet("count"), count => SetCount(ScriptConvert.Convert<int>(count)), scope, true);
    }

    public virtual string? Scope { get => _count.Scope; set => _count.Scope = value; }

    public int Count => _list.Count;

    public virtual WeakEvent OnAdd { get; } = new();

    public virtual WeakEvent OnRemove { get; } = new();

    /// <summary>A position, which stays what it is while items come and go. Negative ones count from the end.</summary>
    public IValue this[int index]
    {
        get
        {
            if (_items?.TryGetValue(index, out ItemValue? item) != true) (_items ??= [])[index] = item = new ItemValue(this, index);
            return item!;
        }
    }

    /// <summary>The list itself. What is changed there goes unnoticed.</summary>
    public IList Get() => _list;

    public object? Get(int index) => this[index].Get();

    public void Set(int index, object? value) => this[index].Set(value);

    /// <summary>Replaces the whole content. Items that are lists are added as <see cref="Add"/> does, as long as there is room.</summary>
    public void Set(IList? list) => Replace(list, Add);

    /// <summary>The items of a list, or of a value that holds one, are added one by one.</summary>
    public void Add(object? value)
    {
        if (value.UnwrapGettable() is IList items)
        {
            foreach (object? item in Copy(items))
            {
                OnAdd.Invoke(item);
                _list.Add(item);
            }
        }
        else
        {
            object? item = Payload.Own(value);
            _list.Add(item);
            OnAdd.Invoke(item);
        }
        OnChange.Invoke();
    }

    public void Insert(int index, object? value)
    {
        int position = PositionOf(index);
        object? item = Payload.Own(value);
        _list.Insert(position, item);
        OnAdd.Invoke(item);
        NotifyFrom(position);
    }

    public bool Remove(object? value)
    {
        int position = _list.FindIndex(item => ScriptFunctions.EqualTo(value, item));
        if (position >= 0) RemoveAt(position);
        return position >= 0;
    }

    public void RemoveAt(int index_)
    {
        int position = PositionOf(index_);
        if (position < 0 || position >= _list.Count) throw new InvalidOperationException("index_ < 0 || index_ >= _list.Count");
        object? item = _list[position];
        _list.RemoveAt(position);
        OnRemove.Invoke(item);
        NotifyFrom(position);
        OnChange.Invoke();
    }

    public void Clear()
    {
        _clears++;
        _list.Clear();
        OnChange.Invoke();
    }

    public IEnumerator GetEnumerator() => _list.GetEnumerator();

    public virtual bool GetPayload(out object? payload, bool withMeta) => Payload.TryCreate(new List<object?>(_list), out payload);

    /// <summary>Restores each item as it was, also those that are lists.</summary>
    public virtual void SetPayload(object? payload) => Replace(Payload.Restore(payload) as IList, Append);

    public virtual bool ScriptTryGet(object? key, out object? result)
    {
        if (_members.TryGet(this, ref _kept, key, out result)) return true;
        if (key is null || !ScriptConvert.TryConvert(key, out int index) || index < -_list.Count || index >= _list.Count)
            return _inspector.ScriptTryGet(key, out result);
        result = this[index];
        return true;
    }

    object? IGettable.Get() => _list;

    void ISettable.Set(object? value) => Set(value.UnwrapGettable() as IList);

    /// <summary>The items as the value keeps them. Changing it doesn't change them, even if they come from a view of it.</summary>
    private static object?[] Copy(IList? list) => [.. (list ?? Array.Empty<object?>()).Cast<object?>().Select(Payload.Own)];

    /// <summary>Null behind the last item.</summary>
    private object? ItemAt(int position) => position < _list.Count ? _list[position] : null;

    private int PositionOf(int index) => index < 0 ? index + _list.Count : index;

    private void Append(object? item)
    {
        _list.Add(item);
        OnAdd.Invoke(item);
        OnChange.Invoke();
    }

    private void Replace(IList? list, Action<object?> add)
    {
        object?[] items = Copy(list);
        if (ScriptFunctions.EqualTo(_list, items))
        {
            for (int i = 0; i < items.Length; i++) Renew(i, items[i], _items?.GetValueOrDefault(i));
            return;
        }
        using IDisposable _ = OnChange.Disable();
        List<int>? places = Cut(items.Length);
        int present = places?.Count ?? Math.Min(_list.Count, items.Length), clears = _clears;
        // All positions have their new items before the first one tells of it, so that what its listeners change stays.
        for (int i = 0; i < present; i++)
        {
            int place = places?[i] ?? i;
            if (!Store(place, items[i], _items?.GetValueOrDefault(place))) items[i] = UNCHANGED;
        }
        for (int i = 0; i < present; i++)
        {
            int place = places?[i] ?? i;
            if (items[i] != UNCHANGED) Notify(place, _items?.GetValueOrDefault(place));
        }
        // Who hears of an item may put the list in order, or keep it short: the others come all the same.
        for (int i = present, room = items.Length - present; i < items.Length && room > 0 && _clears == clears; i++)
        {
            int before = _list.Count;
            add(items[i]);
            room -= _list.Count - before;
        }
    }

    /// <summary>False for what was there already.</summary>
    private bool Store(int position, object? value, ItemValue? item)
    {
        value = Payload.Own(value);
        if (ScriptFunctions.EqualTo(_list[position], value))
        {
            Renew(position, value, item);
            return false;
        }
        _list[position] = value;
        return true;
    }

    private void Notify(int position, ItemValue? item)
    {
        item?.Notify(ItemAt(position));
        OnChange.Invoke();
    }

    /// <inheritdoc cref="Payload.Renew"/>
    private void Renew(int position, object? value, ItemValue? item)
    {
        if (Payload.Renew((_list, position), _list[position], value, static (place, content) => place._list[place.position] = content))
            item?.Follow(value);
    }

    private void SetCount(int count)
    {
        using IDisposable _ = OnChange.Disable();
        while (_list.Count < count) _list.Add(null);
        Cut(Math.Max(count, 0));
    }

    /// <summary>
    /// Removes items from the end until no more than these are left of those that were there. What others add when they hear of it stays.
    /// </summary>
    /// <returns>Where those are that are left; null where nothing else has come.</returns>
    private List<int>? Cut(int count)
    {
        if (_list.Count <= count) return null;
        using Pool<List<object?>>.Returner _ = ListPool<object?>.Use(out List<object?> left);
        left.AddRange(_list);
        List<int>? places = null;
        while (left.Count > count)
        {
            (int last, int clears) = (left.Count - 1, _clears);
            // Others may have put the items in another order, or changed them.
            int position = places?[last] ?? last, known = left.LastIndexOf(_list[position]);
            left.RemoveAt(known < 0 ? last : known);
            RemoveAt(position);
            // Who clears the list may put back what was there. If anything else has come, all of it stays.
            if (_clears != clears && (_list.Count > left.Count || !_list.TrueForAll(left.Contains))) return [];
            if (places is null && _list.Count == left.Count) continue;
            places = Find(left);
            left.Clear();
            left.AddRange(places.Select(place => _list[place]));
        }
        return places;
    }

    /// <summary>Finds items among others that have come. Equal ones can't be told from each other.</summary>
    /// <returns>Their places, in the order of the list.</returns>
    private List<int> Find(List<object?> items)
    {
        List<int> found = [], others = [.. Enumerable.Range(0, _list.Count)];
        foreach (int place in others)
        {
            if (found.Count < items.Count && Equals(_list[place], items[found.Count])) found.Add(place);
        }
        if (found.Count == items.Count) return found;

        // They were put in another order, or changed.
        found.Clear();
        int changed = 0;
        foreach (object? item in items)
        {
            int at = others.FindIndex(place => ScriptFunctions.EqualTo(_list[place], item));
            if (at < 0)
            {
                changed++;
                continue;
            }
            found.Add(others[at]);
            others.RemoveAt(at);
        }
        found.AddRange(others.Take(changed));
        found.Sort();
        return found;
    }

    /// <summary>Tells the positions whose item is another one now, including the one that is new or gone.</summary>
    private void NotifyFrom(int position)
    {
        if (_items is null) return;
        for (; position <= _list.Count; position++)
            _items.GetValueOrDefault(position)?.Notify(ItemAt(position));
    }

    /// <summary>A position of the list. Items come and go in it.</summary>
    public class ItemValue : ContentValue, IDelayedRemovable, IGrounded
    {
        private readonly ListValue _list;
        private readonly int _index;

        public ItemValue(ListValue list, int index)
        {
            (_list, _index) = (list, index);
            Follow(Get());
        }

        protected override IScoped Owner => _list;

        /// <summary>False once the list is too short for it. Whoever still wants to change or remove the item there has nothing left to do.</summary>
        bool IGrounded.Holds => IsAlive;

        public bool IsAlive => Position >= 0 && Position < _list.Count;

        /// <summary>From the beginning of the list as it is now.</summary>
        internal int Position => _list.PositionOf(_index);

        public override object? Get() => _list._list[Position];

        public override void Set(object? value)
        {
            int position = Position;
            if (_list.Store(position, value, this)) _list.Notify(position, this);
        }

        public override void Remove(IScriptInspectable? context, DateTime? specificTime, TimeSpan? delay)
        {
            if (specificTime is not null || delay is not null) throw new InvalidOperationException("Delayed removal unsupported");
            _list.RemoveAt(_index);
        }
    }
}
