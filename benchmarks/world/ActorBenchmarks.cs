/*
 * Measures 100 animated skeletons in a running engine, with actor controllers and as bare views,
 * and tests that changing clothes doesn't pile up resources. SetUp writes materials, pictures and
 * a skeleton into a temporary folder, starts the engine on it and passes each view to a delegate,
 * which makes it an actor or only plays its animations. Each benchmark has its own setup, chosen
 * by Target. Clothes builds on the actors' setup and adds a second figure made of meshes.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Text.Json;
using BenchmarkDotNet.Attributes;
using CV.Engine;
using CV.MayaSkinData;
using CV.Praxel;
using CV.Spine;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Stage.Platform;
using Stage.Skeletons;

namespace Lyrra.Benchmarks;

/// <summary>
/// A frame of 100 skeletal actors that face a moving target and talk, beside bare views that play the same. Targets: at most 1.15 times as
/// long, and no allocation. 1,000 changes of clothes have to end with as many textures, materials and load handles as the first three.
/// </summary>
[MemoryDiagnoser]
public class ActorBenchmarks
{
    private const int Actors = 100, Bones = 30;

    private static readonly string[][] _outfits = [["hat"], ["coat"], ["hat", "coat"]];

    private Engine _engine = null!;
    private Transform _target = null!;
    private ActorControllerSpine _actor = null!;
    private ActorControllerMaya _figure = null!;
    private int _frame;

    [GlobalSetup(Target = nameof(Frame))]
    public void SetUpActors() => SetUp(view =>
    {
        // SetUp puts the view on a child of the object that holds the position, so the controller
        // goes on the parent.
        var actor = view.Transform.Parent!.SceneObject.Add<ActorControllerSpine>();
        actor.talkingAnimation = "talk";
        actor.PlayAnimation("idle");
        actor.FacingTarget = _target.SceneObject;
        actor.IsTalking = true;
        // Overwritten for each view, so the last of the 100 actors is the one that Clothes
        // dresses.
        _actor = actor;
    });

    [GlobalSetup(Target = nameof(BareViews))]
    public void SetUpViews() => SetUp(view =>
    {
        // The two animations run on tracks of their own, so they play at the same time, as idle
        // and talk do for the actors.
        view.State!.SetAnimation(0, "idle", loop: true);
        view.State.SetAnimation(2, "talk", loop: false);
    });

    [GlobalSetup(Target = nameof(Clothes))]
    public void SetUpClothes()
    {
        SetUpActors();
        // The body keeps the texture from its file; only hat and coat are left to be managed.
        Material[] cloth = [.. _actor.skeleton!.Replacements.Keys.Where(material => material.Name != "body")];
        // The addresses, hat-cloth and coat-cloth, are those of the pictures that SetUp writes,
        // and the part names are those of the skins in Describe.
        _actor.ManagedMaterials = [.. cloth.Select(material => new ManagedMaterial(material) { MainTextureAddress = $"{material.Name}-cloth", Parts = [material.Name] })];
        // Made anew, the view gives the actor another skeleton to dress.
        _actor.skeleton.Initialize(overwrite: true);

        SceneObject figure = _engine.Scenes.Create("figure");
        foreach (string mesh in _outfits[2]) _engine.Scenes.Create(mesh).Add<SkinnedMeshRenderer>().Transform.Parent = figure.Transform;
        _figure = figure.Add<ActorControllerMaya>();
        _figure.defaultMaterial = cloth[0];
        // The group's name and a part's name make up the path that Clothes passes to ApplySkin,
        // such as wear/hat.
        _figure.skinPartGroups = [new MayaSkinPartGroup { Name = "wear", parts = [.. _outfits[2].Select(mesh => new MayaSkinPart
        {
            name = mesh, assignments = [new MayaSkinPart.Assignment { mesh = mesh, addressableTexture = new() { address = $"{mesh}-cloth" } }],
        })] }];
        // The figure lists its records when it is switched on.
        (_figure.Enabled, _figure.Enabled) = (false, true);
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    /// <summary>
    /// Runs the very same frame as the actors, moving target included, so only the setup makes the
    /// difference.
    /// </summary>
    [Benchmark(Baseline = true)]
    public void BareViews() => Frame();

    [Benchmark]
    public void Frame()
    {
        // The target walks from 0 to 99 along the row in which the actors stand and then starts
        // over, so actors find it now on one side, now on the other.
        _target.Position = new Vector3(_frame++ % Actors, 0, 1);
        _engine.Run(frames: 1);
    }

    [Benchmark]
    public void Clothes()
    {
        (int, int, int) first = default;
        // 1002 is 334 rounds of three outfits. The last change, number 1001, puts on hat and coat
        // just as number 2 did, so the two counts compare like with like.
        for (int i = 0; i < 1002; i++)
        {
            _actor.ActiveSkin = _outfits[i % _outfits.Length];
            _figure.ApplySkin([.. _outfits[i % _outfits.Length].Select(part => $"wear/{part}")]);
            // A frame between changes lets the engine act on each outfit before the next replaces
            // it.
            _engine.Run(frames: 1);
            if (i == 2) first = Count();
        }
        // Comparing alone would also pass if nothing had ever been loaded. Four handles fit hat
        // and coat on each of the two wearers.
        if (Count() != first || first.Item1 != 4) throw new InvalidOperationException($"First {first}, then {Count()}.");
    }

    private (int Handles, int Materials, int Textures) Count()
    {
        Material[] materials = [.. _actor.skeleton!.Replacements.Values, .. _figure.allRenderers.SelectMany(renderer => renderer!.SharedMaterials).OfType<Material>()];
        // Materials are counted with repeats, textures only once each.
        return (AddressablesManager.HeldCount, materials.Length, materials.Select(material => material.MainTexture).Distinct().Count());
    }

    private void SetUp(Action<SkeletonView> direct)
    {
        string folder = Directory.CreateTempSubdirectory("lyrra-").FullName;
        Directory.CreateDirectory(Path.Combine(folder, "content"));
        void Write(string name, object data) => File.WriteAllText(Path.Combine(folder, "content", name), JsonSerializer.Serialize(data));
        foreach (string page in (string[])["body", "hat", "coat"])
        {
            var textures = new Dictionary<string, string>();
            // Clothes get theirs when they are put on.
            if (page == "body") textures["_MainTex"] = "body-cloth";
            Write($"{page}.json", new { data = "Material", fields = new { shader = "Sprite", textures } });
            new Picture(1, 1).SavePng(Path.Combine(folder, "content", $"{page}-cloth.png"));
        }
        Write("bones.json", new { data = "SkeletonData", fields = Describe() });
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform(), Application = new ApplicationSettings { DataFolder = folder } });
        var camera = _engine.Scenes.Create("camera").Add<Camera>();
        camera.SceneObject.Tag = "MainCamera";
        _target = _engine.Scenes.Create("target").Transform;
        SkeletonData data = _engine.Assets.Load<SkeletonData>("bones").Wait()!;
        for (int i = 0; i < Actors; i++)
        {
            // The outer object carries the position and the inner one the skeleton, with its own
            // place kept relative to the outer.
            SceneObject place = _engine.Scenes.Create("actor"), body = _engine.Scenes.Create("body");
            place.Transform.Position = new Vector3(i, 0, 0);
            body.Transform.SetParent(place.Transform, keepWorld: false);
            var view = body.Add<SkeletonView>();
            view.Data = data;
            view.Initialize();
            // Comes after Initialize, because the delegates use the view's state and play
            // animations on it.
            direct(view);
        }
        // Lets loading and the first frames pass, so that they don't fall into the measurement.
        _engine.Run(frames: 120);
    }

    private static object Describe()
    {
        string[] pages = ["body", "hat", "coat"];
        // The second key lies at the full length, so each bone turns evenly from 0 to the given
        // degrees over the whole animation.
        object Turn(float degrees) => new
        {
            length = 1_000_000,
            bones = Enumerable.Range(0, Bones).ToDictionary(bone => $"{bone}", _ => new { rotation = new { keys = new float[][] { [0, 0], [1_000_000, degrees] } } }),
        };
        // Names a skin's slots by page and number, such as hat0 and hat1. They must match the slot
        // names below.
        Dictionary<string, object> Fill(string page, int count) => Enumerable.Range(0, count).ToDictionary(
            bone => $"{page}{bone}", _ => (object)new Dictionary<string, object> { [page] = new { } });
        // The parent of bone i is (i - 1) / 2, which makes a binary tree: 1 and 2 hang on 0, and
        // 29 hangs on 14. The slots are 30 for the body and two each for hat and coat, 34 in all.
        return new
        {
            pages = pages.ToDictionary(page => page, page => new { material = page, size = new[] { 8, 8 } }),
            regions = pages.ToDictionary(page => page, page => new { page, rect = new[] { 0, 0, 8, 8 } }),
            bones = Enumerable.Range(0, Bones).Select(i => new { name = $"{i}", parent = i == 0 ? null : $"{(i - 1) / 2}", position = new[] { 0.1f, 0 } }),
            slots = pages.SelectMany(page => Enumerable.Range(0, page == "body" ? Bones : 2)
                .Select(bone => new { name = $"{page}{bone}", bone = $"{bone}", attachment = page })),
            skins = new Dictionary<string, object> { ["default"] = Fill("body", Bones), ["hat"] = Fill("hat", 2), ["coat"] = Fill("coat", 2) },
            animations = new { idle = Turn(20), talk = Turn(50) },
        };
    }
}
