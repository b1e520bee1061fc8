using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using CV.Core;
using CV.Core.Collections;
using Xunit;

namespace Lyrra.Tests;

public class BindableTests
{
    private readonly BindableList<string> _list = new(["a", "b"]);
    private readonly BindableDictionary<string, int> _dictionary = [];
    private readonly List<string> _heard = [];

    public BindableTests()
    {
        _list.OnAdd.Add<string>(OnAdd);
        _list.OnRemove.Add<string>(OnRemove);
        _list.OnChange += OnChange;
        _dictionary.OnChange += OnChange;
    }

    private void OnAdd(string item) => _heard.Add("+" + item);

    private void OnRemove(string item) => _heard.Add($"-{item}{_list.Count}");

    private void OnChange() => _heard.Add("!");

    public static TheoryData<string, Action<BindableList<string>>, string> ListChanges => new()
    {
        { "add", list => list.Add("c"), "+c !" },
        { "insert", list => list.Insert(0, "c"), "+c !" },
        { "set", list => list[0] = "a", "-a2 +a !" },
        { "remove at", list => list.RemoveAt(1), "-b2 !" },
        { "remove", list => list.Remove("b"), "-b1 !" },
        { "remove nothing", list => list.Remove("x"), "" },
        { "clear", list => list.Clear(), "-a2 -b2 !" },
    };

    [Theory, MemberData(nameof(ListChanges), DisableDiscoveryEnumeration = true)]
    public void A_list_reports_what_changes(string _, Action<BindableList<string>> change, string expected)
    {
        change(_list);
        Assert.Equal(expected, string.Join(' ', _heard));
    }

    [Fact]
    public void A_dictionary_reports_that_it_changed()
    {
        _dictionary.Add("a", 1);
        _dictionary["a"] = 1;
        Assert.False(_dictionary.Remove("b"));
        Assert.True(_dictionary.Remove("a"));
        _dictionary.Clear();
        Assert.Equal(4, _heard.Count);
    }

    [Fact]
    public void A_bindable_reports_the_changes_of_its_dependencies()
    {
        var source = new BindableDictionary<string, int>();
        _list.AddDependenciesToBindable(null, source);
        source.Add("a", 1);
        source.RemoveDependencyFromBindables(_dictionary, _list);
        source.Add("b", 1);
        Assert.Equal(["!"], _heard);
    }

    [Fact]
    public void A_binding_runs_until_its_action_fails()
    {
        int runs = 0;
        var binding = new Binding(_list, () => runs = runs < 3 ? runs + 1 : throw new FormatException());
        _list.Add("c");
        _list.Add("d");
        Assert.Equal((3, true), (runs, binding.IsBound));

        _list.Add("e");
        Assert.False(binding.IsBound);
        runs = 0;
        _list.Add("f");
        Assert.Equal(0, runs);

        Assert.Null(_list.Bind(null));
        Assert.False(new Binding(_list, () => throw new FormatException()).IsBound);
    }

    [Fact]
    public void A_binding_lives_as_long_as_its_owner_holds_it()
    {
        Binding? binding = BindTwice();
        GC.Collect();
        _heard.Clear();
        _list.Add("c");
        Assert.Equal(["+c", "!", "held"], _heard);
        binding!.Unbind();
        _list.Add("d");
        Assert.Equal(5, _heard.Count);

        [MethodImpl(MethodImplOptions.NoInlining)]
        Binding? BindTwice()
        {
            _list.Bind(() => _heard.Add("dropped"), false);
            return _list.Bind(() => _heard.Add("held"));
        }
    }
}
