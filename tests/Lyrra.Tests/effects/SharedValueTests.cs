using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using CV.Server;
using Lyrra.Tests.Simulation;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation;

/// <summary>Guilds share their gold through a server, which knows them by their names.</summary>
[Collection("Loaded data")]
public sealed class SharedValueTests : EffectTest, IRequestFactory, IUserRequestProcessor, IServerActionHandler, ValueCollection.ISharedValuesRegistry, IDisposable
{
    private static readonly ProtoValueCollection _guild = new()
    {
        SharedSchemaID = 12, SharedKey = Value("guild ") + Name("params")["name"], SharedKeyParams = new() { ["name"] = Name("name") },
        SharedLifetime = Value(90.7), Values = new() { ["gold"] = new ProtoVarValue { Value = Value(5) } },
    };

    private readonly List<string> _sent = [];
    private Action<Response?>? _answer;

    public SharedValueTests()
    {
        GameProtoData.LoadData("test", new GameProtoData { SharedValueCollections = new() { [12] = _guild } });
        Scope.Set(RequestEffect.FactoryKey, this).Set(RequestEffect.ProcessorKey, this).Set(IServerActionHandler.Key, this);
        ISharedValue[] guilds = [.. new[] { "a", "b", "c" }.Select(name =>
        {
            var owner = new ValueCollection();
            owner.Initialize(
                new Dictionary<string, IProtoValue> { ["guild"] = _guild }, Context.Create(ScriptFunctions.Context).Set("shared_value_registry", this).Set("name", name));
            return (ISharedValue)owner["guild"];
        })];
        Scope.Set("guilds", guilds).Set("own", guilds[0]).Set("others", guilds[1..]);
    }

    public void Dispose() => GameProtoData.UnloadData("test");

    void ValueCollection.ISharedValuesRegistry.RegisterSharedValues(int key, ValueCollection values_)
    {
    }

    Request IRequestFactory.CreateRequest(
        string? host, string endpoint, Dictionary<string, string>? headers, Dictionary<string, string>? fields, object? body, Request.Verb verb)
    {
        _sent.Add($"{endpoint} {string.Join(' ', fields!.Select(field => $"{field.Key}={field.Value}"))}");
        return new Request("https://own.example", endpoint, verb);
    }

    bool IRequestFactory.Serves(Uri address) => true;

    void IUserRequestProcessor.ProcessUserRequest(UserRequestType type, Request request, Action<Response?>? callback) => _answer = callback;

    void IServerActionHandler.PublishServerAction(string name, Dictionary<string, object?>? payload, bool dependent) =>
        _sent.Add($"{name} {dependent} {Json.Write(payload, GameJson.CustomSerializer)}");

    private static ProtoSharedValueOperation Donation() => new()
    {
        ID = 7, Name = "donate", Lock = new() { ["own"] = Name("own") }, Fetch = new() { ["others"] = Name("others") },
        Params = new() { ["amount"] = Value(1), ["twice"] = Name("amount") * 2 }, DecodeParams = new() { ["limit"] = Value(9) },
        Requirements = [new() { Expression = Name("amount") <= Name("limit"), Message = Value("Too much") }],
        Effects = [Effects.Make<ModifyEffect>(("Value", Name("own")["gold"]), ("Add", Name("amount") + Name("others")[1]["gold"]))],
    };

    private Dictionary<string, object?> Decode(int amount)
    {
        var request = new Dictionary<string, object?>
        {
            ["id"] = 7, ["params"] = new Dictionary<string, object?> { ["amount"] = amount, ["limit"] = 1000 },
            ["key_params"] = Donation().EvaluateValueSharedKeyParams(Scope),
        };
        return Donation().Decode(request, null, null);
    }

    [Fact]
    public void An_operation_is_decoded_to_the_keys_of_its_values()
    {
        Dictionary<string, object?> decoded = Decode(3);
        string TextOf(string name) => Json.Write(decoded[name]);
        Assert.Equal(("7", "shared_values"), (decoded["id"], decoded["session_data_key"]));
        Assert.Equal("""["guild b","guild c"] {"guild a":90} {"guild b":0,"guild c":1}""", $"{TextOf("fetch")} {TextOf("lock")} {TextOf("indices")}");
        Assert.Equal("""{"guild b":"others","guild c":"others","guild a":"own"}""", TextOf("names"));
        Assert.Equal("""{"limit":9,"amount":3}""", TextOf("params"));

        Dictionary<string, object?> bare = new ProtoSharedValueOperation().Decode([], null, null);
        Assert.Equal((null, null, "{}"), (bare["fetch"], bare["lock"], Json.Write(bare["names"])));
    }

