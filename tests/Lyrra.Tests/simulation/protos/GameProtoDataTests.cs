/*
 * Checks the static registry of definition sets: which set is current, and how scripts, texts and
 * saved references look things up in it. Two sets, _a and _b, are filled by the tests and loaded
 * under names. The constructor counts change events and Dispose undoes both the subscription and
 * the loading, because this state is shared by the whole process.
 */
using System;
using CV.Core;
using CV.Ivra;
using Lyrra.Tests.Script;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

[Collection("Loaded data")]
public sealed class GameProtoDataTests : IDisposable
{
    private readonly GameProtoData _a = new(), _b = new();
    private int _changes;

    /// <summary>
    /// The event is static, so without the removal in Dispose it would keep this instance alive and
    /// go on calling it.
    /// </summary>
    public GameProtoDataTests() => GameProtoData.ProtoDataChanged += Count;

    public void Dispose()
    {
        GameProtoData.ProtoDataChanged -= Count;
        GameProtoData.ClearLoadedData();
    }

    /// <summary>
    /// The steps build on each other, so their order matters. Loading under a taken name, choosing
    /// the current set again and naming an unknown set change nothing and raise no event. Unloading
    /// "b" while "a" is current still raises one, and so does clearing when nothing is loaded.
    /// </summary>
    [Fact]
    public void The_set_that_was_loaded_or_made_current_last_is_the_current_one()
    {
        (Action Step, GameProtoData? Current, int Changes)[] steps =
        [
            (() => GameProtoData.LoadData("a", _a), _a, 1),
            (() => GameProtoData.LoadData("b", _b), _b, 2),
            (() => GameProtoData.LoadData("a", new GameProtoData()), _b, 2),
            (() => GameProtoData.MakeCurrent("b"), _b, 2),
            (() => GameProtoData.MakeCurrent("a"), _a, 3),
            (() => GameProtoData.MakeCurrent("missing"), _a, 3),
            (() => GameProtoData.UnloadData("a"), _b, 4),
            (() => GameProtoData.LoadData("a", _a), _a, 5),
            (() => GameProtoData.UnloadData("b"), _a, 6),
            (() => GameProtoData.UnloadData("b"), _a, 6),
            (() => GameProtoData.UnloadData("a"), null, 7),
            (GameProtoData.ClearLoadedData, null, 8),
        ];
        for (int i = 0; i < steps.Length; i++)
        {
            steps[i].Step();
            // The index is part of both tuples so that a failure tells which step it was.
            Assert.Equal((i, steps[i].Current, steps[i].Changes), (i, GameProtoData.LoadedData, _changes));
            // The resolver of IDs has to follow the current set, also to null when the last set is
            // gone.
            Assert.Same(GameProtoData.LoadedData, ProtoIDResolver.Resolver);
        }
    }

    [Fact]
    public void A_set_whose_name_is_taken_is_dropped_with_a_warning()
    {
        using var log = new LogLines();
        GameProtoData.LoadData("a", _a);
        GameProtoData.LoadData("a", _b);
        // The first set stays; the second is not kept under that name.
        Assert.Same(_a, GameProtoData.GetLoadedData("a"));
        Assert.Equal(["Data are already loaded as \"a\""], log);
    }

