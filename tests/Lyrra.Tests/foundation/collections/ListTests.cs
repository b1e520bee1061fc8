using System;
using System.Collections;
using System.Collections.Generic;
using CV.Core;
using CV.Core.Collections;
using Xunit;

namespace Lyrra.Tests;

public class ListTests
{
    [Fact]
    public void An_indexed_collection_files_its_values_by_key()
    {
        var names = new IndexedCollection<string, string>(name => name.Length > 0 ? name[..1] : null) { "a1", "b1", "a2" };
        names.Insert(0, "a3");
        Assert.Equal(["a3", "a1", "b1", "a2"], names);
        Assert.Equal(["a1", "a2", "a3"], names["a"]);

        names[2] = "c1";
        Assert.Equal(["a3", "a1", "c1", "a2"], names);
        Assert.Empty(names["b"]);
        names.ValuesByIndex("x").Add("lost");
        Assert.Empty(names["x"]);

        ((ICollection<string>)names).Add("b2");
        Assert.Equal(["b2"], names["b"]);
        Assert.Equal(5, names.Add(""));
        Assert.True(names.Remove(""));
        Assert.Throws<InvalidCastException>(() => ((IList)names).Add(5));
    }

    [Fact]
    public void A_value_whose_key_has_changed_leaves_the_list_it_was_filed_in()
    {
        var boxes = new IndexedCollection<string, List<string>>(box => box[0]);
        List<string> box = ["a"];
        boxes.Add(box);
        box[0] = "b";
        boxes.Remove(box);
        Assert.Empty(boxes["a"]);
    }

    [Fact]
    public void Scripts_read_an_indexed_collection_by_position_or_by_key()
    {
        var names = new IndexedCollection<string, string>(name => name) { "x", "y" };
        Assert.True(names.ScriptTryGet(0L, out object? first) && names.ScriptTryGet("y", out object? filed) && Equals(filed, names["y"]));
        Assert.Equal("x", first);
        Assert.False(names.ScriptTryGet("z", out _));
    }

    [Fact]
    public void A_container_changes_ranges_in_place()
    {
        var container = new Container<int>([1, 2, 3]);
        container.UpdateValues(value => value * 10, 1, 2);
        Assert.Equal([30, 20, 1], container.ReverseValues());
        container.SetValues(0, 0, 3);
        Assert.Equal([0, 0, 0], container);

        Assert.Equal("start_", Assert.Throws<ArgumentOutOfRangeException>(() => container.SetValues(0, 3, 0)).ParamName);
        Assert.Equal("count_", Assert.Throws<ArgumentOutOfRangeException>(() => container.SetValues(0, 2, 2)).ParamName);
        Assert.Equal("update_", Assert.Throws<ArgumentNullException>(() => container.UpdateValues(null!, 9, 9)).ParamName);
    }

    [Fact]
    public void Ending_a_scope_pops_its_push_and_all_later_ones()
    {
        var stack = new ScopedStack<string>();
        stack.Push("a");
        ScopedStack<string>.ScopeContext b = stack.Push("b"), c = stack.Push("c");
        Assert.Equal(["c", "b", "a"], stack);
        b.End();
        c.End();
        Assert.Equal(["a"], stack);

        ScopedStack<string>.ScopeContext d = stack.Push("d");
        b.End();
        Assert.Equal(["d", "a"], stack);
        Assert.Equal((1, 1), (d.Index, d.Version));
        Assert.Equal("count", Assert.Throws<ArgumentOutOfRangeException>(() => stack.UnwindStack(3)).ParamName);

        ScopedStack<string>.Enumerator walk = stack.GetEnumerator();
        Assert.Equal(
            "collection modified; index no longer valid", Assert.Throws<InvalidOperationException>(() => walk.Current).Message);
    }

    [Fact]
    public void Adapters_act_on_the_list_itself()
    {
        List<int> list = [3, 1, 2];
        IExtendedList<int> extended = list.AsExtendedList();
        extended.Sort();
        Assert.Equal(1, extended.RemoveAll(value => value == 2));
        Assert.Equal([1, 3], list);
        Assert.Equal([1, 3], ListUtil.ToArray(extended));
        Assert.Same(ListUtil.ToArray<int>(null), ListUtil.ToArray(new List<int>()));

        IList<object> objects = new ListConverter<object, string>(["a"]);
        Assert.Throws<InvalidCastException>(() => objects[0] = 5);
        Assert.False(objects.Contains(5));
    }

    [Theory]
    [InlineData(5, 0, null)]
    [InlineData(1, 2, null)]
    [InlineData(6, 0, "start")]
    [InlineData(2, 4, "count")]
    public void A_window_lies_inside_its_list(int start, int count, string? refused)
    {
        List<int> list = [0, 1, 2, 3, 4];
        ReadOnlyIndexableRange<int>? window = null;
        Exception? error = Record.Exception(() => window = new ReadOnlyIndexableRange<int>(list, start, count));
        Assert.Equal(refused, (error as ArgumentOutOfRangeException)?.ParamName);
        if (refused is null) Assert.Equal(list.GetRange(start, count), window);
    }
}
