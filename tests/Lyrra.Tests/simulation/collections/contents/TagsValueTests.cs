using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class TagsValueTests
{
    private readonly Context _scope = Context.Create(ScriptFunctions.Context).Set("value_scope", "SIM").Set("mood", "Sad").Set("early", new TagsValue("new", "one"));
    private ValueCollection _values = new();

    public TagsValueTests() => Start();

    private void Start() => _values.Initialize(
        new Dictionary<string, IProtoValue>
        {
            ["tags"] = new ProtoTagsValue { Name = "tags", Value = List("Red, big", "old") },
            ["none"] = new ProtoTagsValue { Name = "none", LazyDefault = false },
            ["copied"] = new ProtoTagsValue { Name = "copied", Value = Name("early") },
            ["mixed"] = new ProtoTagsValue { Name = "mixed", Value = List(Name("early"), List("big", Name("mood"))) },
            ["moods"] = new ProtoTagsValue { Name = "moods", Exp = Name("mood") },
        },
        _scope);

    private string Tags(string name = "tags") => string.Join(' ', (TagCollection)_values[name].Get()!);

    private void Modify(params (string, object)[] members) =>
        Effects.Make<ModifyEffect>([("Value", Name("tags")), .. members]).Execute(Context.Create(_values, _scope));

    [Fact]
    public void Effects_add_and_remove_tags()
    {
        var token = new CallbackToken();
        _scope.Set("removal_token", token);
        Modify(("Add", "Blue,old"), ("Sub", List("red", "old")));
        Assert.Equal("big blue old", Tags());
        token.Invoke();
        Assert.Equal("big", Tags());
        Assert.Contains("set is not supported on type: TagsValue", Assert.ThrowsAny<System.Exception>(() => Modify(("Set", "x"))).InnerException!.Message);

        var value = (TagsValue)_values["tags"];
        var ear = new Ear(value);
        ((ISettable)value).Set(value.Tags);
        Assert.Equal(("big", 1), (Tags(), ear.Count));

        Assert.Equal("sad", Tags("moods"));
        _scope.Set("mood", "glad");
        Assert.Equal("glad", Tags("moods"));
    }

    [Fact]
    public void Tags_are_taken_from_other_tags()
    {
        Assert.Equal("new one", Tags("copied"));
        Modify(("Add", Name("copied")), ("Sub", Name("early")));
        Assert.Equal("red big old", Tags());
        Modify(("Add", Name("copied")));
        Assert.Equal("red big old new one", Tags());
        Assert.Equal("new one big sad", Tags("mixed"));
        _scope.Set("held", new VarValue(new object?[] { new VarValue("old"), _values["copied"] }));
        Modify(("Sub", Name("held")));
        Assert.Equal("red big", Tags());
    }

    [Theory]
    [InlineData("red big old", "tags")]
    [InlineData("blue", "tags")]
    [InlineData("", "tags")]
    public void Tags_come_back_also_when_all_are_gone(string tags, string saved)
    {
        ((ISettable)_values["tags"]).Set(tags.Split(' '));
        Assert.Equal([saved], _values.GetSerializedValues().Keys);
        _values = CVDeserializer.Deserialize<ValueCollection>(CVSerializer.Serialize(_values, SerializableTypes.Instance), SerializableTypes.Instance)!;
        Start();
        Assert.Equal((tags, ""), (Tags(), Tags("none")));

        var ear = new Ear((IBindable)_values["tags"]);
        _values.LoadSerializedValues(new() { ["tags"] = new TagCollection("new") });
        Modify(("Add", "one"));
        Assert.Equal(("new one", 2), (Tags(), ear.Count));
    }
}
