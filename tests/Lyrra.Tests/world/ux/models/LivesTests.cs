using System;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Simulation;
using Stage;
using Stage.Assets;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation.Models;

/// <summary>Objects come, change and go in any order, while what they need comes late, or never. Nothing of them stays.</summary>
public sealed class LivesTests : ModelTest
{
    private readonly VarValue _power = new(1L);
    private readonly List<UXObject> _all = [];
    private readonly Dictionary<UXObject, int> _starts = [];
    private readonly ScriptedSim _sim = new(new ProtoSimulation { Name = "sim" }, new DateTime(2030, 1, 1));
    private System.Random _random = new(0);
    private int _heard;

    [Fact]
    public void Nothing_of_any_life_stays()
    {
        Write("Person.json", """{ "object": { "components": { "ClipPlayer": {} }, "children": [{ "name": "hand" }] } }""");
        Write("Sword.json", """{ "object": {} }""");
        Write("Set.json", """{ "objects": [{ "name": "house", "children": [{ "name": "door" }] }] }""");
        Write("Broken.json", """{ "object": { "components": { "Nonsense": {} } """);
        Write("BrokenSet.json", """{ "objects": [ """);
        Manager.Context.Set("power", _power);
        Scene home = Engine.Scenes.Active;
        string[] before = [.. home.Tops.Select(top => top.Name), "POOL:ScriptableUXObject"];
        List<WeakReference> gone = [];
        for (int seed = 0; seed < 150; seed++)
        {
            string life = $"seed {seed}: ";
            void None(IEnumerable<object?> left) => Assert.Equal(life, life + string.Join(' ', left).Trim());
            _random = new System.Random(seed);
            ScriptedObject[] people = [Person(), Person(), Person()];
            for (int step = 0; step < 40; step++) Attempt(() => Step(people));
            None(_all.Where(shown => shown is { Destroyed: false, ScriptedObject: not null } && Manager.GetUXForSim(shown.ScriptedObject) != shown));
            if (seed % 3 == 0) Manager.CancelAll();
            Attempt(Manager.DestroyAllUXObjects);
            Engine.Run(frames: 4);
            RunUntil(() => Engine.Scenes.Loaded.Count == 1 && Manager.Count + Manager.AsyncTaskManager.Count == 0);

            None(_all.Where(shown => !shown.Destroyed || Manager.GetUX((long)shown.InstanceID) is not null));
            None(_starts.Where(entry => entry.Value != 1).Select(entry => $"{entry.Key} {entry.Value}"));
            None(people.Select(Manager.GetUXForSim));
            None(ScriptableUXObject.GameObjectToScriptableUXObjectMap.Values);
            None(Manager.Tasks.Concat(Manager.AsyncTaskManager.Tasks));
            None(home.Tops.Select(top => top.Name).Except(before));
            _heard = 0;
            Manager.Publish(new NamedEvent("ping"), GlobalScope.Instance);
            Assert.Equal((life, 0, false, home), (life, _heard, _power.OnChange.HasWork(), Engine.Scenes.Active));
            gone.AddRange(_all.Select(shown => new WeakReference(shown)));
            _all.Clear();
            _starts.Clear();
            foreach (string line in TakeLog()) Assert.Matches("Broken|Failed to|Missing|already exists|can't be moved|can't be put|Nothing", line);
        }
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        // The stack may still refer to the last ones.
        Assert.InRange(gone.Count(shown => shown.IsAlive), 0, 10);
    }

