using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Tests.Simulation.RandomTableTests;
using Random = CV.Core.Random;

namespace Lyrra.Tests.Simulation;

public class KarmaTests
{
    private const string Stored =
        "BAMA/n50KkKUQc4bQ6FoAAACAAAABl9zdG9yZQRsb290AgAAAA4AAAAAAAEAAAAAAP//AQAAACMAAAACAAEAAQABAAAAAAEAAAAFAAAADAAAAAEAAAAFAAAAAgAAAP//AAAAAA==";

    private readonly KarmaDatastore _datastore = KarmaDatastore.Create();
    private readonly Context _scope;

    public KarmaTests() => _scope = Context.Create(ScriptFunctions.Context).Set("karma_datastore", _datastore);

    [Fact]
    public void What_was_found_comes_up_less_often_and_recovers()
    {
        ProtoRandomTable drawer = Drawer(Item("key", 3), Item("map", 3), Item("coin", 3));
        var random = new Random(7);
        Assert.Equal(
            "coin map key map coin coin key coin key key coin coin",
            string.Join(' ', Enumerable.Range(0, 12).Select(_ => NamesOf(drawer.Roll(random, _scope)).Single())));

        Rows.Fail(("InvalidOperationException", () => drawer.Roll(random, null)), ("InvalidOperationException", () => drawer.Potential(null)));
        var sim = Context.Create().Set("sim", Context.Create().Set("karma_datastore", _datastore));
        Assert.Single(drawer.Roll(random, sim)!);
    }

    [Fact]
    public void Weights_fall_to_one_recover_by_half_and_start_anew()
    {
        ProtoRandomItem a = Item("a"), b = Item("b"), c = Item("c");
        StandardKarmaSystem system = StandardKarmaSystem.Instance;
        var state = new KarmaState("k");
        WeightedItem[] two = [new(a, 3), new(b, 9)], three = [.. two, new(c, 3)];
        string Weights() => string.Join(' ', state.Weights.Values);

        system.PrepareWeights(null, state, two);
        system.ApplySelectionConsequences(null, state, new(a, 3));
        system.ApplySelectionConsequences(null, state, new(b, 6));
        Assert.Equal("2 5", Weights());
        system.PrepareWeights(null, state, two);
        Assert.Equal("2 5", Weights());
        system.PrepareWeights(null, state, three);
        Assert.Equal(("3 7", 3), (Weights(), state.SeenEntries.Count));
        system.VersionWeights(null, state, [a, c]);
        Assert.Equal(("3", 2), (Weights(), state.SeenEntries.Count));
        system.ApplySelectionConsequences(null, state, new(a, 1));
        Assert.Equal("1", Weights());
        system.ApplySelectionConsequences(null, state, new(c, 2));
        Assert.Equal("", Weights());
    }

    [Fact]
    public void The_states_of_many_tables_are_kept_and_saved()
    {
        for (int i = 0; i < 40; i++) Drawer($"table {i}", Item("a", 5), Item("b", 5)).Roll(new Random(i), _scope);
        Assert.Equal(KarmaDatastore.LoadSource.Storage, _datastore.GetCacheStatus("table 0").Location);
        Assert.Equal(15, Enumerable.Range(0, 40).Count(i => _datastore.GetCacheStatus($"table {i}").Location == KarmaDatastore.LoadSource.Cache));

        KarmaDatastore read = Copy(_datastore);
        for (int i = 0; i < 40; i++)
        {
            Assert.Equal(KarmaDatastore.LoadSource.Storage, read.LoadState($"table {i}", out KarmaState? state));
            Assert.Equal((2, 4), (state!.SeenEntries.Count, state.Weights.Values.Single()));
        }
        Assert.Equal(KarmaDatastore.LoadSource.NotFound, read.LoadState("other", out _));
        new KarmaDatastore().SaveToStore(new KarmaState("k"));
    }

    [Fact]
    public void States_keep_their_stored_form_and_damaged_ones_are_refused()
    {
        var datastore = new KarmaDatastore();
        datastore.SaveState(new KarmaState("loot", [5], new() { [5] = 2 }));
        Assert.Equal(Stored, CVSerializer.SerializeAndBase64Encode(datastore, SerializableTypes.Instance));

        Assert.Equal("00-00-00-00-00-04-00-00-00-00-00-00-00", BitConverter.ToString(Bytes(new KarmaState("k"))));
        byte[] newer = Bytes(new KarmaState("k")), longer = Bytes(new KarmaState("k", [5], new() { [5] = 2 })), weights = [.. longer];
        newer[0] = 1;
        BitConverter.GetBytes(int.MaxValue).CopyTo(longer, 1);
        BitConverter.GetBytes(int.MaxValue).CopyTo(weights, 13);
        Rows.Fail(
            ("InvalidDataException", () => Read(newer)), ("EndOfStreamException", () => Read(longer)),
            ("EndOfStreamException", () => Read(weights).Decode("k")));
    }

    [Fact]
    public void Stories_can_have_rules_of_their_own()
    {
        ProtoEffect Set(string name, Expression value) =>
            CallEffect.Block(scope => ((IValue)scope.ScriptGet(name)!).Set(value.Evaluate(scope)));
        var system = new ProtoKarmaSystem
        {
            Params = new() { ["loss"] = (Term)0.3 },
            ApplyConsequencesEffect = Set("selected_weight", Terms.Name("selected_weight") - Terms.Name("karma_system")["params"]["loss"]),
            PrepareWeightsEffect = Set("seen_entries", Terms.List(1, 2)),
        };
        var state = new KarmaState("k");
        ProtoRandomItem item = Item("a");
        system.VersionWeights(_scope, state, [item]);
        system.PrepareWeights(_scope, state, [new(item, 3)]);
        system.ApplySelectionConsequences(_scope, state, new(item, 3));
        Assert.Equal(("1 2", 2), (string.Join(' ', state.SeenEntries), state.Weights[item.KarmaIdHash]));

        system.ShouldReset = new ProtoFunc();
        Rows.Fail(("NotImplementedException", () => system.ApplySelectionConsequences(_scope, state, new(item, 3))));
        Assert.Equal(1, state.Weights[item.KarmaIdHash]);
    }

    private static ProtoRandomTable Drawer(params ProtoRandomItem[] items) => Drawer("drawer", items);

    private static ProtoRandomTable Drawer(string key, params ProtoRandomItem[] items) => new() { KarmaKey = key, Items = [.. items] };

    private static KarmaDatastore Copy(KarmaDatastore datastore) => CVDeserializer.Base64DecodeAndDeserialize<KarmaDatastore>(
        CVSerializer.SerializeAndBase64Encode(datastore, SerializableTypes.Instance), SerializableTypes.Instance)!;

    private static byte[] Bytes(KarmaState state)
    {
        var stream = new MemoryStream();
        new KarmaDatastore.EncodedKarmaState(state).Serialize(new BinaryWriter(stream));
        return stream.ToArray();
    }

    private static KarmaDatastore.EncodedKarmaState Read(byte[] bytes)
    {
        var state = new KarmaDatastore.EncodedKarmaState();
        state.Deserialize(new BinaryReader(new MemoryStream(bytes)));
        return state;
    }
}
