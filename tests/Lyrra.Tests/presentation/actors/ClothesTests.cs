/*
 * Checks how a doll's clothes, textures, dyes and tints work together. Setting the active skin
 * asks for the textures of the worn parts, and a part is drawn once its texture has loaded or
 * failed; parts taken off get the invisible texture and release what they held. Hold keeps a
 * texture from arriving until LetGo, which lets the tests look at the time in between. Shown lists
 * the drawn slots, Managed finds the entry for a part, and AddressablesManager.HeldCount shows
 * whether textures are still held. The long random test mixes all of this and compares the end
 * with what was asked for last.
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
using static Lyrra.Content.Terms;

namespace Lyrra.Tests.Presentation.Actors;

public sealed class ClothesTests : DollTest
{
    private static readonly Colour _red = new(1, 0, 0), _blue = new(0, 0, 1);

    [Fact]
    public void Clothes_go_on_when_their_textures_are_there()
    {
        ActorControllerSpine doll = MakeDoll();
        var activeSkin = (ISettable)doll.ScriptGet("active_skin")!;
        // Has to come before the skin is set, or the texture could arrive before the check that it
        // is still missing.
        Hold("hat");
        // Scripts may pass a list of objects as well as an array. "wings" is unknown: it is logged
        // and skipped, and the hat still goes on.
        activeSkin.Set(new List<object?> { "hat", "wings" });
        Assert.Equal("Skin component not found: wings", Assert.Single(TakeLog()));
        Engine.Run(frames: 5);
        // Five frames later the hat is still waiting, and the body has to stay visible meanwhile.
        Assert.Equal("body", Shown(doll));
        LetGo("hat");
        RunUntil(() => Shown(doll) == "body hat");
        Assert.Equal(("hat.cloth", TextureStatus.Loaded), (Texture(doll, "hat")!.Name, Managed(doll, "hat").State));

        // The next ones need nothing that has to be loaded again, and let go of what they don't show.
        activeSkin.Set(new[] { "bare" });
        // Checked without running a frame: "bare" has nothing to load, so the change and the
        // release of the hat's texture happen inside Set.
        Assert.Equal(("body", TextureStatus.Unloaded, InvisibleAsset.Texture), (Shown(doll), Managed(doll, "hat").State, Texture(doll, "hat")));
        Assert.Equal(0, AddressablesManager.HeldCount);
        activeSkin.Set(Array.Empty<string>());
        // An empty array is logged as a null skin, yet the active skin is empty afterwards and the
        // body stays drawn.
        Assert.Equal("Attempted to set null skin, ignored.", Assert.Single(TakeLog()));
        Assert.Equal(("body", 0), (Shown(doll), doll.ActiveSkin!.Length));
    }

    /// <summary>
    /// Covers two kinds of failure: "cloth/lost" fails inside the call, "cloth/torn" some frames
    /// later. In both cases the part is then drawn as if its texture had loaded.
    /// </summary>
    [Fact]
    public void A_texture_that_cannot_be_had_holds_nothing_up()
    {
        ActorControllerSpine doll = MakeDoll();
        (Managed(doll, "hat").MainTextureAddress, Managed(doll, "coat").MainTextureAddress) = ("cloth/lost", "cloth/torn");
        doll.ActiveSkin = ["hat"];
        Assert.Equal("Failed to load cloth/lost, for stability we will continue as if it loaded.", Assert.Single(TakeLog()));
        // No frame has run, so the failure has to release the hat at once.
        Assert.Equal("body hat", Shown(doll));
        doll.ActiveSkin = ["coat"];
        RunUntil(() => Shown(doll) == "body coat");
        Assert.Contains("Failed to load cloth/torn, for stability we will continue as if it loaded.", TakeLog());
    }

    [Fact]
    public void Looks_are_for_groups_of_parts_and_can_be_taken_back()
    {
        ActorControllerSpine doll = MakeDoll(), other = MakeDoll();
        doll.ActiveSkin = ["hat"];
        RunUntil(() => Shown(doll) == "body hat");
        Call(doll, "set_material_group", "cloth", "red");
        // The dye reaches the coat too, although it isn't worn, because it goes to the whole
        // group. The other doll keeps its default colour, so the material changed is the doll's
        // own and not the shared one.
        Assert.Equal(
            (_red, _red, default(Colour)),
            (Dye(doll, "hat"), Dye(doll, "coat"), Dye(other, "hat")));
        Assert.Equal(["red", "blue"], ((Dictionary<string, string[]>)doll.ScriptGet("get_all_group_options")!)["cloth"]);

        // Three ways to ask for nothing useful: an option that the group lacks, a group without
        // parts and a group that doesn't exist. Each gives one message, in this order.
        Call(doll, "set_material_group", "cloth", "green");
        Call(doll, "set_material_group", "empty", "red");
        Call(doll, "set_material_group", "none", "red");
        Assert.Equal(
            ["Missing group settings cloth green.", "Invalid skinGroup empty parts ", "skinGroup none was undefined, ignored"], TakeLog());

        // The hat stays to be seen.
        Call(doll, "reset_skin_materials");
        // Resetting takes the dye away but must leave the hat's loaded texture in place.
        Assert.Equal(("body hat", "hat.cloth", default(Colour)), (Shown(doll), Texture(doll, "hat")!.Name, Dye(doll, "hat")));
    }

    [Fact]
    public void Two_entries_for_one_material_are_one()
    {
        SceneObject doll = Template.Copy(default, Quaternion.Identity);
        Material hat = Engine.Assets.Load<Material>("page/hat").Wait()!;
        // Both entries are made from the same material, with different textures to tell them
        // apart.
        ManagedMaterial first = new(hat) { MainTextureAddress = "cloth/hat" }, second = new(hat) { MainTextureAddress = "cloth/coat" };
        var controller = new SpineController(doll.GetBelow<SkeletonView>(), [first, second]);
        Assert.Equal("The material hat is managed twice. The first entry counts.", Assert.Single(TakeLog()));
        Assert.Contains(first, controller.ManageAllMaterials());
        controller.Cleanup();
        // The controller passed this entry over, so the test cleans it up itself.
        second.Cleanup();
    }

    /// <summary>A hat that comes late has the tint of its wearer, who fades out and in meanwhile, and goes back to the pool.</summary>
    [Fact]
    public void All_that_an_actor_may_show_has_its_tint()
    {
        // Pool makes the object return for reuse when it is destroyed, which the second half
        // relies on.
        ScriptableUXObject shown = Show(new ProtoModel { Prefab = "doll", Pool = true });
        RunUntil(() => shown.Started);
        var doll = shown.GameObject!.Get<ActorControllerSpine>()!;
        Hold("hat");
        doll.ActiveSkin = ["hat"];
        // Set while the hat's texture is held back, so the tint has to be applied to a material
        // that isn't drawn yet.
        shown.Tint.Set(new CVColor(Number(1), Number(0.5), Number(0.25), Number(0.5)));
        Engine.Run(frames: 5);
        LetGo("hat");
        RunUntil(() => Shown(doll) == "body hat");
        var tint = new Colour(1, 0.5f, 0.25f, 0.5f);
        Assert.All(doll.skeleton!.SceneObject.Get<MeshRenderer>()!.Materials, material => Assert.Equal(tint, material!.Colour));
        Call(doll, "reset_skin_materials");
        // Resetting the dyes must not reset the tint, and the coat has it without ever having been
        // worn.
        Assert.Equal((tint, tint), (Managed(doll, "hat").Override!.Colour, Managed(doll, "coat").Override!.Colour));

        shown.Destroy();
        // The tint has to be gone as soon as the doll is given back, or the next user would start
        // with half-transparent clothes.
        Assert.Equal(Colour.White, Managed(doll, "coat").Override!.Colour);
        ScriptableUXObject next = Show(new ProtoModel { Prefab = "doll", Pool = true });
        RunUntil(() => next.Started);
        // Makes sure that this really is the pooled doll; a fresh one would prove nothing about
        // left-over state.
        Assert.Same(doll.SceneObject, next.GameObject);
        next.Tint.Set(new CVColor(Number(1), Number(0.5), Number(0.25), Number(0.5)));
        Assert.Equal(tint, Managed(doll, "coat").Override!.Colour);
    }

    /// <summary>Dolls change clothes all the time, textures come late or never, and dolls go.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Everybody_wears_what_was_asked_for_last(int seed)
    {
        // A fixed seed repeats the same steps, so a failure can be run again.
        var random = new System.Random(seed);
        // "bare" and "nothing" name no part that can be drawn; "nothing" next to "coat" checks
        // that an odd name doesn't spoil the rest.
        string[][] outfits = [["hat"], ["coat"], ["hat", "coat"], ["bare"], ["coat", "nothing"]];
        var dolls = new List<(ActorControllerSpine Doll, string[] Outfit, string? Look)>();
        for (int step = 0; step < 400; step++)
        {
            // May be equal to the count and then points at no doll. The guards below fail in that
            // case and the step falls through to default, which is also how the first doll gets
            // made.
            int index = random.Next(dolls.Count + 1);
            switch (random.Next(12))
            {
                case < 6 when index < dolls.Count:
                    string[] outfit = outfits[random.Next(outfits.Length)];
                    dolls[index].Doll.ActiveSkin = outfit;
                    // The list keeps what was last asked for beside the doll; the checks at the
                    // end compare against it.
                    dolls[index] = dolls[index] with { Outfit = outfit };
                    break;
                case 6 when index < dolls.Count:
                    string look = random.Next(2) == 0 ? "red" : "blue";
                    dolls[index].Doll.SetMaterialGroup("cloth", look);
                    dolls[index] = dolls[index] with { Look = look };
                    break;
                case 7 when index < dolls.Count:
                    dolls[index].Doll.ResetSkinMaterials();
                    dolls[index] = dolls[index] with { Look = null };
                    break;
                // Keeps at least two dolls alive, so there is something left to check. The object
                // may go while its textures are still loading.
                case 8 when dolls.Count > 2 && index < dolls.Count:
                    dolls[index].Doll.SceneObject.Destroy();
                    dolls.RemoveAt(index);
                    break;
                case 9:
                    Hold(random.Next(2) == 0 ? "hat" : "coat");
                    break;
                case 10:
                    LetGo(random.Next(2) == 0 ? "hat" : "coat");
                    break;
                default:
                    if (dolls.Count < 5)
                    {
                        ActorControllerSpine made = MakeDoll();
                        // Set before the doll puts a hat on, so about one doll in five has a hat
                        // whose texture fails late.
                        if (random.Next(5) == 0) Managed(made, "hat").MainTextureAddress = "cloth/torn";
                        dolls.Add((made, ["bare"], null));
                    }
                    break;
            }
            // Running 0 to 2 frames lets some changes follow each other directly and others come
            // in the middle of loading.
            Engine.Run(frames: random.Next(3));
        }

        // Textures still held back would keep the waits below from ending.
        LetGo("hat");
        LetGo("coat");
        foreach ((ActorControllerSpine doll, string[] outfit, string? look) in dolls)
        {
            // Written in the order of the slots, not of the outfit, because Shown goes through the
            // slots.
            string expected = string.Join(' ', new[] { "body", "hat", "coat" }.Where(part => part == "body" || outfit.Contains(part)));
            RunUntil(() => Shown(doll) == expected);
            foreach (string part in (string[])["hat", "coat"])
            {
                ManagedMaterial managed = Managed(doll, part);
                bool isWorn = outfit.Contains(part), isTorn = managed.MainTextureAddress == "cloth/torn";
                Assert.Equal(isWorn ? TextureStatus.Loaded : TextureStatus.Unloaded, managed.State);
                // A torn hat counts as loaded and is drawn, but has no cloth to show, so it keeps
                // the invisible texture just like a part that isn't worn.
                Assert.Equal(isWorn && !isTorn ? $"{part}.cloth" : "Clear", managed.Override!.MainTexture!.Name);
                Assert.Equal(look switch { "red" => _red, "blue" => _blue, _ => default }, Dye(doll, part));
            }
        }
        // One texture is held for each worn part of each doll, so two dolls with the same hat
        // count as two. A texture that failed to load isn't held.
        Assert.Equal(
            dolls.Sum(entry => entry.Outfit.Count(part => part is "hat" or "coat" && Managed(entry.Doll, part).MainTextureAddress != "cloth/torn")),
            AddressablesManager.HeldCount);
        foreach ((ActorControllerSpine doll, _, _) in dolls) doll.SceneObject.DestroyNow();
        // Destroying the dolls at once has to release everything they held.
        Assert.Equal(0, AddressablesManager.HeldCount);
        // Unknown skin names and torn textures have left messages whose number depends on the
        // seed, so they are dropped unchecked.
        TakeLog();
    }

    /// <summary>The slots that something is drawn for.</summary>
    private static string Shown(ActorControllerSpine doll) =>
        string.Join(' ', doll.skeleton!.Skeleton!.Slots.Where(slot => slot.Attachment is not null).Select(slot => slot.Data.Name));

    /// <summary>
    /// Single also checks the set-up: it throws if no entry or more than one covers the part.
    /// </summary>
    private static ManagedMaterial Managed(ActorControllerSpine doll, string part) => doll.ManagedMaterials.Single(managed => managed.Parts.Contains(part));

    private static Texture? Texture(ActorControllerSpine doll, string part) => Managed(doll, part).Override!.MainTexture;

    private static Colour Dye(ActorControllerSpine doll, string part) => Managed(doll, part).Override!.GetColour("_Dye");

    /// <summary>
    /// Calls the function the way a script does: builds the expression doll.function(args) and
    /// evaluates it with the name "doll" bound to the given doll.
    /// </summary>
    private void Call(ActorControllerSpine doll, string function, params string[] args) =>
        ((Expression)Name("doll")[function].Call([.. args.Select(arg => (Content.Term)arg)])).Evaluate(Manager.Context.With("doll", doll));
}
