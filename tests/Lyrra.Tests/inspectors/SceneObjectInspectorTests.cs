/*
 * Checks what a script sees of a scene object: its own properties, members backed by components on
 * it or below it, lookup by name, its token, and its place on the screen. The tests build small
 * hierarchies, write through script members and compare the engine objects behind them. Much
 * depends on what is attached at that moment, so components are added step by step and members are
 * often fetched again in between. Several tests end by destroying the object and reading an
 * earlier view or member.
 */
using System;
using System.Numerics;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Particles;
using Stage.Physics;
using Stage.Tests;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Script;

public class SceneObjectInspectorTests : EngineTest
{
    [Fact]
    public void What_every_object_has()
    {
        SceneObject hero = new("hero"), room = new("room");
        // The rows run in order on one object. Layer 32 is not taken, and the 7 of the row before
        // stays; likewise position.x is written on top of the full position.
        EngineMember.Check(
            hero,
            new("name", "Ann", () => hero.Name, "Ann", null),
            new("active", false, () => hero.IsActive, false, false),
            new("layer", 7L, () => hero.Layer, 7, 0),
            new("layer", 32L, () => hero.Layer, 7, 0),
            new("parent", room, () => hero.Transform.Parent?.SceneObject, room, null),
            new("position", new FVector3(Vector3.One), () => hero.Transform.Position, Vector3.One, Vector3.Zero),
            new("position.x", 3L, () => hero.Transform.Position.X, 3f, 0f),
            new("rotation.y", 90L, () => MathF.Round(hero.Transform.EulerAngles.Y), 90f, 0f),
            new("scale", new FVector3(new Vector3(2)), () => hero.Transform.LocalScale, new Vector3(2), Vector3.Zero),
            new("game_object", null, () => hero, hero, hero));
    }

    [Fact]
    public void Members_that_something_else_on_the_object_provides()
    {
        SceneObject plain = new("plain"), panel = new("panel", rectangle: true);
        foreach (string key in (string[])["interactable", "tint", "alpha"])
        {
            // On an object without a fitting component these keys are still known: the lookup
            // succeeds and gives null, which differs from an unknown member.
            Assert.True(plain.ScriptTryGet(key, out object? none));
            Assert.Null(none);
        }

        Control control = panel.Add<Button>();
        Image image = panel.Add<Image>();
        image.Colour = new Colour(0.5f, 1, 1);
        object alpha = panel.ScriptGet("alpha")!;
        ((ISettable)alpha).Set(0.5);
        // Writing alpha writes the whole colour in bytes: 0.5 * 255 is 127.5, cut to 127. That is
        // why red changes from 0.5 to 127 / 255 as well, though only alpha was set.
        Assert.Equal(new Colour(127 / 255f, 1, 1, 127 / 255f), image.Colour);
        ((ISettable)alpha).Set(1.01);
        ((ISettable)panel.ScriptGet("tint").ScriptGet("r")!).Set(1L);
        // Alpha written as 1.01 ends as exactly 1 on an image; the crate below shows that a
        // material keeps a value above 1.
        Assert.Equal(Colour.White, image.Colour);
        ((ISettable)panel.ScriptGet("interactable")!).Set(false);

        // From here on "alpha" leads to the group and no longer to the image, which stays white.
        // The members are fetched again after the group is added.
        CanvasGroup group = panel.Add<CanvasGroup>();
        ((ISettable)panel.ScriptGet("alpha")!).Set(0.25);
        ((ISettable)panel.ScriptGet("interactable")!).Set(false);
        Rows.AreEqual(
            (false, control.Interactable), (false, group.Interactable), (0.25f, group.Alpha), (Colour.White, image.Colour));

        // The crate has no renderer or collider itself, so its members must reach those of the lid
        // below it. Tint and alpha land in the shared material that the test holds, and
        // interactable switches the collider.
        SceneObject crate = new("crate"), lid = new("lid");
        lid.Transform.SetParent(crate.Transform);
        var material = new Material(Shader.Find("Unlit"));
        lid.Add<MeshRenderer>().SharedMaterial = material;
        Collider collider = lid.Add<BoxCollider>();
        ((ISettable)crate.ScriptGet("tint")!).Set(CVColor.red);
        ((ISettable)crate.ScriptGet("alpha")!).Set(1.5);
        ((ISettable)crate.ScriptGet("interactable")!).Set(false);
        Rows.AreEqual((new Colour(1, 0, 0, 1.5f), material.Colour), (false, collider.Enabled));
    }

