using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Xunit;

namespace Stage.Tests.Content;

public class DataAssetTests : ContentTest
{
    [Fact]
    public void Every_kind_of_value_is_read()
    {
        Engine.Assets.Values.Add(json => new Version(json.GetString()!));
        Write("all.json", """
            { "data": "EveryKind", "fields": {
                "number": -3, "small": 1.5, "truth": true, "text": "a \"b\"", "none": null, "some": 4,
                "day": "Friday", "days": "Monday, Friday",
                "direction": [1, 2, 3], "turn": [0, 90, 0], "box": [[0, 0, 0], [2, 2, 2]], "area": [1, 2, 3, 4],
                "colour": "#ff000080", "plain": [0, 0.5, 1], "layers": ["UI", "Default"],
                "curve": { "keys": [[1, 5], [0, 0, 1, 1]], "after": "Loop" },
                "list": [1, 2], "array": ["a", "b"], "table": { "7": [0, 1] }, "named": { "Friday": 5 },
                "shape": { "$type": "Circle", "name": "sun", "radius": 2 }, "version": "1.2.3", "secret": "known" } }
            """);
        EveryKind all = Engine.Assets.Load<EveryKind>("all").Wait()!;
        Assert.Equal((-3, 1.5f, true, "a \"b\"", null, 4), (all.Number, all.Small, all.Truth, all.Text, all.None, all.Some));
        Assert.Equal((DayOfWeek.Friday, Days.Monday | Days.Friday), (all.Day, all.Days));
        Assert.Equal((new Vector3(1, 2, 3), Rotation.FromEuler(0, 90, 0)), (all.Direction, all.Turn));
        Assert.Equal((new Bounds(Vector3.Zero, new Vector3(2)), new Rect(1, 2, 3, 4)), (all.Box, all.Area));
        Assert.Equal((new Colour32(255, 0, 0, 128), new Colour(0, 0.5f, 1)), ((Colour32)all.Colour, all.Plain));
        Assert.Equal(LayerMask.Of("UI", "Default"), all.Layers);
        Assert.Equal((2, 0f, 5f), (all.Curve.Count, all.Curve.Evaluate(0), all.Curve[1].Value));
        Assert.Equal([1, 2], all.List);
        Assert.Equal(["a", "b"], all.Array);
        Assert.Equal([0, 1], all.Table[7]);
        Assert.Equal(5, all.Named[DayOfWeek.Friday]);
        Assert.Equal(("sun", 2), (all.Shape!.Name, Assert.IsType<Circle>(all.Shape).Radius));
        Assert.Equal((new Version(1, 2, 3), "known!"), (all.Version, all.Secret));
        Assert.Equal(("all", "known!!"), (all.Name, all.Copy().Secret));
    }

    [Fact]
    public void Data_assets_are_shared_and_may_refer_to_each_other()
    {
        Write("keys/red.json", """{ "data": "DropKey", "fields": { "include": ["keys/blue", "keys/red"] } }""");
        Write("keys/blue.json", """{ "data": "DropKey", "fields": { "include": ["keys/red"] } }""");
        DropKey red = Engine.Assets.Load<DropKey>("keys/red").Wait()!;
        var blue = (DropKey)Engine.Assets.Load<DataAsset>("keys/blue").Wait()!;
        Assert.Equal([blue, red], red.Include);
        Assert.Equal([red], blue.Include);
    }

    [Fact]
    public void Gaps_are_said_and_left_out()
    {
        Write("album.json", """
            { "data": "CircleBook", "fields": { "circles": [null, { "radius": 2 }, null], "named": { "sun": null }, "words": null, "title": null, "cover": null } }
            """);
        CircleBook album = Engine.Assets.Load<CircleBook>("album").Wait()!;
        Engine.Run(frames: 1);
        Assert.Equal((2, 0, 0, null), (Assert.Single(album.Circles).Radius, album.Named.Count, album.Words.Count, album.Title));
        Assert.Equal(
            ["album: circles[0]: there is nothing.", "album: circles[2]: there is nothing.", "album: named.sun: there is nothing.",
                "album: words: there is nothing."], TakeLog());
    }

    [Fact]
    public void A_broken_file_is_named_before_the_one_that_needs_it()
    {
        Engine.Assets.Loaders.Add(async load => new Frame { Book = await load.Need<CircleBook>("cut") }, ".frame");
        Write("cut.json", "{ \"data\": \"CircleBook\",\n \"fields");
        Write("wall.frame", "");
        Write("ui/Card.prefab.json", """{ "object": { "components": { "Shelf": { "book": "cut", "frame": "wall" } } } }""");
        Assert.NotNull(Engine.Assets.Load<SceneObject>("ui/Card.prefab").Wait());
        Engine.Run(frames: 1);
        Assert.Collection(
            TakeLog().Order(StringComparer.Ordinal),
            line => AssertNames(line, "Shelf.book."),
            line => AssertNames(line, "Shelf.frame."));

        static void AssertNames(string line, string field)
        {
            Assert.StartsWith("cut.json, line 2: Expected end of string", line, StringComparison.Ordinal);
            Assert.EndsWith($"end of data. It is needed by ui/Card.prefab: Card: {field}", line, StringComparison.Ordinal);
        }
    }

    private sealed class Frame : EngineObject
    {
        public CircleBook? Book;
    }

    private sealed class Shelf : ScriptBehaviour
    {
        public CircleBook? Book;
        public Frame? Frame;
    }

    private sealed class CircleBook : DataAsset
    {
        public List<Circle> Circles = [];
        public Dictionary<string, Circle> Named = [];
        public List<string> Words = [];
        public string? Title = "Circles";
        public SceneObject Cover = null!;
    }

    [Flags]
    private enum Days
    {
        Monday = 1,
        Friday = 16,
    }

    private sealed class DropKey : DataAsset
    {
        public List<DropKey> Include = [];
    }

    private sealed class EveryKind : DataAsset, IReadFromData
    {
        public int Number;
        public float Small;
        public bool Truth;
        public string? Text;
        public string? None = "something";
        public int? Some;
        public DayOfWeek Day;
        public Days Days;
        public Vector3 Direction;
        public Quaternion Turn;
        public Bounds Box;
        public Rect Area;
        public Colour Colour;
        public Colour Plain;
        public LayerMask Layers;
        public Curve Curve = new();
        public List<int> List = [];
        public string[] Array = [];
        public Dictionary<int, float[]> Table = [];
        public Dictionary<DayOfWeek, int> Named = [];
        public Shape? Shape;
        [Authored] public Version? Version;
        [Authored] private string _secret = "";

        public string Secret => _secret;

        public void WhenRead() => _secret += "!";
    }

    [Authored]
    private abstract class Shape
    {
        public string Name = "";
    }

    private sealed class Circle : Shape
    {
        public int Radius;
    }
}
