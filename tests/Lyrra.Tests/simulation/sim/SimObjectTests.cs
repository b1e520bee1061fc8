using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Terms;
using Sim = CV.Ivra.Simulation;

namespace Lyrra.Tests.Simulation;

[Collection("Loaded data")]
public sealed class SimObjectTests : IDisposable
{
    private static readonly DateTime Start = new(2030, 1, 1);

    private readonly ProtoSimObject _rat = new() { Name = "rat", ProtoID = 1 };
    private readonly ProtoSimObject _dice = new()
    {
        Name = "dice",
        ProtoID = 2,
        Params = new() { ["sides"] = Value(1_000_000), ["roll"] = Call("irange", 1, Name("sides")), ["twice"] = Name("params")["roll"] * 2 },
    };
    private readonly List<string> _log = [];
    private Sim _sim;

    public SimObjectTests()
    {
        GameProtoData.LoadData("test", new GameProtoData { ProtosByID = new() { [1] = _rat, [2] = _dice } });
        _sim = new Sim();
        _sim.UpdateTo(Start);
        _sim.SetupRandomSeed(1);
        Watch(_sim);
    }

    public void Dispose() => GameProtoData.ClearLoadedData();

    [Fact]
    public void Objects_are_told_of_when_they_are_complete_and_ids_start_again_when_all_are_gone()
    {
        Assert.Equal("!sim_.Processing", Assert.Throws<InvalidOperationException>(() => Make()).Message);
        _sim.Process(() =>
        {
            SimObject mother = Make(), child = Make(mother), other = Make();
            Assert.Equal("+1 +2 +3", Log());
            Assert.Equal([mother, other], _sim.Roots);
            Assert.Equal((mother, true, false), (child.Parent, mother.IsAncestorOf(child), child.IsAncestorOf(mother)));
            Assert.Same(child, child.Context!["rat"]);
            Assert.Same(other, mother.Context!.With("rat", other).ScriptGet("rat"));

            int fired = 0;
            child.Token!.OnInvoke(new Operation(() => fired++));
            mother.Remove();
            Assert.Equal(("-1 -2", 1, "SimObject:2 rat<removed>"), (Log(), fired, child.ToString()));
            Assert.Equal("+4", Log(() => Make()));
            other.Remove();
            _sim.GetSimObjectByID(4)!.Remove();
            Assert.Equal("-3 -4 +1", Log(() => Make()));
        });
    }

    [Fact]
    public void A_rule_can_leave_nothing_below_an_object_that_goes()
    {
        _sim.Process(() =>
        {
            SimObject nest = Make();
            Make(nest);
            _sim.OnSimObjectRemoved += gone => _sim.CreateSimObject(null, _rat, gone.Parent);
            nest.Remove();
            Assert.Equal(_sim.Roots, _sim.SimObjectsByID!.Values);
        });
    }

    [Fact]
    public void A_new_object_goes_with_its_parent()
    {
        _sim.Process(() =>
        {
            SimObject trap = Make();
            _sim.OnSimObjectAdded += _ => trap.Remove();
            Assert.Equal((false, 0), (Make(trap).IsAlive, _sim.SimObjectsByID!.Count));
        });
    }

    [Fact]
    public void Lifetimes_replace_each_other()
    {
        _sim.Process(() =>
        {
            SimObject one = Make();
            Assert.True(_sim.SetSimObjectLifetime(one, TimeSpan.FromSeconds(5)));
            Assert.True(_sim.SetSimObjectLifetime(one, TimeSpan.FromSeconds(2)));
            Assert.Equal((Start.AddSeconds(2), Start.AddSeconds(2)), (_sim.GetQueuedRemovalTime(one), _sim.NextCommandTime));
            Assert.Null(_sim.CreateSimObject(TimeSpan.Zero, _rat));
            one.Remove(null, Start.AddSeconds(3), TimeSpan.FromSeconds(9));
            Assert.False(_sim.SetSimObjectLifetime(Make(), TimeSpan.Zero));
            SimObject gone = _sim.CreateSimObject(TimeSpan.FromSeconds(1), _rat)!;
            gone.Remove();
            Assert.False(_sim.SetSimObjectLifetime(gone, TimeSpan.FromSeconds(1)));
        });
        Assert.Equal("+1 +2 -2 +3 -3", Log());
        Assert.Equal(Start.AddSeconds(3), _sim.NextCommandTime);
        _sim.UpdateTo(Start.AddSeconds(3));
        Assert.Equal("-1", Log());
        Assert.Null(_sim.NextCommandTime);
    }

