/*
 * Checks how a shown object gets its body from a ProtoModel: prefab, attachments, bone names, mesh
 * choices, scene sets, pooled bodies and lights. Each test writes small JSON assets, calls the
 * inherited Show and then runs engine frames, because loading and starting finish over several
 * frames. The asserts look at the scene tree, at the loaded scenes and at the log. Much is proved
 * by what remains after Destroy, so the order of Show, Run and Destroy matters in each test.
 */
using System.Linq;
using System.Numerics;
using Corvane.Kelvar;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Script;
using Stage;
using Stage.Animation;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation.Models;

public sealed class ModelBuildingTests : ModelTest
{
    [Fact]
    public void A_model_is_built_from_all_that_its_definition_names()
    {
        // Both "hat" and "cap" start inactive, so an active one can only come from the choice of
        // the mesh set.
        Write("Person.json", """
            { "object": { "children": [
                { "name": "hand", "transform": { "position": [0, 2, 0] } },
                { "name": "skin", "components": { "SkinnedMeshRenderer": {} } },
                { "name": "hat", "active": false }, { "name": "cap", "active": false } ] } }
            """);
        Write("Sword.json", """{ "object": { "children": [{ "name": "blade" }] } }""");
        Write("wave.json", """{ "data": "AnimationClip", "fields": { "curves": { "hand:localPosition.x": { "keys": [[0, 0], [1, 1]] } } } }""");
        Write("Moves.json", """{ "object": { "components": { "ClipPlayer": { "clips": ["wave"], "defaultClip": "wave", "playAutomatically": false } } } }""");
        Write("moods.json", """{ "data": "AnimatorController", "fields": {} }""");
        // Sound and faulty entries are mixed on purpose. "Nothing" and "Gone" have no asset, "c"
        // repeats the name "sword", "nowhere" is no bone, and the second mesh set has no choices.
        // The rest must still be built.
        var model = new ProtoModel
        {
            Prefab = "Person",
            AnimationPrefabs = ["Moves", "Nothing"],
            Animations = new() { ["greet"] = new() { Name = "wave" } },
            AnimatorControllers = new() { ["default"] = "moods" },
            Attachments = new()
            {
                ["a"] = new() { Name = "sword", Prefab = "Sword", Bone = "hand", Position = new FVector3(1, 0, 0), Scale = new FVector3(2, 2, 2) },
                ["b"] = new() { Name = "place", Bone = "nowhere", Visible = Name("params")["unknown"] == 1 },
                ["c"] = new() { Name = "sword" },
                ["d"] = new() { Name = "gone", Prefab = "Gone" },
            },
            Bones = new() { ["grip"] = "hand" },
            OptionalMeshSets = [new() { AlwaysOn = true, Choices = ["hat", "cap"] }, new()],
        };
        ScriptableUXObject shown = Show(model);
        // Show returns before the body is loaded, so the bone reads null here and is found only
        // after the frames below.
        Assert.Null(shown.ScriptGet("bones").ScriptGet("grip"));
        Engine.Run(frames: 5);
        string log = string.Join('\n', TakeLog());
        foreach (string text in (string[])["\"Nothing\"", "\"Gone\"", "Tried to add extra attachment sword to Person", "NO CHOICES TO PICK"])
            Assert.Contains(text, log);
        Transform body = shown.GameObject!.Transform, sword = shown.Attachments["sword"].Transform;
        // The hand is at (0, 2, 0) and the offset is (1, 0, 0), which puts the sword at (1, 2, 0).
        Assert.Equal(("hand", new Vector3(1, 2, 0), new Vector3(2)), (sword.Parent!.Name, sword.Position, sword.LocalScale));
        // Attachments are keyed by their Name and not by "a" or "b". The second "sword" is
        // dropped, and "gone" is missing because its prefab can't be loaded.
        Assert.Equal(["place", "sword"], shown.Attachments.Keys.Order());
        // An attachment whose bone isn't found hangs on the body itself.
        Assert.Equal((body, "hand"), (shown.Attachments["place"].Transform.Parent, ((SceneObject)shown.ScriptGet("bones").ScriptGet("grip")!).Name));
        // Either choice passes, but exactly one must be active.
        Assert.Single(body.Children, child => child.Name is "hat" or "cap" && child.SceneObject.IsActive);
        Assert.Equal(("wave", body.SceneObject), (body.SceneObject.Get<ClipPlayer>()!.DefaultClip!.Name, shown.Model));
        Assert.Equal((true, true), (shown.HasAnimation("greet"), shown.CurrentAnimatorController is not null));
        Assert.Equal(shown.SoundHandler, body.SceneObject.Get<AnimListener>()!.UXSoundHandler);

        // All copies make the same choices.
        string[] choice = [.. body.Children.Where(child => child.SceneObject.IsActive).Select(child => child.Name)];
        ScriptableUXObject other = Show(model);
        Engine.Run(frames: 5);
        TakeLog();
        Assert.Equal(choice, other.GameObject!.Transform.Children.Where(child => child.SceneObject.IsActive).Select(child => child.Name));
    }