    [Fact]
    public void Showing_an_object_shows_all_of_it_but_nothing_inactive_is_seen()
    {
        SceneObject top = new("top"), closed = new("closed"), inside = new("inside");
        closed.Transform.SetParent(top.Transform);
        inside.Transform.SetParent(closed.Transform);
        Renderer outer = top.Add<MeshRenderer>(), inner = inside.Add<MeshRenderer>();
        closed.SetActive(false);
        outer.Enabled = false;
        // One member is read across the changes below, so each answer has to be worked out anew
        // from the renderers.
        object visible = top.ScriptGet("visible")!;
        // The outer renderer is disabled, and the inner one is enabled but below an inactive
        // object, so nothing is seen. Activating that object is enough to turn the answer to true.
        Assert.Equal(false, visible.UnwrapGettable());
        closed.SetActive(true);
        Assert.Equal(true, visible.UnwrapGettable());
        closed.SetActive(false);
        inner.Enabled = false;
        ((ISettable)visible).Set(true);
        // Writing true enables both renderers, even the one below the inactive object, but does
        // not activate that object.
        Assert.Equal((true, true, false), (outer.Enabled, inner.Enabled, closed.IsActive));
    }

    [Fact]
    public void Objects_below_and_components_are_found_by_name()
    {
        SceneObject top = new("top"), a = new("a"), deep = new("hand"), near = new("hand");
        a.Transform.SetParent(top.Transform);
        deep.Transform.SetParent(a.Transform);
        BoxCollider box = top.Add<BoxCollider>();
        // Found two levels down, as no direct child has that name yet.
        Assert.Same(deep, top.ScriptGet("hand"));
        // The second "hand" is a direct child and now wins over the deeper one, although it was
        // attached later and is inactive.
        near.Transform.SetParent(top.Transform);
        near.SetActive(false);
        IScriptInspectable view = top.AsScriptInspectable()!;
        // Names are matched with their case, so "Hand" is not found. Index 1 is the second child,
        // after "a". A missing component is not found in "components", while get_component answers
        // null.
        Rows.AreEqual(
            (near, view.ScriptGet("hand")), (false, view.ScriptTryGet("Hand", out _)), (false, view.ScriptTryGet(null, out _)),
            (near, view.ScriptGet("children").ScriptGet(1)), ("hand (SceneObject)", view.ScriptGet("children").ScriptGet("hand")),
            (box, view.ScriptGet("components").ScriptGet("BoxCollider")), (box, view.ScriptInvoke("get_component", "BoxCollider")),
            (false, view.ScriptGet("components").ScriptTryGet("Camera", out _)), (null, view.ScriptInvoke("get_component", "Camera")));

        // The earlier view must still answer without throwing: most members give null, but
        // screen_pos and projected_world_pos give a zero vector.
        top.DestroyNow();
        Rows.AreEqual(
            (false, view.ScriptTryGet("hand", out _)), (null, view.ScriptGet("children")), (null, view.ScriptGet("active")),
            (null, view.ScriptGet("position")), (Vector3.Zero, view.ScriptGet("screen_pos")), (null, view.ScriptInvoke("get_component", "BoxCollider")),
            (default(FVector3), view.ScriptInvoke("projected_world_pos", 5)), (null, top.AsScriptInspectable()));
    }

    [Fact]
    public void The_token_of_an_object_fires_as_it_is_destroyed()
    {
        SceneObject hidden = new("hidden");
        // The object is never active in this test, so its token must fire on destruction
        // regardless of that.
        hidden.SetActive(false);
        object token = hidden.ScriptGet("token")!;
        int fired = 0;
        ((CallbackToken)token.UnwrapGettable()!).OnInvoke(() => fired++);
        // Scripts and the event dispatcher have to share one token; a callback on either then
        // hears the same destruction.
        Assert.Same(token.UnwrapGettable(), hidden.GetEventDispatcher().Token);
        hidden.DestroyNow();
        // Fired once, and the member obtained before no longer gives a token.
        Assert.Equal((1, null), (fired, token.UnwrapGettable()));
    }

