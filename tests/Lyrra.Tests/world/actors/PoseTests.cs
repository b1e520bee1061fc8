/*
 * Checks the posture of spine dolls: which way they look, how bones are overridden, how a depth
 * copy follows the drawn mesh, and what is logged when there is no skeleton. The dolls and files
 * come from DollTest, and facing is read from the skeleton's ScaleX. Most tests change a
 * controller, run a few frames and read the skeleton or renderers afterwards.
 */
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Skeletons;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation.Actors;

public sealed class PoseTests : DollTest
{
    /// <summary>
    /// The word gives -1 for left and 1 for right, and a doll drawn facing left flips that: left
    /// with startsFacedLeft is -1 times -1, so 1.
    /// </summary>
    [Theory]
    [InlineData("left", false, -1)]
    [InlineData("left", true, 1)]
    [InlineData("right", false, 1)]
    [InlineData("right", true, -1)]
    public void Dolls_are_mirrored_by_their_skeleton(string word, bool startsFacedLeft, float expected)
    {
        ActorControllerSpine doll = MakeDoll();
        doll.startsFacedLeft = startsFacedLeft;
        doll.FacingTarget = word;
        // The object's own scale has to stay one, since the mirroring belongs to the skeleton.
        Assert.Equal((expected, Vector3.One), (doll.skeleton!.Skeleton!.ScaleX, doll.Transform.LocalScale));
    }

    [Fact]
    public void A_camera_may_stand_behind_its_actors_in_the_scene()
    {
        // The actor is listed before the camera, so it can't count on finding one at the moment it
        // is made.
        Write("stage.json", """
            { "objects": [
              { "use": "doll", "name": "actor" },
              { "name": "camera", "tag": "MainCamera", "transform": { "rotation": [0, 90, 0] }, "components": { "Camera": {} } } ] }
            """);
        Engine.Scenes.Load("stage");
        RunUntil(() => Engine.Scenes.Find("actor") is not null);
        Engine.Run(frames: 1);
        Assert.Equal(90, Engine.Scenes.Find("actor")!.Transform.EulerAngles.Y, 0.01f);
    }

    [Fact]
    public void Scripts_say_where_actors_look()
    {
        ActorControllerSpine doll = MakeDoll(), other = MakeDoll();
        other.Transform.Position = new Vector3(-2, 0, 0);
        // The scripts get the scene objects, so they have to fetch the controller themselves, as
        // the next term does.
        Context scope = Manager.Context.With(("doll", doll.SceneObject), ("other", other.SceneObject));
        Workshop.Term actor = Name("doll")["get_component"].Call("ActorControllerSpine");
        // The other doll stands at x -2, to the left, hence -1. The word right comes in between so
        // that the second -1 can't be left over from the first.
        foreach ((Workshop.Term target, float expected) in ((Workshop.Term, float)[])
            [(Name("other"), -1), ("right", 1), (Name("other")["get_component"].Call("ActorControllerSpine")["game_object"], -1), ("right", 1)])
        {
            Workshop.Effects.Set(actor["facing_target"], target).Execute(scope);
            Engine.Run(frames: 1);
            Assert.Equal(expected, doll.skeleton!.Skeleton!.ScaleX);
        }
    }

    [Fact]
    public void Bones_are_held_until_they_are_let_go()
    {
        ActorControllerSpine doll = MakeDoll();
        doll.PlayAnimation("idle");
        Assert.Equal(["stiff"], (string[])doll.ScriptGet("get_all_bone_override_groups")!);
        doll.SetBoneOverrideGroup("stiff");
        Engine.Run(frames: 20);
        // The override wins over the idle animation, which keeps the arm at 10 degrees; once
        // reset, the arm returns to that 10.
        Assert.Equal(90, AngleOf(doll));
        doll.ResetAllBoneOverrides();
        Engine.Run(frames: 2);
        Assert.Equal(10, AngleOf(doll));
        // No group soft exists, so both setting and resetting it just log, each with its own
        // message.
        doll.SetBoneOverrideGroup("soft");
        doll.ResetBoneOverrideGroup("soft");
        Assert.Equal(["boneGroup soft was undefined, ignored", "Unable to reset. boneGroup soft was undefined, ignored"], TakeLog());
    }

