/*
 * Builds the small world the doll tests run in: materials, looks, a skeleton and a prefab, written
 * as files by the constructor before a test body starts. MakeDoll copies one template per test,
 * and the static helpers read from a doll what is drawn, dyed or turned. Cloth textures go through
 * LoadCloth, which waits for an entry in the shared table of holds; Hold adds an entry and LetGo
 * completes it. FigureTest builds on the same loader and files.
 */
using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Linq;
using System.Reflection;
using System.Threading.Tasks;
using CV.Praxel;
using CV.Spine;
using Lyrra.Tests.Presentation.Models;
using Stage;
using Stage.Assets;
using Stage.Drawing;
using Stage.Skeletons;
using Stage.Tests;

namespace Lyrra.Tests.Presentation.Actors;

/// <summary>
/// A test with paper dolls. A doll's body has its texture; the pages of its hat and its coat are loaded by address, and come when the test
/// lets them.
/// </summary>
public abstract class DollTest : ModelTest
{
    protected static readonly Colour Red = new(1, 0, 0), Blue = new(0, 0, 1);

    /// <summary>
    /// Keyed by load address without extension, such as cloth/hat. It is concurrent because loads
    /// may look into it away from the main thread.
    /// </summary>
    private readonly ConcurrentDictionary<string, TaskCompletionSource> _held = [];

    protected DollTest()
    {
        // The cloth files can be empty, since the loader goes by their address and name and
        // doesn't read them.
        Engine.Assets.Loaders.Add(LoadCloth, ".cloth");
        // Loads must be able to stay open while frames run, or a held texture could not be
        // observed as missing.
        Engine.Assets.WaitsForLoads = false;
        // The file for torn has to exist so that its load gets as far as the loader, which then
        // throws.
        foreach (string cloth in (string[])["hat", "coat", "torn", "body"]) Write($"cloth/{cloth}.cloth", "");
        // These two materials name no texture; it comes from the address in the doll's managed
        // materials. The body names its own and so needs no managed entry.
        foreach (string page in (string[])["hat", "coat"]) Write($"page/{page}.json", """{ "data": "Material", "fields": { "shader": "Sprite" } }""");
        Write("page/body.json", """{ "data": "Material", "fields": { "shader": "Sprite", "textures": { "_MainTex": "cloth/body" } } }""");
        foreach ((string look, string colour) in ((string, string)[])[("red", "#ff0000"), ("blue", "#0000ff")])
        {
            // With two dollar signs only doubled braces are filled in, so the single braces of the
            // JSON stay as they are.
            Write($"look/{look}.json", $$"""
                { "data": "MaterialSettings", "fields": { "settings": [ { "name": "_Dye", "type": "Color", "colorValue": "{{colour}}" } ] } }
                """);
        }

        // The skins hat and coat hold just their own attachment, and bare holds the body. The
        // order of the slots gives the order of names in Shown. Each animation keeps the arm at
        // its own constant angle, 10, 40 or 20, so the angle tells which one plays.
        Write("bones.json", """
            { "data": "SkeletonData", "fields": {
              "pages": { "body": { "material": "page/body", "size": [8, 8] }, "hat": { "material": "page/hat", "size": [8, 8] }, "coat": { "material": "page/coat", "size": [8, 8] } },
              "regions": { "body": { "page": "body", "rect": [0, 0, 8, 8] }, "hat": { "page": "hat", "rect": [0, 0, 8, 8] }, "coat": { "page": "coat", "rect": [0, 0, 8, 8] } },
              "bones": [ { "name": "body" }, { "name": "arm", "parent": "body" } ],
              "slots": [ { "name": "body", "bone": "body", "attachment": "body" }, { "name": "hat", "bone": "body", "attachment": "hat" }, { "name": "coat", "bone": "arm", "attachment": "coat" } ],
              "skins": { "default": { "body": { "body": {} } }, "bare": { "body": { "body": {} } }, "hat": { "hat": { "hat": {} } }, "coat": { "coat": { "coat": {} } } },
              "animations": {
                "idle": { "length": 2, "bones": { "arm": { "rotation": { "keys": [[0, 10]] } } } },
                "wave": { "length": 2, "bones": { "arm": { "rotation": { "keys": [[0, 40]] } } } },
                "blink": { "length": 0.25, "bones": { "arm": { "rotation": { "keys": [[0, 20]] } } } }
              } } }
            """);
        // The group empty has no parts on purpose, to provoke a refusal. The group stiff turns the
        // arm to 90 degrees, an angle that no animation here uses.
        Write("doll.json", """
            { "object": { "components": { "ActorControllerSpine": {
                "talkingAnimation": "wave", "mixInDuration": 0.2, "mixOutDuration": 0.2, "mixBlendDuration": 0.2,
                "skinGroups": [ { "name": "cloth", "parts": ["hat", "coat"], "options": ["look/red", "look/blue"] }, { "name": "empty" } ],
                "boneOverrideGroups": [ { "name": "stiff", "boneOverrides": [ { "utilityBone": "#arm:BoneFollower", "overrideRotation": true, "rotation": [0, 0, 90], "scale": [1, 1, 1] } ] } ],
                "managedMaterials": [
                  { "parts": ["hat"], "original": "page/hat", "mainTextureAddress": "cloth/hat" },
                  { "parts": ["coat"], "original": "page/coat", "mainTextureAddress": "cloth/coat" } ] } },
              "children": [
                { "id": "view", "name": "view", "components": { "SkeletonView": { "data": "bones" } } },
                { "id": "arm", "name": "arm", "components": { "BoneFollower": { "view": "#view:SkeletonView", "boneName": "arm" } } } ] } }
            """);
    }

