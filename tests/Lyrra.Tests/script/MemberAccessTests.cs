using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Xunit;

namespace Lyrra.Tests.Script;

public class MemberAccessTests
{
    private readonly Context _scope = Context.Create()
        .Set("person", Context.Create().Set("name", "Ann").Set("age", new Getter<int>(static () => 30)).Set("friends", null))
        .Set("volume", new Dial { Value = 3 })
        .Set("sizes", new object[] { 1, "2", FixedPointNumber.Create(3L) })
        .SetFunction("half", static (int number) => number / 2)
        .SetFunction("fail", (Action)(static () => throw new InvalidOperationException("no")))
        .Import(new Faulty());

    [Fact]
    public void The_view_of_a_value_is_the_nearest_it_offers()
    {
        var self = new Self();
        IScriptInspectable view = Context.Create(), own = new Owner(view);
        Rows.AreEqual(
            (null, ((object?)null).AsScriptInspectable()),
            (own, ((object)own).AsScriptInspectable()),
            (view, new Holder(view).AsScriptInspectable()),
            (view, new Getter<object>(() => new Getter<object>(() => view)).AsScriptInspectable()),
            (20, new Getter<object>(() => new Getter<object>(() => new[] { 10, 20 })).ScriptGet(1)),
            (null, new Getter<object>(() => new object()).AsScriptInspectable()),
            (null, new Holder(null).AsScriptInspectable()));
        Assert.Equal("Self never gives a plain value", Record.Exception(() => self.ScriptGet("x"))?.Message);
    }

    [Fact]
    public void Members_are_read_as_native_types_or_give_the_default()
    {
        string[] path = ["person", "name"];
        Rows.AreEqual(
            (30, _scope.ScriptInspect<int>("person", "age")),
            ("30", _scope.ScriptInspect<string>("person", "age")),
            ("Ann", _scope.ScriptInspect(path)),
            ("Ann", _scope.ScriptInspectOrDefault("nobody", path)),
            ("nobody", _scope.ScriptInspectOrDefault("nobody", "person", "friends", "name")),
            (null, _scope.ScriptInspect("person", "friends", "name")),
            (null, _scope.ScriptInspect("person", "pet", "name")),
            (null, _scope.ScriptInspect()),
            (0, _scope.ScriptInspect<int>("person", "name")),
            (2.5f, _scope.ScriptGetOrDefault("nothing", 2.5f)),
            (2.5f, ((object?)null).ScriptGetAs("nothing", 2.5f)),
            (7, _scope.ScriptGetOrDefault("faulty", 7)),
            ("1 2 3", _scope.ScriptGetAsArray<int>("sizes")),
            ("1 2 3", _scope.ScriptGetOrDefaultAsArray<long>("sizes")),
            ("Ann", _scope.ScriptGet("person").ScriptGetAsArray<string>("name")),
            ("9", _scope.ScriptGetOrDefaultAsArray("nothing", [9])),
            ("9", _scope.ScriptGet("person").ScriptGetOrDefaultAsArray("friends", [9])));
        Assert.Equal("Conversion Error string -> int[]",
            Record.Exception(() => _scope.ScriptGet("person").ScriptGetAsArray<int>("name"))?.Message);
    }

    [Fact]
    public void Members_are_called_set_and_added_to()
    {
        Rows.AreEqual(
            (4, _scope.ScriptInvoke("half", "8")),
            ("4", _scope.ScriptInvoke<string>("half", 9)),
            (true, _scope.ScriptTryInvoke("half", out long half, 12)), (6L, half),
            (false, _scope.ScriptTryInvoke("half", out half, "many")), (0L, half),
            (false, _scope.ScriptTryInvoke("person", out half)),
            (true, _scope.ScriptAdd("volume", 2)), (5, _scope.ScriptGetOrDefault<int>("volume")),
            (true, _scope.ScriptSet("volume", "8")), (8, _scope.ScriptGetOrDefault<int>("volume")),
            (false, _scope.ScriptSet("sizes", 1)), (false, _scope.ScriptAdd("half", 1)), (false, _scope.ScriptAdd("nothing", 1)));
        (string Message, Action Call)[] rows =
        [
            ("Failed to get invokable 'sizes' from CV.Core.Context", () => _scope.ScriptInvoke("sizes")),
            ("Error invoking CV.Core.Context.fail:\nno\n", () => _scope.ScriptInvoke("fail")),
            ("Conversion Error string -> int", () => _scope.ScriptSet("volume", "loud")),
        ];
        foreach ((string message, Action call) in rows) Assert.Equal(message, Record.Exception(call)?.Message);
    }

    [Fact]
    public void Child_scopes_add_names_in_front_of_a_scope()
    {
        string[] names = ["a", "", "b"];
        var values = new Dictionary<string, object?> { ["a"] = 1, ["half"] = 2 };
        Rows.AreEqual(
            (5, _scope.With("half", 5)["half"]),
            ("Ann", _scope.With("half", 5).ScriptInspect("person", "name")),
            (2, _scope.With(("a", 1), ("a", 2))["a"]),
            (2, _scope.With(values).ScriptGet("half")),
            (7, _scope.With(names, 7).ScriptGet("b")),
            (_scope, _scope.With(new Dictionary<string, object?>())),
            (_scope, _scope.With(Enumerable.Empty<string>(), 7)));
        Rows.Fail(("ArgumentNullException name_", () => _scope.With("", 1)), ("ArgumentException", () => _scope.With("context", 1)));
    }

    private sealed class Dial : IValue
    {
        public int Value { get; set; }

        public object Get() => Value;

        public void Set(object? value) => Value = ScriptConvert.Convert<int>(value);
    }

    private sealed class Self : IGettable
    {
        public object Get() => this;
    }

    private sealed class Faulty : IScriptInspectable
    {
        public bool ScriptTryGet(object? key, out object? result) =>
            key is "faulty" ? throw new InvalidOperationException() : (result = null) is not null;
    }

    private sealed class Holder(IScriptInspectable? view) : IHasInspector
    {
        public IScriptInspectable? GetInspector() => view;
    }

    private sealed class Owner(IScriptInspectable view) : IScriptInspectable, IHasInspector
    {
        public IScriptInspectable GetInspector() => view;

        public bool ScriptTryGet(object? key, out object? result) => view.ScriptTryGet(key, out result);
    }
}
