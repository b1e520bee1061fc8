/*
 * Extends the doll fixture with the files for modelled figures: a shader, tags, dyes, skin parts
 * and a prefab with one child per mesh. The base constructor runs first, so the cloth loader and
 * the hat and coat textures already exist when these files are added. Tests copy a figure with
 * MakeFigure, change it, and read the outcome through Shown and MaterialOf.
 */
using System.Linq;
using CV.Praxel;
using Stage;
using Stage.Drawing;

namespace Lyrra.Tests.Presentation.Actors;

/// <summary>
/// A test with modelled figures, who share their records: a skin, a hat over hair that lies flat below it, and a coat. Their textures come
/// like those of the dolls.
/// </summary>
public abstract class FigureTest : DollTest
{
    protected FigureTest()
    {
        Write("cloth/mask.cloth", "");
        // Declares just the properties the tests read or the figure writes. Their defaults differ
        // from what the tests expect, for example a black mask against the white one that a dye
        // sets.
        Write("shaders/Corvane/CVActorUnlit.glsl", """
            #property color _Color 1 1 1 1
            #property texture _MainTex white
            #property texture _MainTex1 clear
            #property texture _Mask0 black
            #property texture _Mask1 black
            #property texture _Grad0 clear
            #property texture _Grad1 clear
            #property int _Blend0 0
            #property int _Blend1 0
            #property int _BlendMode 0
            """);
        // The tag second, which the repeated hat entry carries, is left out here.
        Write("tags.json", """{ "data": "PartTags", "fields": { "tags": [ { "name": "covers" }, { "name": "warm" } ] } }""");
        // Each dye covers hat and coat, so one name works whichever of them is worn. Only the red
        // one on the hat names a blend, which makes that setting checkable.
        Write("dyes.json", """
            { "data": "MayaColorOptionGroup", "fields": { "options": [
              { "name": "red", "assignments": [ { "mesh": "hat", "gradient": "cloth/red", "blend": "Overlay" }, { "mesh": "coat", "gradient": "cloth/red" } ] },
              { "name": "blue", "assignments": [ { "mesh": "hat", "gradient": "cloth/blue" }, { "mesh": "coat", "gradient": "cloth/blue" } ] } ] } }
            """);
        Write("cloth/red.cloth", "");
        Write("cloth/blue.cloth", "");
        // Some entries are there to provoke edge cases: hair names the missing wear/gone before
        // wear/flat, and hat appears a second time with another tag. Skin, hair and flat have no
        // texture address, so they need no load of their own.
        Write("wear.json", """
            { "data": "MayaSkinPartGroup", "fields": { "parts": [
              { "name": "skin", "assignments": [ { "mesh": "skin" } ] },
              { "name": "hat", "tags": ["covers", "warm"], "assignments": [ { "mesh": "hat", "addressableTexture": { "address": "cloth/hat" } } ] },
              { "name": "coat", "tags": ["warm"], "colorOptions": ["dyes"],
                "assignments": [ { "mesh": "coat", "layer": 1, "blend": "Add", "addressableTexture": { "address": "cloth/coat" }, "colorMask": { "address": "cloth/mask" } } ] },
              { "name": "hair", "assignments": [ { "mesh": "hair" } ], "alternates": [ { "tag": "covers", "alt": "wear/gone" }, { "tag": "covers", "alt": "wear/flat" } ] },
              { "name": "flat", "assignments": [ { "mesh": "flat" } ] },
              { "name": "hat", "tags": ["second"] } ] } }
            """);
        // Only the skin starts active, so any other mesh that shows was switched on by the
        // controller. The order of the children, skin, hair, flat, hat, coat, is the order of
        // names in Shown.
        Write("figure.json", """
            { "object": { "components": { "ActorControllerMaya": {
                "tags": "tags", "skinPartGroups": ["wear"], "baseColorOptions": ["dyes"], "defaultParts": ["wear/skin"], "defaultColors": ["dyes/red"] } },
              "children": [
                { "name": "skin", "components": { "SkinnedMeshRenderer": {} } }, { "name": "hair", "active": false, "components": { "SkinnedMeshRenderer": {} } },
                { "name": "flat", "active": false, "components": { "SkinnedMeshRenderer": {} } }, { "name": "hat", "active": false, "components": { "SkinnedMeshRenderer": {} } },
                { "name": "coat", "active": false, "components": { "SkinnedMeshRenderer": {} } } ] } }
            """);
    }

    /// <summary>
    /// Loaded once per test and then copied, so figures of one test come from the same records; a
    /// change to a record reaches them all.
    /// </summary>
    protected SceneObject FigureTemplate => field ??= Engine.Assets.Load<SceneObject>("figure").Wait()!;

    protected ActorControllerMaya MakeFigure() => FigureTemplate.Copy().Get<ActorControllerMaya>()!;

    /// <summary>The meshes that it shows.</summary>
    protected static string Shown(ActorControllerMaya figure) =>
        string.Join(' ', figure.Transform.Children.Where(child => child.SceneObject.IsActive).Select(child => child.Name));

    /// <summary>
    /// Gives the material the renderer holds, so a test can keep it and see later changes, such as
    /// a new dye. Throws if the figure has no renderer for the mesh.
    /// </summary>
    protected static Material MaterialOf(ActorControllerMaya figure, string mesh) => figure.GetRenderer(mesh)!.SharedMaterial!;
}
