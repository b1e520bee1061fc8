using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Tests.Script;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class DictionaryValueTests
{
    private static Dictionary<object, object?> Map(params (object Key, object? Value)[] entries) =>
        entries.ToDictionary(entry => entry.Key, entry => entry.Value);

    private static string Text(DictionaryValue map) =>
        string.Join(' ', map.Get().DictionaryEntries().Select(entry => $"{entry.Key}:{entry.Value ?? "null"}").Order());

    [Fact]
    public void Each_change_is_told()
    {
        (Action<DictionaryValue> Change, string Result, string Told)[] rows =
        [
            (map => map.Set("a", 5), "a:5 c:3", "[a] changed"),
            (map => map.Set("a", (FixedPointNumber)1), "a:1 c:3", ""),
            (map => map.Set("b", null), "a:1 b:null c:3", "[b] changed"),
            (map => map.Remove("a"), "c:3", "[a] changed"),
            (map => map.Remove("b"), "a:1 c:3", ""),
            (map => map.Set(Map(("a", 1), ("b", 2))), "a:1 b:2", "[c] [b] changed changed"),
            (map => map.Set(Map(("c", 3L), ("a", 1L))), "a:1 c:3", ""),
            (map => map.Set(null), "", "[a] [b] [c] changed"),
            (map => map.ScriptSet("a", 2), "a:2 c:3", "[a] changed"),
            (map => ((ISettable)map).Set(map.Get().AsScriptDictionary()!.MergeTo(Map(("b", 2)))), "a:1 b:2 c:3", "[b] changed changed"),
            (map => ((ISettable)map).Set(new DictionaryValue(Map(("a", 1)), null)), "a:1", "[c] changed changed"),
        ];
        for (int row = 0; row < rows.Length; row++)
        {
            var map = new DictionaryValue(Map(("a", 1), ("c", 3)), "SIM");
            Notes notes = new Notes().Take(map.OnChange, "changed");
            foreach (string key in (string[])["a", "b", "c"]) notes.Take(((IBindable)map[key]).OnChange, $"[{key}]");
            rows[row].Change(map);
            Assert.Equal((row, rows[row].Result, rows[row].Told), (row, Text(map), notes.Read()));
        }
    }

    [Fact]
    public void What_is_set_when_a_map_tells_of_its_new_content_stays()
    {
        (object?, string)[] rows = [(null, "b:2"), (Map(("b", 5), ("c", 5)), "b:2 c:5"), (Map(("a", 3), ("b", 5)), "a:3 b:2")];
        foreach ((object? content, string result) in rows)
        {
            var map = new DictionaryValue(Map(("a", 1), ("b", 1)), "SIM");
            ((IBindable)map["a"]).OnChange!.Add(map, static it => it.Set("b", 2));
            ((ISettable)map).Set(content);
            Assert.Equal(result, Text(map));
            map.Set("a", 1);
            map.SetPayload(null);
            Assert.Equal("b:2", Text(map));
        }

        // An entry follows what it holds then.
        var filled = new DictionaryValue(Map(("a", 1), ("b", 1)), "SIM");
        var inner = new VarValue(1);
        int heard = 0;
        Action hear = () => heard++;
        ((IBindable)filled["a"]).OnChange!.Add(filled, it => it.Set("b", inner));
        ((IBindable)filled["b"]).OnChange!.Add(hear);
        filled.Set(null);
        heard = 0;
        inner.Set(2);
        Assert.Equal(1, heard);
        GC.KeepAlive(hear);
    }

    [Fact]
    public void A_number_is_watched_in_every_width_before_it_is_a_key()
    {
        var map = new DictionaryValue("SIM");
        int heard = 0;
        Action hear = () => heard++;
        ((IBindable)map[3L]).OnChange!.Add(hear);
        map.Set(Map((3, 5)));
        map.Remove(3);
        map.Set(3, 6);
        Assert.Equal((3, 6), (heard, map.Get(3L)));
        GC.KeepAlive(hear);
    }

    [Fact]
    public void Scripts_find_every_key_but_the_names_of_the_map_s_own_members()
    {
        var hero = new VarValue<long>(1, null);
        var map = new DictionaryValue(Map(("hero", hero), (3, "three"), ("count", "hidden"), ("import", "seen")), "SIM");
        Scripts.Give(
            Context.Create(ScriptFunctions.Context).Set("map", map).Set("key", new VarValue("hero")),
            (Name("map")["count"], "4"),
            (Name("map")["import"], "\"seen\""),
            (Name("map")[3], "\"three\""),
            (Name("map")[Name("key")], "1"),
            (Name("map")["none"], "<null>"));

        IValue entry = map["hero"];
        Notes notes = new Notes().Take(((IBindable)entry).OnChange, "hero");
        hero.Set(2);
        Assert.Equal("hero", notes.Read());
        Assert.Same(entry, map.ScriptGet("hero"));
        ((IDelayedRemovable)entry).Remove(null, null, null);
        notes.Read();
        hero.Set(3);
        Assert.Equal(("", "<null>", "SIM"), (notes.Read(), entry.ToString(), ((IScoped)entry).Scope));
        Rows.Fail(
            ("InvalidOperationException", () => ((IDelayedRemovable)entry).Remove(null, DateTime.UnixEpoch, null)),
            ("NotSupportedException", () => ((IScoped)entry).Scope = "UX"));
    }

    [Fact]
    public void Only_a_dictionary_with_an_owner_is_shared()
    {
        Dictionary<object, object?> owned = Map(("a", 1)), literal = Map(("a", 1));
        Context context = Context.Create(ScriptFunctions.Context).Set("owned", owned);
        (Expression? Value, IDictionary? Shared)[] rows =
            [(Name("owned"), owned), (Value(literal), null), (Call("dict"), null), (Dict(("a", 1)), null), (null, null)];
        foreach ((Expression? value, IDictionary? shared) in rows)
        {
            DictionaryValue[] maps = [Create(value), Create(value)];
            maps[0].Set("b", 2);
            Assert.Equal(shared is not null, maps[1].Get().Contains("b"));
        }
        Assert.Equal((2, 1, 0), (owned.Count, literal.Count, ScriptFunctions.Dict().Count));
        Rows.Fail(("InvalidOperationException", () => Create(Value("text"))), ("InvalidOperationException", () => Create(Name("missing"))));

        DictionaryValue Create(Expression? value) =>
            (DictionaryValue)new ProtoDictionaryValue { Value = value }.CreateValueInstance(context, "SIM", new CallbackToken());
    }
}