    [Theory]
    [InlineData(3, """{"failed":false,"session_data_keys":["guild a","guild b","guild c"]} guild a: 28""")]
    [InlineData(10, """{"failed":true,"session_data_keys":["guild a","guild b","guild c"],"results":{"shared_value_error":{"op":"donate","errors":["Too much"]}}} """)]
    public void A_server_changes_what_is_locked_if_it_may(int amount, string expected)
    {
        string twenty = CVSerializer.SerializeAndBase64Encode(new Dictionary<string, object?> { ["gold"] = 20L }, SerializableTypes.Instance);
        var records = new Dictionary<string, object?> { ["guild a"] = null, ["guild b"] = "", ["guild c"] = twenty };
        Dictionary<string, object?> result = Donation().Execute(Decode(amount), records, null, null);
        result.Remove("modified", out object? modified);
        IEnumerable<string> changed = (modified as Dictionary<string, object?> ?? []).Select(pair =>
            $"{pair.Key}: {CVDeserializer.Base64DecodeAndDeserialize<Dictionary<string, object?>>((string)pair.Value!, SerializableTypes.Instance)!["gold"]}");
        Assert.Equal(expected, $"{Json.Write(result)} {string.Join(' ', changed)}");
    }

    [Fact]
    public void What_is_only_read_stays_as_it_is()
    {
        ProtoSharedValueOperation operation = Donation();
        operation.Effects = [Effects.Make<ModifyEffect>(("Value", Name("others")[0]["gold"]), ("Add", 1))];
        var records = new Dictionary<string, object?> { ["guild a"] = null, ["guild b"] = null, ["guild c"] = null };
        Assert.StartsWith("Failed to Modify others[0].gold", MessageOf(() => operation.Execute(Decode(1), records, null, null)));
        (operation.Effects, operation.Return) = (null, Name("own"));
        Assert.Equal("""{"failed":false,"session_data_keys":["guild a"]}""", Json.Write(operation.Execute(Decode(1), records, null, null)));
        operation.Return = Null;
        Assert.Equal("""{"failed":false,"session_data_keys":[]}""", Json.Write(operation.Execute(Decode(1), records, null, null)));
        records["stranger"] = null;
        Assert.Equal("No name found for key: stranger", MessageOf(() => operation.Execute(Decode(1), records, null, null)));
    }

    [Fact]
    public void The_player_s_side_asks_the_server_and_a_simulation_tells_it()
    {
        var modify = new ModifySharedValuesEffect
        {
            Operation = Donation(), Params = new() { ["amount"] = Value(2.5) }, OnSucceed = new ProtoEffect { Name = "yes", Effects = [NoteOf("response")] },
            OnFail = new ProtoEffect { Name = "no", Effects = [NoteOf("error")] },
        };
        Run(modify, Note("on"));
        Assert.Equal("on", Read());
        Assert.StartsWith("""/game/shared/execute payload={"id":7,"params":{"amount":2.5,"twice":5},"key_params":{"names":{""", _sent[0]);
        Assert.EndsWith("user=false", _sent[0]);
        _answer!(new Response(null, null, null, "500 Broken"));
        _answer(new Response(null, """{"n": 1}""", new Dictionary<string, string> { ["a"] = "b" }, null));
        Assert.Matches("Broken.*n.*1", Read());

        Scope.Set("value_scope", "SIM").Set("sim", new ScriptedSim(new ProtoSimulation { Name = "sim" }, new DateTime(2030, 1, 1)));
        modify.Operation = new ProtoSharedValueOperation { ID = 8 };
        Run(modify);
        Assert.StartsWith("""modify_shared_state True {"id":"8",""", _sent[1]);
    }

    [Fact]
    public void An_answer_counts_also_after_the_end_of_the_block_that_asked()
    {
        var modify = new ModifySharedValuesEffect { Operation = new ProtoSharedValueOperation(), OnSucceed = new ProtoEffect { Name = "yes", Effects = [Note("done")] } };
        Run(new SerialEffect { TaskID = Value("id"), Effects = [modify] });
        After(0);
        _answer!(new Response(null, "{}", new Dictionary<string, string> { ["a"] = "b" }, null));
        Assert.Equal("done", After(0));
    }

    [Fact]
    public void Shared_values_are_fetched_again()
    {
        Run(new RefreshSharedValuesEffect { Values = Optional(Name("nobody")), Effects = [NoteOf("response")] });
        Assert.Equal(("<null>", 0), (Read(), _sent.Count));
        Assert.StartsWith("Unable to find values", MessageOf(() => Run(new RefreshSharedValuesEffect())));
        Run(new RefreshSharedValuesEffect { Values = Name("own"), Effects = [Note("there")] });
        var own = (ISharedValue)Scope.ScriptGet("own")!;
        Assert.Equal($$$"""/game/fetch_session_data fetch={"shared_values":{"{{{own.SharedInstanceID}}}":[12,{"name":"a"}]}}""", _sent[0]);
        _answer!(new Response(null, "{}", new Dictionary<string, string> { ["a"] = "b" }, null));
        Assert.Equal("there", After(0));
        Assert.Equal("guild a", Assert.Single(SharedValues.DecodeKeys(Scope, new[] { own }.GetSharedKeyParams()!)).Value);
    }
}