    [Fact]
    public void An_object_that_comes_later_needs_its_parent()
    {
        var later = new Schedule { In = TimeSpan.FromSeconds(1), For = TimeSpan.FromSeconds(1) };
        _sim.Context.Set("proto_data", GameProtoData.LoadedData);
        _sim.Process(() =>
        {
            SimObject mother = Make(), gone = Make();
            Assert.Null(_sim.ScheduleSimObject(later, _rat, mother, new() { ["friend"] = _dice }));
            _sim.ScheduleSimObject(later, _rat, gone, null);
            gone.Remove();
            Assert.Contains("nameless", Assert.Throws<InvalidOperationException>(
                () => _sim.ScheduleSimObject(later, new ProtoSimObject { Name = "nameless" }, null, null)).Message);
        });
        Assert.Equal("+1 +2 -2", Log());
        SaveAndLoad();
        _sim.Context.Set("proto_data", GameProtoData.LoadedData);
        _sim.UpdateTo(Start.AddSeconds(1));
        Assert.Equal("+3", Log());
        Assert.Same(_dice, _sim.GetSimObjectByID(3)!.Params!["friend"].UnwrapGettable());
        Assert.Equal([3], _sim.GetSimObjectByID(1)!.Children.Select(child => child.InstanceID));
        _sim.UpdateTo(Start.AddSeconds(2));
        Assert.Equal("-3", Log());

        // When ids start again, the next object has the id of the parent.
        _sim.Process(() =>
        {
            _sim.ScheduleSimObject(later, _rat, _sim.GetSimObjectByID(1), null);
            _sim.GetSimObjectByID(1)!.Remove();
            Make();
        });
        _sim.UpdateTo(Start.AddSeconds(9));
        Assert.Equal("-1 +1", Log());
    }

    [Fact]
    public void Parameters_are_what_can_be_saved_of_them()
    {
        var hp = new VarValue<long>(12, null);
        var plain = new List<object?> { 1L, "a" };
        var live = new ListValue(new List<object?> { 1L, plain }, null);
        var rat = new SerializableProtoReference(_rat);
        Assert.Same(plain, Sim.Sanitize(plain));
        var copy = (object?[])Sim.Sanitize(live)!;
        live.Get()!.Add(2L);
        plain.Add("b");
        Assert.Equal([1L, new object?[] { 1L, "a" }], copy);
        Assert.Equal([rat, 12L], (object?[])Sim.Sanitize(new List<object?> { _rat, hp })!);
        Rows.AreEqual(
            (12L, Sim.Sanitize(hp)),
            (rat, Sim.Sanitize(_rat)),
            (false, Sim.SanitizeParams(new() { ["a"] = 1L, ["b"] = plain, ["c"] = rat, ["d"] = null }, false)),
            (true, Sim.SanitizeParams(new() { ["a"] = new Dictionary<string, object?> { ["x"] = hp } }, false)));
        Assert.Equal("ProtoBase Param: ", Error(() => Sim.Sanitize(new ProtoEffect()))[..17]);
        Assert.StartsWith("Error Sanitizing Param a (", Error(() => Sim.SanitizeParams(new() { ["a"] = new ProtoEffect() }, true)));
        var same = new Dictionary<object, object?> { [_rat] = 1L, [rat] = 2L };
        Assert.StartsWith("Dictionary collision sanitizing params, key: ", Error(() => Sim.Sanitize(same)));
    }

