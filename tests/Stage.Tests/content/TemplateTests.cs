using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Stage.Assets;
using Xunit;

namespace Stage.Tests.Content;

public class TemplateTests : ContentTest
{
    private const string Button = """
        // A button that dialogs use.
        { "object": {
            "name": "Button", "rect": { "size": [80, 20] },
            "components": { "Sign": { "text": "OK" } },
            "children": [ { "id": "icon", "name": "Icon", "components": { "Sign": { "text": "!", "owner": "#" } } } ],
        } }
        """;

    [Fact]
    public void A_template_holds_others_and_its_copies_point_into_themselves()
    {
        Write("ui/Button.prefab.json", "\ufeff" + Button);
        Write("ui/Confirm.prefab.json", """
            { "object": {
                "layer": "UI", "tag": "dialog", "rect": { "anchorMin": [0, 0], "anchorMax": [1, 0.5] },
                "components": { "Panel": { "title": "#title", "ok": "#ok:Sign", "icon": "#ok/icon" } },
                "children": [
                    { "id": "title", "active": false, "components": { "Sign": { "text": "Sure?" }, "Sign 2": { "text": "Really?" } } },
                    { "id": "ok", "use": "ui/Button.prefab", "name": "Ok", "components": { "Sign": { "owner": "#" } },
                      "with": { "icon": { "active": false, "components": { "Sign": { "text": "?" } } } } },
                    { "name": "Far", "transform": { "position": [1, 2, 3], "rotation": [0, 90, 0], "scale": [2, 2, 2] } } ] } }
            """);
        SceneObject template = Engine.Assets.Load<SceneObject>("ui/Confirm.prefab").Wait()!;
        Assert.Equal(("Confirm", 5, "dialog"), (template.Name, template.Layer, template.Tag));

        Panel panel = template.Copy().Get<Panel>()!;
        var rectangle = (RectTransform)panel.Transform;
        Assert.Equal((new Vector2(1, 0.5f), Vector2.Zero), (rectangle.AnchorMax, rectangle.SizeDelta));
        SceneObject title = panel.Transform.Children[0].SceneObject, ok = panel.Transform.Children[1].SceneObject;
        Assert.Equal((title, false, 2, 5), (panel.Title, title.IsActive, title.Components.Count - 1, title.Layer));
        Assert.Equal("Really?", ((Sign)title.Components[2]).Text);
        Assert.Equal(("Ok", new Vector2(80, 20)), (ok.Name, ((RectTransform)ok.Transform).SizeDelta));
        Assert.Same(ok.Get<Sign>(), panel.Ok);
        Assert.Equal(("OK", panel.SceneObject), (panel.Ok!.Text, panel.Ok.Owner));
        Sign icon = panel.Icon!.Get<Sign>()!;
        Assert.Equal(("Icon", "?", ok, false), (icon.Name, icon.Text, icon.Owner, panel.Icon.IsActive));
        Transform far = panel.Transform.Find("Far")!;
        Assert.False(far is RectTransform);
        Assert.Equal((new Vector3(1, 2, 3), 90, 2), (far.LocalPosition, (int)far.LocalEulerAngles.Y, far.LocalScale.X));
    }

    [Fact]
    public void A_template_goes_to_a_layer_as_a_whole()
    {
        Write("hero.json", """
            { "object": { "children": [ { "id": "body", "children": [ { "id": "hat" } ] }, { "id": "name", "layer": "UI", "children": [ { "id": "letter" }, { "id": "seal", "layer": "Default" } ] } ] } }
            """);
        Write("troop.json", """{ "object": { "children": [ { "id": "first", "use": "hero" } ] } }""");
        Layers.SetName(8, "Heroes");
        Write("stage.json", """{ "object": { "children": [ { "use": "troop", "layer": "Heroes", "with": { "first/hat": { "layer": "Default" } }, "children": [ { "name": "flag" } ] } ] } }""");
        var parts = new List<Transform>();
        Engine.Assets.Load<SceneObject>("stage").Wait()!.Transform.Children[0].SceneObject.GetAllBelow(parts, includeInactive: true);
        Assert.Equal(
            ["troop 8", "hero 8", "body 8", "hat 0", "name 5", "letter 5", "seal 8", "flag 8"],
            parts.Select(part => $"{part.Name} {part.SceneObject.Layer}"));
    }

    [Fact]
    public void Authored_listeners_come_first_and_stay()
    {
        Write("switch.json", """
            { "object": { "components": {
                "Sign": { "text": "." },
                "Switch": {
                    "thrown": [
                        { "target": "#:Sign", "method": "Say", "argument": "first", "enabled": false },
                        { "target": "#:Sign", "method": "Say", "argument": "second" },
                        { "target": "#", "method": "SetActive", "argument": false } ],
                    "named": [ { "target": "#:Sign", "method": "Say" } ] } } } }
            """);
        Switch thrown = Engine.Assets.Load<SceneObject>("switch").Wait()!.Copy().Get<Switch>()!;
        Sign sign = thrown.SceneObject.Get<Sign>()!;
        string? seen = null;
        thrown.Thrown.Add(() => seen = sign.Text);
        thrown.Thrown.Raise();
        Assert.Equal((".second", ".second", false), (sign.Text, seen, sign.SceneObject.IsActive));
        thrown.Thrown.RemoveAll();
        thrown.Thrown.Raise();
        thrown.Named.Raise("!");
        Assert.Equal((".second", ".secondsecond!", 3), (seen, sign.Text, thrown.Thrown.Authored.Count));
    }

