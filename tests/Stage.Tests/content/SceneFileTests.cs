using System;
using System.Linq;
using Xunit;

namespace Stage.Tests.Content;

public class SceneFileTests : ContentTest
{
    [Fact]
    public void A_scene_wakes_from_its_file_with_its_settings()
    {
        Engine.Assets.SceneSettings.Add<Fog>("fog");
        Write("shared/Story.json", """{ "data": "Story", "fields": { "title": "The Tower" } }""");
        Write("shared/Lamp.prefab.json", """{ "object": { "components": { "Teller": { "story": "shared/Story" } } } }""");
        Write("scenes/Street.json", """
            { "settings": { "fog": { "colour": "#808080", "lamp": "#lamp", }, },
              "objects": [ { "id": "lamp", "use": "shared/Lamp.prefab" },
                           { "name": "House", "active": false, "children": [
                               { "name": "Door", "components": { "Teller": { "story": "shared/Story" } } } ] } ] }
            """);
        Fog? fog = null;
        Engine.Scenes.SettingsRead += settings => fog = (Fog)settings.Values["fog"]!;
        Operation<Scene> first = Engine.Scenes.Load("Street"), second = Engine.Scenes.Load("scenes/Street", additive: true);
        Engine.Run(frames: 2);

        SceneObject[] tops = [.. first.Result!.Tops.Select(top => top.SceneObject)];
        Assert.Equal("scenes/Street", first.Result.Address);
        Assert.Equal(["Lamp", "House"], tops.Select(top => top.Name));
        Teller teller = tops[0].Get<Teller>()!, sleeper = tops[1].GetBelow<Teller>(includeInactive: true)!;
        Assert.Equal(("The Tower", null), (teller.Told, sleeper.Told));
        tops[1].SetActive(true);
        Assert.Equal("The Tower", sleeper.Told);
        SceneObject other = second.Result!.Tops[0].SceneObject;
        Assert.Equal((other, 128), (fog!.Lamp, ((Colour32)fog.Colour).R));
        Assert.Same(teller.Story, other.Get<Teller>()!.Story);
    }

    [Theory]
    [InlineData("""{ "objects": [ { "name": "a" """, "JSON")]
    [InlineData("{", "Broken.json, line 1: ")]
    [InlineData("""{ "objects": [], "objects": [] }""", "objects")]
    [InlineData("""{ "objects": 5 }""", "says nothing")]
    public void A_broken_scene_file_fails_and_says_why(string text, string reason)
    {
        Write("Broken.json", text);
        Operation<Scene> load = Engine.Scenes.Load("Broken");
        Engine.Run(frames: 2);
        Assert.Contains(reason, load.Error!.Message, StringComparison.Ordinal);
        TakeLog();
    }

    private sealed class Story : DataAsset
    {
        public string Title = "";
    }

    [Authored]
    private sealed class Fog
    {
        public Colour Colour;
        public SceneObject? Lamp;
    }

    private sealed class Teller : ScriptBehaviour
    {
        public Story? Story;

        public string? Told { get; private set; }

        protected override void WhenWoken() => Told = Story!.Title;
    }
}
