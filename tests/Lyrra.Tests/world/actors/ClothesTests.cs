/*
 * Exercises how a spine doll changes its clothes while textures arrive late, fail or are shared.
 * Each test sets a skin or a look, runs engine frames and compares the drawn slots, the textures
 * and the log. Hold and LetGo from the base class decide when a cloth texture arrives, so Hold has
 * to come before the skin that asks for it. TakeLog is read between steps, and later assertions
 * count on earlier messages being gone by then.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using CV.Praxel;
using CV.Spine;
using Stage;
using Stage.Drawing;
using Stage.Skeletons;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation.Actors;

public sealed class ClothesTests : DollTest
{
    [Fact]
    public void Clothes_go_on_when_their_textures_are_there()
    {
        ActorControllerSpine doll = MakeDoll();
        var activeSkin = (ISettable)doll.ScriptGet("active_skin")!;
        // The loader looks for a hold when a load begins, so a hold placed after the skin is set
        // could come too late.
        Hold("hat");
        // The bones have no skin called wings, so that name is logged and passed over while the
        // hat is still asked for.
        activeSkin.Set(new List<object?> { "hat", "wings" });
        Assert.Equal("Skin component not found: wings", Assert.Single(TakeLog()));
        Engine.Run(frames: 5);
        // Five frames pass with the hat's texture held back, and the old look stays instead of a
        // hat without its texture.
        Assert.Equal("body", Shown(doll));
        LetGo("hat");
        RunUntil(() => Shown(doll) == "body hat");
        Assert.Equal(("hat.cloth", TextureStatus.Loaded), (Texture(doll, "hat")!.Name, Managed(doll, "hat").State));

        // The next ones need nothing that has to be loaded again, and let go of what they don't show.
        activeSkin.Set(new[] { "bare" });
        // No frame is run after the skin is set, so hiding the hat, unloading its texture and
        // putting the invisible one in its place must happen within the setter.
        Assert.Equal(("body", TextureStatus.Unloaded, InvisibleAsset.Texture), (Shown(doll), Managed(doll, "hat").State, Texture(doll, "hat")));
        Assert.Equal(0, AddressablesManager.HeldCount);
        activeSkin.Set(Array.Empty<string>());
        Assert.Equal("Attempted to set null skin, ignored.", Assert.Single(TakeLog()));
        // An empty skin is stored, hence the length 0, but what is drawn stays as it was.
        Assert.Equal(("body", 0), (Shown(doll), doll.ActiveSkin!.Length));
    }

    [Fact]
    public void A_texture_that_cannot_be_had_holds_nothing_up()
    {
        ActorControllerSpine doll = MakeDoll();
        (Managed(doll, "hat").MainTextureAddress, Managed(doll, "coat").MainTextureAddress) = ("cloth/lost", "cloth/torn");
        doll.ActiveSkin = ["hat"];
        // The missing address fails within the setter, so message and hat are there without a
        // frame. The torn one fails inside an asynchronous load and has to be waited for.
        Assert.Equal("Failed to load cloth/lost, for stability we will continue as if it loaded.", Assert.Single(TakeLog()));
        Assert.Equal("body hat", Shown(doll));
        doll.ActiveSkin = ["coat"];
        RunUntil(() => Shown(doll) == "body coat");
        Assert.Contains("Failed to load cloth/torn, for stability we will continue as if it loaded.", TakeLog());
    }

    [Fact]
    public void Looks_are_for_groups_of_parts_and_can_be_taken_back()
    {
        // The second doll shows that a look set on one copy doesn't reach the materials of
        // another.
        ActorControllerSpine doll = MakeDoll(), other = MakeDoll();
        doll.ActiveSkin = ["hat"];
        RunUntil(() => Shown(doll) == "body hat");
        Call(doll, "set_material_group", "cloth", "red");
        // The coat isn't worn, yet it is dyed too, because the look goes to the parts of the group
        // and not to what is shown.
        Assert.Equal(
            (Red, Red, default(Colour)),
            (Dye(doll, "hat"), Dye(doll, "coat"), Dye(other, "hat")));
        Assert.Equal(["red", "blue"], ((Dictionary<string, string[]>)doll.ScriptGet("get_all_group_options")!)["cloth"]);

        // Three refusals in the order of the calls: the group has no option green, the group empty
        // lists no parts, and the group none doesn't exist.
        Call(doll, "set_material_group", "cloth", "green");
        Call(doll, "set_material_group", "empty", "red");
        Call(doll, "set_material_group", "none", "red");
        Assert.Equal(
            ["Missing group settings cloth green.", "Invalid skinGroup empty parts ", "skinGroup none was undefined, ignored"], TakeLog());

        // The hat stays to be seen, also where nothing was asked for since.
        foreach (string[] asked in (string[][])[["hat"], []])
        {
            // The second round asks for an empty skin, which keeps the hat and logs the one
            // message that is read after the loop.
            doll.ActiveSkin = asked;
            Call(doll, "reset_skin_materials");
            Assert.Equal(("body hat", "hat.cloth", default(Colour)), (Shown(doll), Texture(doll, "hat")!.Name, Dye(doll, "hat")));
        }
        Assert.Equal("Attempted to set null skin, ignored.", Assert.Single(TakeLog()));
    }

    [Fact]
    public void A_view_that_is_made_anew_wears_the_same()
    {
        ActorControllerSpine doll = MakeDoll();
        doll.ActiveSkin = ["hat"];
        RunUntil(() => Shown(doll) == "body hat");
        doll.FacingTarget = "left";
        // Overwriting replaces the skeleton, so skin, texture and mirroring have to be put on the
        // new one. Facing left beforehand makes a lost mirroring visible as 1 instead of -1.
        doll.skeleton!.Initialize(overwrite: true);
        Engine.Run(frames: 1);
        RunUntil(() => Shown(doll) == "body hat");
        Assert.Equal(("hat.cloth", -1), (Texture(doll, "hat")!.Name, doll.skeleton.Skeleton!.ScaleX));
        // Dressing the new skeleton must not add a second hold on the hat's texture.
        Assert.Equal(1, AddressablesManager.HeldCount);
    }

    [Fact]
    public void Two_entries_for_one_material_are_one()
    {
        SceneObject doll = Template.Copy(default, Quaternion.Identity);
        Material hat = Engine.Assets.Load<Material>("page/hat").Wait()!;
        // Both entries name the same material but different textures, so it matters which of them
        // is kept.
        ManagedMaterial first = new(hat) { MainTextureAddress = "cloth/hat" }, second = new(hat) { MainTextureAddress = "cloth/coat" };
        var controller = new SpineController(doll.GetBelow<SkeletonView>(), [first, second]);
        Assert.Equal("The material hat is managed twice. The first entry counts.", Assert.Single(TakeLog()));
        Assert.Contains(first, controller.ManageAllMaterials());
        controller.Cleanup();
        second.Cleanup();
    }

    /// <summary>A hat that comes late has the tint of its wearer, who fades out and in meanwhile, and goes back to the pool.</summary>
    [Fact]
    public void All_that_an_actor_may_show_has_its_tint()
    {
        ScriptableUXObject shown = Show(new ProtoModel { Prefab = "doll", Pool = true });
        RunUntil(() => shown.Started);
        var doll = shown.GameObject!.Get<ActorControllerSpine>()!;
        Hold("hat");
        doll.ActiveSkin = ["hat"];
        // The tint is set while the hat is still loading, so it has to reach a material that isn't
        // drawn yet.
        shown.Tint.Set(new CVColor(Number(1), Number(0.5), Number(0.25), Number(0.5)));
        Engine.Run(frames: 5);
        LetGo("hat");
        RunUntil(() => Shown(doll) == "body hat");
        var tint = new Colour(1, 0.5f, 0.25f, 0.5f);
        Assert.All(doll.skeleton!.SceneObject.Get<MeshRenderer>()!.Materials, material => Assert.Equal(tint, material!.Colour));
        Call(doll, "reset_skin_materials");
        // Resetting the looks must not wipe the tint, neither on the worn hat nor on the coat,
        // which is not worn.
        Assert.Equal((tint, tint), (Managed(doll, "hat").Override!.Colour, Managed(doll, "coat").Override!.Colour));

        shown.Destroy();
        // The doll is kept by the pool, so it can still be examined here: its tint has to be white
        // again before the next wearer gets it.
        Assert.Equal(Colour.White, Managed(doll, "coat").Override!.Colour);
        ScriptableUXObject next = Show(new ProtoModel { Prefab = "doll", Pool = true });
        RunUntil(() => next.Started);
        // The test of the second tint means something only if the pool hands out the very same
        // object.
        Assert.Same(doll.SceneObject, next.GameObject);
        next.Tint.Set(new CVColor(Number(1), Number(0.5), Number(0.25), Number(0.5)));
        Assert.Equal(tint, Managed(doll, "coat").Override!.Colour);
    }

    /// <summary>
    /// Evaluates doll[function](args) as a script expression with the name doll bound to the
    /// controller, so the call goes by its script name and not by the C# method.
    /// </summary>
    private void Call(ActorControllerSpine doll, string function, params string[] args) =>
        ((Expression)Name("doll")[function].Call([.. args.Select(arg => (Workshop.Term)arg)])).Evaluate(Manager.Context.With("doll", doll));
}