    /// <summary>Everything else in the files loads.</summary>
    [Fact]
    public void Mistakes_are_named_with_file_object_and_field()
    {
        Write("ui/Bad.json", """
            { "object": { "name": "Bad", "colour": "red", "layer": "Sky",
                "components": { "Sign": { "text": "fine", "size": 3, "owner": "#gone" }, "Sing": {}, "Switch": {
                    "sign": "nowhere", "count": "many",
                    "thrown": [ { "target": "#", "method": "Explode" }, { "target": "#:Sign", "method": "Say", "argument": 3 } ] } },
                "children": [ { "name": "Inner", "use": "ui/None" },
                              { "name": "Last", "rect": { "position": [1, 2, 3], "rotation": "up" } } ] } }
            """);
        SceneObject bad = Engine.Assets.Load<SceneObject>("ui/Bad").Wait()!;
        Assert.Equal(("fine", 2), (bad.Get<Sign>()!.Text, bad.Transform.Children.Count));
        Engine.Run(frames: 1);
        Assert.Equal(
            [
                "ui/Bad: Bad/Inner: There is no asset 'ui/None'.",
                "ui/Bad: Bad/Last: rect.position: [1, 2, 3] can't be read as Vector2: it takes 2 numbers.",
                "ui/Bad: Bad/Last: rect.rotation: \"up\" can't be read as Quaternion.",
                "ui/Bad: Bad: Sign.owner: there is no object '#gone' in this file.",
                "ui/Bad: Bad: Sign.size: there is no such field.",
                "ui/Bad: Bad: Sing: there is no such component.",
                "ui/Bad: Bad: Switch.count: \"many\" can't be read as Int32.",
                "ui/Bad: Bad: Switch.sign: There is no asset 'nowhere'.",
                "ui/Bad: Bad: Switch.thrown[0]: { \"target\": \"#\", \"method\": \"Explode\" } can't be read as AuthoredListener: "
                    + "SceneObject has no method 'Explode' with one argument or none.",
                "ui/Bad: Bad: Switch.thrown[1].argument: 3 can't be read as String.",
                "ui/Bad: Bad: colour: there is no such field.",
                "ui/Bad: Bad: layer: there is no layer 'Sky'.",
            ],
            TakeLog().Order(StringComparer.Ordinal));
    }

    [Theory]
    [InlineData(270, null)]
    [InlineData(300, "300 levels above")]
    [InlineData(100_000, "depth")]
    public void Nested_children_load_or_are_refused(int count, string? refusal)
    {
        Write("deep.json", Nest(count, """{ "name": "last" }"""));
        AssetHandle<SceneObject> handle = Engine.Assets.Load<SceneObject>("deep");
        SceneObject? deep = handle.Wait();
        Engine.Run(frames: 1);
        List<string> log = TakeLog();
        if (refusal is null) Assert.True(deep!.Copy().IsAlive);
        else Assert.Contains(refusal, deep is null ? handle.Error!.Message : Assert.Single(log), StringComparison.Ordinal);
    }

    [Fact]
    public void Templates_in_templates_end_somewhere()
    {
        Write("lower.json", Nest(180, "{}"));
        Write("upper.json", Nest(180, """{ "use": "lower" }"""));
        Write("self.json", """{ "object": { "children": [ { "use": "self" } ] } }""");
        Write("chicken.json", """{ "object": { "use": "egg" } }""");
        Write("egg.json", """{ "object": { "children": [ { "use": "chicken" } ] } }""");
        foreach (string key in (string[])["upper", "self", "chicken"]) Assert.NotNull(Engine.Assets.Load<SceneObject>(key).Wait());
        Engine.Run(frames: 1);
        Assert.Equal(3, TakeLog().Count);
    }

    private static string Nest(int levels, string last)
    {
        string begin = string.Concat(Enumerable.Repeat("""{ "children": [""", levels));
        string end = string.Concat(Enumerable.Repeat("] }", levels));
        return $$"""{ "object": {{begin}}{{last}}{{end}} }""";
    }

    private sealed class Panel : ScriptBehaviour
    {
        public SceneObject? Title;
        public Sign? Ok;
        public SceneObject? Icon;
    }

    private sealed class Sign : ScriptBehaviour
    {
        public string Text = "";
        public SceneObject? Owner;

        private void Say(string text) => Text += text;
    }

    private sealed class Switch : ScriptBehaviour
    {
        public Sign? Sign;
        public int Count;
        public SceneEvent Thrown = new();
        public SceneEvent<string> Named = new();
    }
}