    [Fact]
    public void Cameras_see_objects_on_the_screen_and_places_behind_them()
    {
        SceneObject hero = new("hero"), button = new("button", rectangle: true);
        hero.Transform.Position = new Vector3(0, 0, 10);
        // Without a main camera there is nothing to project with, and the answer is zero instead
        // of an error.
        Assert.Equal(Vector3.Zero, hero.ScriptGet("screen_pos"));

        Camera main = new SceneObject("main") { Tag = "MainCamera" }.Add<Camera>();
        Assert.Equal(new Vector3(640, 360, 10), hero.ScriptGet("screen_pos"));
        // A rectangle does not fall back to the main camera: until a UIManager provides a UI
        // camera it has no place on the screen.
        Assert.Equal(Vector3.Zero, button.ScriptGet("screen_pos"));

        UIManager root = new SceneObject("root").Add<UIManager>();
        root.UICamera = new SceneObject("eye").Add<Camera>();
        // Five units in front of the button, which puts the button in the middle of the UI
        // camera's picture at distance 5.
        root.UICamera.Transform.Position = new Vector3(100, 0, -5);
        button.Transform.Position = new Vector3(100, 0, 0);
        main.Transform.Position = new Vector3(0, 0, -2);
        // The 8 is a place on the world's z axis, not a distance: the main camera at z -2 and the
        // UI camera at z -5 both give z 8. The button's screen point is the middle, so the result
        // lies straight ahead of the camera used.
        Rows.AreEqual(
            (new Vector3(640, 360, 5), button.ScriptGet("screen_pos")),
            (new FVector3(new Vector3(0, 0, 8)), button.ScriptInvoke("projected_world_pos", 8)),
            (new FVector3(new Vector3(100, 0, 8)), button.ScriptInvoke("projected_world_pos", 8, root.UICamera)));
    }

    [Fact]
    public void Components_answer_for_their_object()
    {
        CanvasGroupAlphaController fader = new SceneObject("fader").Add<CanvasGroupAlphaController>();
        IScriptInspectable view = fader.AsScriptInspectable()!;
        EngineMember.Check(
            fader,
            new("name", "curtain", () => fader.Name, "curtain", "curtain"),
            new("enabled", false, () => fader.Enabled, false, false));
        // Check has destroyed the component, so the view taken before gives null for its members.
        // The name is not a member of this view at all.
        Rows.AreEqual((null, view.ScriptGet("game_object")), (false, view.ScriptTryGet("name", out _)), (null, view.ScriptGet("enabled")));
    }

    [Fact]
    public void Fading_a_group_takes_its_particles_along()
    {
        SceneObject panel = new("panel", rectangle: true), sparks = new("sparks");
        sparks.Transform.SetParent(panel.Transform);
        CanvasGroup group = panel.Add<CanvasGroup>();
        // This 0.8 and the particles' 0.5 count as full strength; the fade multiplies them and
        // does not replace them.
        group.Alpha = 0.8f;
        ParticleSystem system = sparks.Add<ParticleSystem>();
        system.StartColour = new Colour(1, 1, 1, 0.5f);
        ParticleRenderer renderer = sparks.Get<ParticleRenderer>()!;
        renderer.SharedMaterial = new Material(Shader.Find("Particle"));
        panel.Add<CanvasGroupAlphaController>();
        ((ISettable)panel.ScriptGet("alpha")!).Set(0.5);
        // Half of 0.8 is 0.4 for the group, and half of 0.5 is 0.25 for the particles. The tint
        // goes to the renderer's own material, leaving the shared one at 1. Reading alpha returns
        // the written 0.5, not the group's 0.4.
        Rows.AreEqual(
            (0.4f, group.Alpha), (0.25f, renderer.Material!.GetColour("_TintColor").A),
            (1f, renderer.SharedMaterial.GetColour("_TintColor").A), (0.5f, panel.ScriptGet("alpha").UnwrapGettable()));
    }
}