    protected override IReadOnlyList<Assembly> Components => [typeof(ActorController).Assembly];

    /// <summary>
    /// Loaded on first use and then kept for the test, so files or settings changed before that
    /// still count.
    /// </summary>
    protected SceneObject Template => field ??= Engine.Assets.Load<SceneObject>("doll").Wait()!;

    protected ActorControllerSpine MakeDoll() => Template.Copy(default, System.Numerics.Quaternion.Identity).Get<ActorControllerSpine>()!;

    /// <summary>From now on, the texture doesn't come before <see cref="LetGo"/>.</summary>
    protected void Hold(string cloth) => _held.TryAdd($"cloth/{cloth}", new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously));

    protected void LetGo(string cloth)
    {
        // The entry is removed before it is completed, so later loads of that cloth don't wait. A
        // name that isn't held is ignored. The waiting load goes on asynchronously and not inside
        // this call, so tests run frames until its effect shows.
        if (_held.TryRemove($"cloth/{cloth}", out TaskCompletionSource? held)) held.SetResult();
    }

    /// <summary>The slots that something is drawn for.</summary>
    protected static string Shown(ActorControllerSpine doll) =>
        string.Join(' ', doll.skeleton!.Skeleton!.Slots.Where(slot => slot.Attachment is not null).Select(slot => slot.Data.Name));

    /// <summary>
    /// Throws unless exactly one managed entry lists the part.
    /// </summary>
    protected static ManagedMaterial Managed(ActorControllerSpine doll, string part) =>
        doll.ManagedMaterials.Single(managed => managed.Parts.Contains(part));

    /// <summary>
    /// Reads the doll's own override and not the original material, which is shared between copies.
    /// </summary>
    protected static Texture? Texture(ActorControllerSpine doll, string part) => Managed(doll, part).Override!.MainTexture;

    protected static Colour Dye(ActorControllerSpine doll, string part) => Managed(doll, part).Override!.GetColour("_Dye");

    /// <summary>
    /// Rounded to two decimals so that tests can compare with whole degrees exactly.
    /// </summary>
    protected static float AngleOf(ActorControllerSpine doll) => MathF.Round(doll.skeleton!.Skeleton!.FindBone("arm")!.Rotation, 2);

    private async Task<Texture> LoadCloth(AssetLoad load)
    {
        // The hold is looked up once, at the start: a load that is already past this line isn't
        // stopped by a later Hold.
        if (_held.TryGetValue(load.Address, out TaskCompletionSource? held)) await held.Task;
        await load.ToMain();
        // The texture is named after its file, such as hat.cloth, which is how tests tell textures
        // apart. For torn the error comes after the awaits, so it surfaces as a failed task.
        return load.Address == "cloth/torn" ? throw new InvalidOperationException("It is torn.") : new Texture(1, 1) { Name = load.FileName };
    }
}
