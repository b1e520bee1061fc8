using System;
using System.Collections.Generic;
using System.Linq;
using System.Text.Json;
using CV.Core;
using Xunit;

namespace Lyrra.Tests.Foundation;

public class JsonTests
{
    [Fact]
    public void Values_keep_their_kinds_and_their_order()
    {
        var map = (Dictionary<string, object?>)Json.Read("""
            { "z": 9223372036854775807, "a": 9223372036854775808, "m": [1.0, -2, 1e2, true, null, { }], // why
              "z2": "\u00fcü\n", "cut": "\ud83d \"x\" \\ \/", }
            """)!;
        Assert.Equal(["z", "a", "m", "z2", "cut"], map.Keys);
        Assert.Equal([long.MaxValue, 9223372036854775808ul, "üü\n", "\ud83d \"x\" \\ /"], new[] { map["z"], map["a"], map["z2"], map["cut"] });
        Assert.Equal([1.0, -2L, 100.0, true, null, new Dictionary<string, object?>()], (List<object?>)map["m"]!);
        Assert.Equal(Json.Write(map), Json.Write(Json.Read(Json.Write(map, indent: true))));
    }

    [Fact]
    public void Unreadable_text_is_an_error_with_its_place()
    {
        foreach (string text in new[] { "", "{", "{} {}", "[1 2]", "{'a': 1}", "\"open", new string('[', 100_000) })
            Assert.Contains("LineNumber: 0", Assert.ThrowsAny<JsonException>(() => Json.Read(text)).Message);
    }

    [Fact]
    public void What_is_no_value_of_json_is_converted_or_written_as_its_text()
    {
        object?[] values = [double.NaN, float.PositiveInfinity, 0.1f, 1e300, TimeSpan.FromSeconds(1), new Dictionary<int, bool> { [7] = false }, new[] { 1, 2 }];
        Assert.Equal("""[null,null,0.1,1E+300,"00:00:01",{"7":false},[1,2]]""", Json.Write(values));
        Assert.Equal("""[{"a":10000000}]""", Json.Write(
            new[] { new Dictionary<string, object?> { ["a"] = TimeSpan.FromSeconds(1) } }, value => value is TimeSpan time ? time.Ticks : value));
    }

    [Fact]
    public void Indented_text_has_a_line_for_each_value()
    {
        var map = new Dictionary<string, object?> { ["a"] = new object[] { 1, "[", 2 }, ["b"] = new List<int>(), ["c"] = new Dictionary<string, object?>() };
        Assert.Equal("{\n  \"a\": [\n    1,\n    \"[\",\n    2\n  ],\n  \"b\": [],\n  \"c\": {}\n}", Json.Write(map, indent: true));
    }

    [Fact]
    public void A_container_may_appear_twice_but_not_inside_itself()
    {
        var shared = new List<object?>();
        Assert.Equal("[[],[]]", Json.Write(new[] { shared, shared }));
        shared.Add(new Dictionary<string, object?> { ["again"] = shared });
        Assert.Throws<InvalidOperationException>(() => Json.Write(shared));
    }
}