    [Fact]
    public void A_set_comes_and_goes_with_its_object()
    {
        Write("Set.json", """{ "objects": [{ "name": "house", "children": [{ "name": "door" }] }] }""");
        Write("Other.json", """{ "objects": [{ "name": "door" }] }""");
        Scene home = Engine.Scenes.Active;
        // A decoy outside the set: Root = "door" must find the door below "house", as the parent's
        // name shows further down.
        Engine.Scenes.Create("door");
        // "Set" is named twice and "Missing" doesn't exist. Only the missing one may leave a log
        // line.
        ScriptableUXObject set = Show(new ProtoModel { Scenes = ["Set", "Missing", "Set"], Root = "door" });
        Engine.Run(frames: 5);
        Assert.StartsWith("Failed to load scene Missing", Assert.Single(TakeLog()));
        Assert.Equal(("house", "Set", true), (set.GameObject!.Transform.Parent!.Name, Engine.Scenes.Active.Name, set.Started));

        // An object that is made while a set is there stays when the set goes.
        ScriptableUXObject person = Show(new ProtoModel(), ("prefab_object", SceneObject.CreateTemplate("Person")));
        // This body is made while "Set" is the active scene, yet it must end up in the home scene
        // when the set goes.
        ScriptableUXObject late = Show(new ProtoModel { Scenes = ["Other"] });
        int ended = 0;
        late.OnStart += () => ended++;
        // Destroyed before a frame has run, so "Other" can't have been shown yet. OnStart must
        // still be told once, and the scene must not stay behind.
        late.Destroy();
        // So does what hangs on the set, or did.
        ScriptableUXObject[] lamps = [Show(new()), Show(new())];
        Engine.Run(frames: 2);
        foreach (ScriptableUXObject lamp in lamps) new AttachEffect { Target = Value(lamp), To = Value(set.GameObject.Transform.Parent!) }.Execute(Manager.Context);
        // One lamp still hangs on the house when the set goes and the other has been let go, so
        // both ways out of the scene are covered.
        new DetachEffect { Target = Value(lamps[1]) }.Execute(Manager.Context);
        set.Destroy();
        Engine.Run(frames: 5);
        Assert.All(lamps, lamp => Assert.Equal(home, lamp.GameObject!.Scene));
        Assert.Equal((home, true, 1), (person.GameObject!.Scene, person.GameObject.IsActive, ended));
        // Neither "Set" nor "Other" is left loaded.
        Assert.Equal([home], Engine.Scenes.Loaded);
    }

    /// <summary>
    /// The four cases cross a pooled body with a plain one, and a standing body with one that falls
    /// as a ragdoll.
    /// </summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(true, true)]
    [InlineData(false, true)]
    public void What_hangs_on_somebody_stays_when_they_leave(bool isPooled, bool falls)
    {
        Write("Person.json", """{ "object": { "children": [ { "name": "right_weapon" } ] } }""");
        Write("Lamp.json", """{ "object": {} }""");
        ScriptableUXObject person = Show(new() { Prefab = "Person", Pool = isPooled }), lamp = Show(new() { Prefab = "Lamp" });
        Engine.Run(frames: 5);
        SceneObject body = person.GameObject!;
        new AttachEffect { Target = Value(lamp), To = Value(body.GetNamedChild("right_weapon")), Snap = true }.Execute(Manager.Context);
        person.Position.Set(new FVector3(5, 0, 0));
        if (falls)
        {
            // The ragdoll gets one frame before it is activated, then twenty to fall, so that the
            // lamp is carried away from (5, 0, 0).
            CVRagdoll ragdoll = body.Add<CVRagdoll>();
            Engine.Run(frames: 1);
            ragdoll.ActivateRagdoll();
            Engine.Run(frames: 20);
        }
        // In the standing cases no frame runs between setting the position and this line, so the
        // new value must reach the body and what hangs on it at once.
        Vector3 place = lamp.GameObject!.Transform.Position;
        person.Destroy();
        Engine.Run(frames: 5);
        // The lamp loses its parent but stays active, at the very place where it was when its
        // bearer left.
        Assert.Equal((null, true, place), (lamp.GameObject.Transform.Parent, lamp.GameObject.IsActiveInHierarchy, lamp.GameObject.Transform.Position));
        Assert.Equal(falls, place != new Vector3(5, 0, 0));
        person = Show(new() { Prefab = "Person", Pool = isPooled });
        Engine.Run(frames: 5);
        // A pooled body comes back as the same object, a plain one as a new one. In both cases the
        // weapon bone must be empty, or the lamp would have gone into the next life.
        Assert.Equal((isPooled, 0), (person.GameObject == body, person.GameObject!.GetNamedChild("right_weapon")!.Transform.Children.Count));
    }

    [Fact]
    public void Lights_of_the_definition_belong_to_each_life()
    {
        Write("Lamp.json", """{ "object": {} }""");
        var proto = new ProtoUX { Name = "lamp", Model = new() { Prefab = "Lamp", Pool = true }, Lights = new() { ["flame"] = new() { Name = "flame", Intensity = Number(3) } } };
        // The body is pooled, so the second pass can meet the first one's body. A light left over
        // from the first life would make two children and fail the count.
        for (int life = 0; life < 2; life++)
        {
            ScriptableUXObject shown = ScriptableUXObject.Create(Manager, null, proto, null, null);
            Engine.Run(frames: 5);
            Scripts.Give(shown, (Name("lights")["flame"]["intensity"], "3.0"));
            Assert.Single(shown.GameObject!.GetNamedChild("ScriptLights")!.Transform.Children);
            shown.Destroy();
        }
    }
}
