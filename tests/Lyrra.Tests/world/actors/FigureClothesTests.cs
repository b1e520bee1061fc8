/*
 * Checks how a modelled figure puts on parts and colours by switching meshes and filling material
 * properties once textures arrive. The tests name records from the files of FigureTest, such as
 * wear/hat or dyes/red, and run frames until the visible meshes match. Held textures show what
 * happens between a request and its completion, and the count of held assets shows whether
 * replaced or destroyed wearers let go.
 */
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Xunit;

namespace Lyrra.Tests.Presentation.Actors;

public sealed class FigureClothesTests : FigureTest
{
    private readonly ActorControllerMaya _figure;

    /// <summary>
    /// The test framework makes a new instance for each test, so no figure carries clothes from one
    /// test into another.
    /// </summary>
    public FigureClothesTests() => _figure = MakeFigure();

    [Fact]
    public void Parts_show_their_meshes_with_their_textures()
    {
        var parts = (ISettable)_figure.ScriptGet("active_parts")!;
        parts.Set(new List<object?> { "wear/skin", "wear/coat", "wear/hair", "wear/wings" });
        Assert.Equal("Part missing wear/wings.", Assert.Single(TakeLog()));
        // The names come in the order of the figure's children and not in that of the request.
        RunUntil(() => Shown(_figure) == "skin hair coat");
        Material coat = MaterialOf(_figure, "coat");
        // The coat is assigned to layer 1, so its texture and mask go to the properties that end
        // in 1.
        Assert.Equal(
            ("coat.cloth", "mask.cloth", 2), (coat.GetTexture("_MainTex1")!.Name, coat.GetTexture("_Mask1")!.Name, coat.GetInt("_BlendMode")));

        // The hat has the hair lie flat; who reads what is on can write it back.
        _figure.ApplySkin(["wear/skin", "wear/hat", "wear/hair", "wear/coat"]);
        // The hat has the tag covers, for which hair lists two alternates. The first, wear/gone,
        // doesn't exist and is logged; the second, wear/flat, takes the place of hair.
        RunUntil(() => Shown(_figure) == "skin flat hat coat");
        Assert.Equal("Failed to apply alt wear/gone using the original part or another alt.", Assert.Single(TakeLog()));
        // What is read back is the request, with hair and not the flat alternate, so writing it
        // back loses nothing.
        Assert.Equal(["wear/skin", "wear/hat", "wear/hair", "wear/coat"], (string[])((IGettable)parts).Get()!);
        // The records list hat twice, and the first entry counts: the tag second is found 0 times
        // and wear/hat is listed once. The hat matches both filter tags but also appears once.
        Rows.AreEqual(
            (2, _figure.TagCount("warm")), (1, _figure.TagCount("covers")), (0, _figure.TagCount("second")),
            ("wear/hat wear/coat", _figure.GetFilteredParts(["covers", "warm"])), ("covers warm", _figure.GetPartTags("wear/hat")),
            ("wear/skin wear/hat wear/coat wear/hair wear/flat", (string[])_figure.ScriptGet("get_all_parts")!),
            ("dyes/red dyes/blue wear/coat/dyes/red wear/coat/dyes/blue", (string[])_figure.ScriptGet("get_all_colors")!));
    }

    [Fact]
    public void Colours_come_with_the_clothes()
    {
        Hold("hat");
        _figure.ApplySkin(["wear/skin", "wear/hat"]);
        _figure.ApplyColors(["dyes/red"]);
        Engine.Run(frames: 3);
        // The colour waits together with the clothes, so the gradient isn't put on early.
        Assert.Null(MaterialOf(_figure, "hat").GetTexture("_Grad0"));
        LetGo("hat");
        RunUntil(() => Shown(_figure) == "skin hat");
        Material hat = MaterialOf(_figure, "hat");
        // The dye names no mask, so the mask becomes white in place of the shader's black default.
        Assert.Equal(("red.cloth", 2, Stage.Drawing.Texture.White), (hat.GetTexture("_Grad0")!.Name, hat.GetInt("_Blend0"), hat.GetTexture("_Mask0")));

        // With nothing to load there is nothing to wait for, and the clothes stay.
        _figure.ApplySkin(["nope"]);
        // The empty name is skipped silently, the unknown one is logged, and the blue dye still
        // goes on.
        _figure.ApplyColors(["dyes/blue", "", "dyes/nope"]);
        Assert.Equal(["Part missing nope.", "Missing color option dyes/nope"], TakeLog());
        Assert.Equal(("skin hat", "blue.cloth"), (Shown(_figure), hat.GetTexture("_Grad0")!.Name));
    }

    [Fact]
    public void A_wrong_layer_keeps_nothing_else_off()
    {
        // The records offer no such layer for the hat. It is left off with a message, while the
        // coat of the same request still appears.
        _figure.GetPartData("wear/hat")!.assignments[0].layer = 3;
        _figure.ApplySkin(["wear/hat", "wear/coat"]);
        RunUntil(() => Shown(_figure) == "coat");
        Assert.Equal("There is no layer 3 for mesh hat.", Assert.Single(TakeLog()));
    }

    [Fact]
    public void A_newer_request_takes_the_place_of_one_that_waits()
    {
        ActorControllerMaya other = MakeFigure();
        Hold("hat");
        _figure.ApplySkin(["wear/skin", "wear/hat"]);
        other.ApplySkin(["wear/skin", "wear/hat"]);
        _figure.ApplySkin(["wear/skin", "wear/coat"]);
        // The hat is still held here, so the coat can only show if the newer request doesn't wait
        // for the older one.
        RunUntil(() => Shown(_figure) == "skin coat");
        LetGo("hat");
        RunUntil(() => Shown(other) == "skin hat");
        Assert.Equal("hat.cloth", MaterialOf(other, "hat").MainTexture!.Name);
        // Three are held: coat and mask for the first figure, hat for the other. The first
        // figure's dropped request adds nothing, as the 2 after the other's end confirms.
        Assert.Equal(3, AddressablesManager.HeldCount);
        other.DestroyNow();
        Assert.Equal(2, AddressablesManager.HeldCount);
    }

    [Fact]
    public void All_that_a_figure_may_show_has_its_tint()
    {
        ScriptableUXObject shown = Show(new ProtoModel { Prefab = "figure" });
        RunUntil(() => shown.Started);
        shown.Tint.Set(new CVColor(Number(1), Number(0.5), Number(0.25), Number(0.5)));
        var figure = shown.GameObject!.Get<ActorControllerMaya>()!;
        figure.ApplyDefaultSkin();
        figure.ApplySkin(["wear/hat"]);
        RunUntil(() => Shown(figure) == "hat");
        // Taken from all renderers, also those of hidden meshes, and kept because the figure is
        // gone when they are looked at again.
        Material[] materials = [.. figure.allRenderers.Select(renderer => renderer!.Material!)];
        Assert.All(materials, material => Assert.Equal(new Colour(1, 0.5f, 0.25f, 0.5f), material.Colour));
        // Five meshes with five different materials, so that tinting or dyeing one doesn't spill
        // over to another.
        Assert.Equal(5, materials.Distinct().Count());
        shown.Destroy();
        Engine.Run(frames: 2);
        Assert.All(materials, material => Assert.False(material.IsAlive));
    }
}