    [Fact]
    public void Depth_follows_what_is_drawn()
    {
        // Loads are waited for here, so a fixed three frames are enough for the hat to be on.
        Engine.Assets.WaitsForLoads = true;
        // The settings are changed on a copy of the template, before the doll is made from it, so
        // the doll has them from its start and the shared template stays unchanged.
        SceneObject template = Template.Copy(SceneObject.CreateTemplate("stage").Transform);
        template.Get<ActorControllerSpine>()!.useDepthWrite = true;
        template.GetBelow<SkeletonView>(includeInactive: true)!.SceneObject.Layer = 3;
        SceneObject doll = template.Copy();
        var view = doll.GetBelow<SkeletonView>()!;
        MeshRenderer depth = view.Transform.Children.Single().SceneObject.Get<MeshRenderer>()!;
        // The depth object is a child of the view, set back by 0.1 along z, and takes over the
        // view's layer 3.
        Assert.Equal((new Vector3(0, 0, 0.1f), 3), (depth.Transform.LocalPosition, depth.SceneObject.Layer));
        doll.Get<ActorControllerSpine>()!.ActiveSkin = ["hat"];
        Engine.Run(frames: 3);
        Assert.Equal(["body.cloth", "hat.cloth"], depth.SharedMaterials.Select(material => material!.MainTexture!.Name));
        // The mesh is the same object and not a copy, so the depth follows each change of shape.
        Assert.Same(view.SceneObject.Get<MeshFilter>()!.Mesh, depth.SceneObject.Get<MeshFilter>()!.Mesh);

        Material[] materials = depth.SharedMaterials!;
        // Index 1 is the hat, as in the list of textures above. Its colour has to reach the
        // existing depth material without that material being replaced.
        view.SceneObject.Get<MeshRenderer>()!.Materials[1]!.Colour = Colour.Clear;
        Engine.Run(frames: 1);
        Assert.Equal((materials[1], Colour.Clear), (depth.SharedMaterials[1], materials[1].Colour));
        // Only the controller is destroyed, not the doll. Its depth materials go at once; the
        // depth object is checked two frames later.
        doll.Get<ActorControllerSpine>()!.DestroyNow();
        Assert.All(materials, material => Assert.False(material.IsAlive));
        Engine.Run(frames: 2);
        Assert.Empty(view.Transform.Children);
    }

    [Fact]
    public void Without_a_skeleton_little_is_said()
    {
        var doll = Engine.Scenes.Create("nobody").Add<ActorControllerSpine>();
        doll.useDepthWrite = true;
        doll.FacingTarget = "left";
        Engine.Run(frames: 10);
        // Ten frames yield one message, so the missing skeleton isn't reported again on each
        // frame.
        Assert.Equal("Skeleton missing.", Assert.Single(TakeLog()));
        Assert.Equal(["<none>"], doll.GetAnimationNames());
        doll.IsTalking = true;
        doll.SetSlotColor("hat", Colour.White);
        doll.ActiveSkin = ["bare"];
        doll.PlayAnimation("idle");
        // Three of the four calls log something; setting a slot colour is silent.
        Assert.Equal(["Talking Animations have not been setup for nobody", "Skin component not found: bare", "No animation state."], TakeLog());

        // The skeleton can still come.
        doll.skeleton = MakeDoll().skeleton;
        doll.PlayAnimation("idle");
        Engine.Run(frames: 1);
        // The borrowed view has no children of its own, so the single one is the depth object,
        // made because useDepthWrite was set before the skeleton came.
        Assert.Single(doll.skeleton!.Transform.Children);
    }
}
