using System;
using System.Collections.Generic;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class CVLinkedListTests
{
    private readonly CVLinkedList<string> _list = new(["a", "b"]);
    private readonly List<string> _heard = [];
    private readonly CallbackToken _first = new();
    private readonly SerializableCallbackToken _second = new();

    private void OnAdd(string value) => _heard.Add($"+{value}{_list.Count}");

    private void OnRemove(string value) => _heard.Add($"-{value}{_list.Count}");

    private void OnChange() => _heard.Add("!");

    private void Watch(CVLinkedList<string> list)
    {
        list.OnAdd.Add<string>(OnAdd);
        list.OnRemove.Add<string>(OnRemove);
        list.OnChange += OnChange;
    }

    [Fact]
    public void Entries_stand_where_they_were_put()
    {
        CVLinkedList<string>.NodeImpl c = _list.AddLast("c");
        _list.AddFirst("0");
        _list.AddBefore(c, "bb");
        _list.AddAfter(c, "d");
        _list.SortedInsert("bb");
        Assert.Equal(["0", "a", "b", "bb", "bb", "c", "d"], _list);
        Assert.Equal("bb", c.Previous!.Value);

        Assert.True(_list.Remove("bb"));
        Assert.False(_list.Remove("x"));
        Assert.True(_list.Remove(value => value is "bb" or "d"));
        Assert.Equal(("0", "c"), (_list.PopFirst(), _list.PopLast()));
        Assert.Equal(["a", "b"], _list);
        Assert.Equal("CVLinkedList<string>(2)", _list.ToString());

        Assert.Equal("node_.List != this", Assert.Throws<InvalidOperationException>(() => _list.Remove(c)).Message);
        _list.Clear();
        Assert.Equal("Count < 1", Assert.Throws<InvalidOperationException>(() => _list.PopFirst()).Message);
    }

    [Fact]
    public void The_first_token_to_fire_removes_the_entry()
    {
        _list.AddLast("c", _first, null, _second);
        _list.AddLast("d", _second);
        Watch(_list);

        _first.Invoke();
        _second.Invoke();
        Assert.Equal(["-c4", "!", "-d3", "!"], _heard);
        Assert.Equal(["a", "b"], _list);
    }

    [Fact]
    public void Changes_are_reported_in_order()
    {
        Watch(_list);
        _list.AddLast("c");
        _list.Clear();
        _list.Clear();
        Assert.Equal(["+c3", "!", "-a3", "-b2", "-c1", "!", "!"], _heard);
    }

    [Fact]
    public void A_clearing_hands_each_value_over_once_even_when_the_action_removes_entries()
    {
        _list.AddLast("c", _first);
        _list.AddLast("d", _first);
        _list.AddLast("e");
        Watch(_list);
        var seen = new List<string>();

        _list.Clear(value =>
        {
            seen.Add(value);
            if (value == "b") _first.Invoke();
        });
        Assert.Equal(["a", "b", "e"], seen);
        Assert.Equal(["-a5", "-c4", "!", "-d3", "!", "-b2", "-e1", "!"], _heard);
        Assert.Null(_list.First ?? _list.Last);
    }

    [Fact]
    public void Entries_moved_to_another_list_belong_to_their_new_token()
    {
        var source = new CVLinkedList<string>();
        source.AddLast("c", _first);
        source.AddLast("d", _first);
        Watch(source);
        Watch(_list);

        _list.PrependAndClear(source, value => value == "d" ? _second : null);
        Assert.Equal(["-c2", "+c2", "-d2", "+d2", "!", "!"], _heard);
        Assert.Equal(["c", "d", "a", "b"], _list);
        Assert.Empty(source);

        _first.Invoke();
        Assert.Equal(4, _list.Count);
        _second.Invoke();
        Assert.Equal(["c", "a", "b"], _list);

        source.PrependAndClear(_list);
        source.PrependAndClear(source);
        Assert.Equal(["c", "a", "b"], source);
        Assert.Equal("b", source.PopLast());
    }

    [Fact]
    public void A_change_ends_a_walk_that_is_under_way()
    {
        CVLinkedList<string>.Enumerator walk = _list.GetEnumerator(), ended = _list.GetEnumerator();
        while (ended.MoveNext()) { }
        Assert.True(walk.MoveNext());
        _list.AddLast("c");
        Assert.Equal("_invalid", Assert.Throws<InvalidOperationException>(() => walk.MoveNext()).Message);
        Assert.Equal("_invalid || _node == null", Assert.Throws<InvalidOperationException>(() => walk.Current).Message);
        Assert.False(ended.MoveNext());
    }
}