    [Fact]
    public void What_has_gone_holds_no_assets()
    {
        Write("Person.json", """{ "object": { "children": [{ "name": "hand" }] } }""");
        Write("Sword.json", """{ "object": {} }""");
        ScriptableUXObject shown = Show(new ProtoModel { Prefab = "Person", Attachments = new() { ["sword"] = new() { Name = "sword", Prefab = "Sword" } } });
        Engine.Run(frames: 5);
        WeakReference[] used = [Find("Person"), Find("Sword")];
        Unload();
        Assert.All(used, asset => Assert.True(asset.IsAlive));
        shown.Destroy();
        Engine.Run(frames: 2);
        // The stack may still refer to an asset, until other calls have passed over it.
        for (int tries = 0; tries < 20 && used.Any(asset => asset.IsAlive); tries++) Unload();
        Assert.All(used, asset => Assert.False(asset.IsAlive));
        GC.KeepAlive(shown);

        void Unload()
        {
            Operation<int> unload = Engine.Assets.UnloadUnused();
            RunUntil(() => unload.IsDone);
        }
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private WeakReference Find(string key)
    {
        AssetHandle<SceneObject> handle = Engine.Assets.Load<SceneObject>(key);
        var found = new WeakReference(handle.Wait());
        handle.Release();
        return found;
    }

    private void Step(ScriptedObject[] people)
    {
        UXObject? any = _all.Count > 0 ? _all[_random.Next(_all.Count)] : null, other = _all.Count > 0 ? _all[_random.Next(_all.Count)] : null;
        var body = any as ScriptableUXObject;
        switch (_random.Next(16))
        {
            case 0 or 1 or 2 or 3: Make(any is { Destroyed: false } && _random.Next(2) == 0 ? any : null, _random.Next(3) == 0 ? people[_random.Next(3)] : null); break;
            case 4: any?.Parent = _random.Next(3) == 0 ? null : other is { Destroyed: false } ? other : null; break;
            case 5: body?.Active.Set(!body.Active.Get()); break;
            case 6: body?.Visible = _random.Next(2) == 0; break;
            case 7: any?.Destroy(); break;
            case 8: any?.QueueAction(() => _power.Set((long)_random.Next(9))); break;
            case 9: (any?.SerialTasks ?? Manager).Wait(null, _random.Next(1, 4)); break;
            case 10: body?.GameObject?.Destroy(); break;
            case 11: Engine.Assets.WaitsForLoads = _random.Next(4) == 0; break;
            case 12: new AttachEffect { Target = Value(any), To = Value(other) }.Execute(Manager.Context); break;
            default: Engine.Run(frames: _random.Next(1, 4)); break;
        }
    }

    private void Make(UXObject? parent, ScriptedObject? scripted)
    {
        ProtoModel? model = _random.Next(8) switch
        {
            0 => null,
            1 => new() { Prefab = Pick("Nothing", "Broken", null), Pool = _random.Next(2) == 0 },
            2 => new() { Scenes = ["Set"], Root = "door" },
            3 => new() { Scenes = [Pick("Missing", "BrokenSet")!, "Set"], Prefab = Pick("Person", null) },
            4 => new() { Prefab = "Person", Attachments = new() { ["sword"] = new() { Name = "sword", Prefab = Pick("Sword", "Nothing"), Bone = "hand" } } },
            _ => new() { Prefab = "Person", Pool = true },
        };
        ProtoUX proto = new()
        {
            Name = "someone", Model = model,
            Values = new() { Values = new() { ["power"] = new ProtoMirroredValue { Name = "power", Value = Name("power") } } },
            EventHandlers = new() { EventHandlers = new() { ["ping"] = new() { Name = "ping", Scope = Name("global"), Effects = [new CallEffect(_ => _heard++)] } } },
            CreateEffect = Sometimes(), DestroyEffect = Sometimes(),
        };
        Dictionary<string, object?> parameters = new() { ["manage_tasks"] = _random.Next(3) == 0 };
        _all.Add(proto.Instantiate(scripted, parent, Manager, parameters));
    }

    private string? Pick(params string?[] names) => names[_random.Next(names.Length)];

    private ProtoEffect Sometimes()
    {
        int what = _random.Next(12);
        return CallEffect.Block(scope =>
        {
            var shown = scope.ScriptGetOrDefault<UXObject>("this")!;
            if (shown is ScriptableUXObject body && _starts.TryAdd(shown, 0)) body.OnStart += () => _starts[shown]++;
            if (what == 0) throw new InvalidOperationException("Broken");
            if (what == 1) shown.Destroy();
            if (what == 2 && _all.Count < 60) _all.Add(UXObject.Create(Manager, shown, null, null, null));
            if (what == 3) shown.QueueAction(() => _heard++);
        });
    }

    private ScriptedObject Person()
    {
        ScriptedObject? made = null;
        _sim.Process(() => made = ScriptedObject.Create(null, new ProtoScriptedObject { Name = "person" }, null, _sim, null));
        return made!;
    }

    private static void Attempt(Action action)
    {
        Exception? error = Record.Exception(action);
        if (error is not null) Assert.Matches("Broken|already exists|can't be moved", error.ToString());
    }
}