    [Fact]
    public void A_parameter_that_cannot_be_saved_is_left_out()
    {
        _sim.Process(() => SimObject.Create(_sim, null, _rat, new() { ["f"] = (Func<int>)(() => 1), ["hp"] = 3L }));
        using (var log = new LogLines())
        {
            SaveAndLoad();
            Assert.Single(log);
        }
        Assert.Equal(["hp"], _sim.GetSimObjectByID(1)!.Params!.Keys);
    }

    [Fact]
    public void A_default_that_draws_does_so_once()
    {
        _sim.Process(() => SimObject.Create(_sim, null, _dice, null));
        Dictionary<string, object?> first = _sim.GetSimObjectByID(1)!.Params!;
        long seed = _sim.Rand!.CurrentSeed;
        Assert.Equal(first["twice"], ScriptConvert.Convert<long>(first["roll"]) * 2);
        SaveAndLoad();
        Assert.Equal(first, _sim.GetSimObjectByID(1)!.Params!);
        Assert.Equal(seed, _sim.Rand!.CurrentSeed);
    }

    [Fact]
    public void A_copy_shares_what_is_not_below_the_original()
    {
        _sim.Process(() =>
        {
            SimObject mother = Make(), rat = Make();
            SimObject bow = SimObject.Create(_sim, mother, _rat, null);
            SimObject arrow = SimObject.Create(_sim, bow, _dice, new() { ["target"] = rat, ["bow"] = bow });
            Log();
            SimObject copy = bow.Clone(null)!, copiedArrow = copy.Children.First!.Value;
            Assert.Equal("+5 +6", Log());
            Assert.Equal([bow, copy], mother.Children);
            Assert.Same(rat, copiedArrow.Param<SimObject>("target"));
            Assert.Same(copy, copiedArrow.Param<SimObject>("bow"));
            Assert.Equal(arrow.Params!["roll"], copiedArrow.Params!["roll"]);
            Assert.Equal([mother, rat], _sim.Roots);

            // A copy of a copy must not bring all roots with it.
            rat.Clone(null)!.Clone(null);
            Assert.Equal((8, 4), (_sim.SimObjectsByID!.Count, _sim.Roots.Count));
            copy.Remove();
            Assert.Equal("+7 +8 -5 -6", Log());
            Assert.Equal([bow], mother.Children);
        });
        SaveAndLoad();
        Assert.Equal((6, 4), (_sim.SimObjectsByID!.Count, _sim.Roots.Count));
    }

    private SimObject Make(SimObject? parent = null) => SimObject.Create(_sim, parent, _rat, null);

    private Sim Watch(Sim sim)
    {
        sim.Context.Import(new RandContext(sim.Rand!));
        sim.OnSimObjectAdded += one => _log.Add($"+{one.InstanceID}{(one.Context is null ? "?" : "")}");
        sim.OnSimObjectRemoved += one => _log.Add($"-{one.InstanceID}");
        return sim;
    }

    private void SaveAndLoad()
    {
        byte[] saved = CVSerializer.Serialize(_sim, SerializableTypes.Instance)!;
        _sim = Watch(CVDeserializer.Deserialize<Sim>(saved, SerializableTypes.Instance)!);
        _sim.PostDeserialize();
        Assert.Equal(saved, CVSerializer.Serialize(_sim, SerializableTypes.Instance));
    }

    private string Log(Action? action = null)
    {
        action?.Invoke();
        string text = string.Join(' ', _log);
        _log.Clear();
        return text;
    }

    private static string Error(Action action) => Assert.Throws<InvalidOperationException>(action).Message;

    private sealed class Operation(Action action) : ICallbackOperation
    {
        public void Execute() => action();

        public bool IsValid() => true;
    }
}