    [Fact]
    public void Scripts_read_the_current_definitions()
    {
        var scope = Context.Create(ScriptFunctions.Context);
        // With no set loaded there is nothing to add, and the same scope comes back.
        Assert.Same(scope, scope.WithProtoData());

        var sword = new ProtoIdentifiable { ProtoID = 7, Name = "sword" };
        _a.ProtosByID = new() { [7] = sword };
        _a.Extensions = new() { ["demo"] = new ProtoMap { ProtoObjects = new() { ["greeting"] = new ProtoNamed { Name = "hello" } } } };
        _a.GlobalFunctions = new() { ["cheer"] = new ProtoFunc() };
        GameProtoData.LoadData("a", _a);
        // The new scope adds proto_data and still shows what it was built on, such as x.
        IScriptInspectable? data = scope.With("x", 1).WithProtoData();
        Term protoData = Name("proto_data");
        // The first row walks from the extension demo through its map to the name of greeting. The
        // second calls a lookup by ID from a script.
        Rows.AreEqual(
            ("hello", protoData["demo"]["greeting"]["name"].AsExpression().Evaluate(data)),
            (sword, protoData["get_proto_by_id"].Call(7).AsExpression().Evaluate(data)),
            (_a.GlobalFunctions["cheer"], _a.ScriptGet("global_function_values").ScriptGet("cheer")),
            ("proto_data", _a.ScriptGet("script_names")),
            (1, data.ScriptGet("x")),
            (false, _a.ScriptTryGet("missing", out _)));
        Assert.Contains("Proto not found", Record.Exception(() => protoData["get_proto_by_id"].Call(8).AsExpression().Evaluate(data))?.ToString());
    }

    [Fact]
    public void Texts_come_from_the_current_set()
    {
        // A lookup without a loaded set gives the shared Empty text instead of failing, as does an
        // unknown key further down.
        Assert.Same(LocalizedString.Empty, GameProtoData.LocString("title"));
        var title = new LocalizedString("title_id");
        _a.Strings = new() { ["title"] = title };
        GameProtoData.LoadData("a", _a);
        Assert.Same(title, GameProtoData.LocString("title"));
        Assert.Same(title, _a.GetLocString("title"));
        Assert.Same(LocalizedString.Empty, GameProtoData.LocString("missing"));
        // Formatting keeps the ID of the text and carries the arguments along in Params, here the
        // single 3.
        LocalizedString formatted = GameProtoData.LocStringFormat("title", 3);
        Assert.Equal(("title_id", 3), (formatted.ID, Assert.Single(formatted.Params!)));
    }

    [Fact]
    public void Saved_references_find_their_definition_in_the_current_set_or_keep_its_id()
    {
        var sword = new ProtoIdentifiable { ProtoID = 7, Name = "sword" };
        string stored = Store(new SerializableProtoReference(sword));
        // Reading needs a resolver, even though the stored text holds the ID.
        Assert.Contains("ProtoIDResolver.Resolver not set", Record.Exception(() => Read(stored))?.ToString());

        GameProtoData.LoadData("b", _b);
        SerializableProtoReference unknown = Read(stored);
        // The loaded set lacks ID 7, so Proto is null, yet storing the reference again gives the
        // same text. A save made with a definition missing therefore does not lose the ID.
        Assert.Equal((null, stored, 0), (unknown.Proto, Store(unknown), unknown.GetHashCode()));
        Assert.Throws<ProtoNotFoundException>(() => ProtoIDResolver.GetProtoByID<ProtoNamed>(7));

        _a.ProtosByID = new() { [7] = sword };
        GameProtoData.LoadData("a", _a);
        SerializableProtoReference read = Read(stored);
        // Once the set has the definition, a new reading finds it. The reference equals another
        // one to the same definition and the definition itself, but not the unresolved reference
        // with the same ID.
        Assert.True(read == new SerializableProtoReference(sword) && read.Equals(sword) && read != unknown);
        Assert.Equal("sword", read.ScriptGet("name"));
        // The ID exists but belongs to a definition of another type, so this is a failed cast and
        // not a missing definition.
        Assert.Throws<InvalidCastException>(() => ProtoIDResolver.GetProtoByID<ProtoMap>(7));
    }

    private void Count() => _changes++;

    private static string Store(SerializableProtoReference reference) =>
        CVSerializer.SerializeAndBase64Encode(reference, SerializableTypes.Instance);

    private static SerializableProtoReference Read(string stored) =>
        CVDeserializer.Base64DecodeAndDeserialize<SerializableProtoReference>(stored, SerializableTypes.Instance);
}
