/*
 * Runs 400 seeded random steps that make, reparent, toggle, destroy and wait for objects, then
 * tears everything down and checks that no object, task, scene or claimed load remains.
 * Nothing_stays_behind writes good and broken assets, Live picks the steps, and Make builds one
 * object with a random model and a random mishap. The effects that Make installs fill _shown and
 * _started, which Live and the final checks read. References must be dropped before the last
 * unload, or its check would say nothing about leaks.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Simulation;
using Stage;
using Xunit;
using Random = System.Random;

namespace Lyrra.Tests.Presentation.Models;

/// <summary>Objects come, change and go in any order, while what they load arrives, fails or is late.</summary>
public sealed class ModelLivesTests : ModelTest
{
    /// <summary>
    /// Destroyed objects stay in this list, so later steps also act on objects that are already
    /// gone.
    /// </summary>
    private readonly List<ScriptableUXObject> _shown = [];
    private readonly List<int> _started = [];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Nothing_stays_behind(int seed)
    {
        Write("Person.json", """{ "object": { "children": [{ "name": "hand" }], "components": { "MeshRenderer": {} } } }""");
        Write("Sword.json", """{ "object": {} }""");
        // The text breaks off with braces still open, so this asset exists but can't be parsed,
        // while "Missing" has no file at all.
        Write("Broken.json", """{ "object": { "components": { "Nonsense": {} } """);
        Write("Set.json", """{ "objects": [{ "name": "root" }] }""");
        Write("BrokenSet.json", """{ "objects": [ """);
        Scene home = Engine.Scenes.Active;
        SceneObject[] before = Tops(home);
        Live(new Random(seed));
        TakeLog();

        // A DestroyEffect may throw here, and the checks below must hold even then.
        Attempt(Manager.DestroyAllUXObjects);
        Engine.Assets.WaitsForLoads = true;
        Engine.Run(frames: 10);
        Assert.Empty(Manager.GetRootUXObjects());
        Assert.Empty(ScriptableUXObject.GameObjectToScriptableUXObjectMap);
        Assert.Equal((0, 0), (Manager.Count, Manager.AsyncTaskManager.Count));
        // Exactly one start is expected for each object whose CreateEffect ran, also when that
        // effect destroyed the object or threw.
        Assert.All(_started, times => Assert.Equal(1, times));
        Assert.Equal([home], Engine.Scenes.Loaded);
        Assert.Equal(["POOL:ScriptableUXObject"], Tops(home).Except(before).Select(top => top.Name));
        GameProtoData.ClearLoadedData();
        // Together with ClearLoadedData this lets go of the test's own references before unused
        // assets are unloaded.
        _shown.Clear();
        Engine.Run(frames: 2);
        Operation<int> unloaded = Engine.Assets.UnloadUnused();
        RunUntil(() => unloaded.IsDone);
        // A Sword that was still held would be done at once, so an unfinished load shows that it
        // was really let go.
        Assert.False(Engine.Assets.Load<SceneObject>("Sword").IsDone, "A load is still claimed.");
        Engine.Run(frames: 2);
        TakeLog();
    }

    private static SceneObject[] Tops(Scene scene) => [.. scene.Tops.Select(top => top.SceneObject)];

    private static void Attempt(Action action)
    {
        try
        {
            action();
        }
        catch (InvalidOperationException)
        {
        }
    }

    /// <summary>
    /// Kept out of line so that its locals don't linger in the caller's frame while the caller
    /// checks for leftovers.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private void Live(Random random)
    {
        for (int step = 0; step < 400; step++)
        {
            Engine.Assets.WaitsForLoads = random.Next(4) == 0;
            ScriptableUXObject? any = _shown.Count == 0 ? null : _shown[random.Next(_shown.Count)];
            switch (random.Next(8))
            {
                case 0 or 1:
                    Attempt(() => Make(random));
                    break;
                case 2:
                    // With nothing shown yet, any is null and the right side isn't evaluated, so
                    // the empty list isn't indexed. The pick may be the object itself, and a
                    // refusal by InvalidOperationException is swallowed.
                    Attempt(() => any?.Parent = random.Next(3) == 0 ? null : _shown[random.Next(_shown.Count)]);
                    break;
                case 3:
                    any?.Active.Set(!any.Active.Get());
                    break;
                case 4:
                    any?.Visible = random.Next(2) == 0;
                    break;
                case 5:
                    Attempt(() => any?.Destroy());
                    break;
                default:
                    Engine.Run(frames: random.Next(1, 4));
                    break;
            }
        }
    }

    private void Make(Random random)
    {
        string? Pick(params string?[] names) => names[random.Next(names.Length)];
        // Drawn once per object: 0 destroys it while it is being created, 1 makes its creation
        // throw, 2 makes its destruction throw, and the other nine values do nothing.
        int fate = random.Next(12);
        var model = new ProtoModel
        {
            Prefab = Pick("Person", "Person", "Broken", "Missing", null),
            Pool = random.Next(2) == 0,
            Attachments = new() { ["a"] = new() { Name = "a", Prefab = Pick("Sword", "Missing"), Bone = "hand" } },
        };
        if (random.Next(4) == 0) (model.Scenes, model.Root) = ([Pick("Set", "BrokenSet", "Missing")!], Pick("root", null));
        var proto = new ProtoUX
        {
            Name = "person",
            Model = model,
            CreateEffect = CallEffect.Block(scope =>
            {
                var shown = (ScriptableUXObject)scope!.ScriptGetOrDefault<UXObject>("this")!;
                _shown.Add(shown);
                // The slot is fixed now because _started keeps growing before OnStart runs.
                int place = _started.Count;
                _started.Add(0);
                shown.OnStart += () => _started[place]++;
                if (fate == 0) shown.Destroy();
                if (fate == 1) throw new InvalidOperationException("It can't be made");
            }),
            DestroyEffect = CallEffect.Block(_ =>
            {
                if (fate == 2) throw new InvalidOperationException("It can't go");
            }),
        };
        ScriptableUXObject.Create(Manager, _shown.Count > 0 && random.Next(2) == 0 ? _shown[^1] : null, proto, null, null);
    }
}
