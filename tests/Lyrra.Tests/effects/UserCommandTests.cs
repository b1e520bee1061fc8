using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using CV.Server;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation;

[Collection("Loaded data")]
public sealed class UserCommandTests : IDisposable
{
    private readonly UserCommandProcessorRegistry _registry = new();
    private readonly List<string> _log = [];

    public UserCommandTests() => GameProtoData.LoadData("test", new GameProtoData
    {
        AnonymousSimCommands = new() { [7] = new ProtoAnonymousSimCommand { RequiresSync = Value(true) } },
    });

    public void Dispose() => GameProtoData.UnloadData("test");

    private ScriptedSim Sim(string name, int priority, params string[] commands)
    {
        var proto = new ProtoSimulation { Name = name, Commands = [] };
        foreach (string command in commands)
        {
            proto.Commands[command] = new ProtoSimCommand
            {
                Name = command, FetchParam = command == "ask" ? (Expression)Dict(("much", Name("amount") + 1)) : null, Params = new() { ["amount"] = Value(2) },
            };
        }
        var sim = new ScriptedSim(proto, new DateTime(2030, 1, 1));
        _registry.RegisterProcessor(sim, command => _log.Add($"{name}:{command.GetName()}"), priority);
        return sim;
    }

    [Fact]
    public void Commands_reach_the_simulations_that_know_them()
    {
        Sim("low", 1, "buy");
        Sim("high", 5, "buy");
        Sim("middle", 3, "buy", "ask");
        ScriptedSim active = Sim("other", 9);
        new NamedCommand("buy").ProcessInApplicableSims(_registry);
        new NamedCommand("unknown").ProcessInApplicableSims(_registry);
        Assert.Equal("high:buy middle:buy low:buy", string.Join(' ', _log));
        _log.Clear();

        var anonymous = new AnonymousActionCommand(7, null);
        Assert.StartsWith("ActiveSim not set", Assert.Throws<InvalidOperationException>(() => anonymous.ProcessInApplicableSims(_registry)).Message);
        _registry.ActiveSim = active;
        anonymous.ProcessInApplicableSims(_registry);
        Assert.ThrowsAny<InvalidOperationException>(() => new AnonymousActionCommand(8, null).ProcessInApplicableSims(_registry));
        Assert.Throws<InvalidOperationException>(() => _registry.ActiveSim = new ScriptedSim(new ProtoSimulation(), default));
        Assert.Equal((active, "other:AnonymousActionCommand"), (_registry.ActiveSim, Assert.Single(_log)));
        Assert.Equal((true, false), (_registry.RemoveProcessor(active), _registry.RemoveProcessor(active)));
    }

    [Theory]
    [InlineData("ask", null, "{\"much\":3}", true)]
    [InlineData("ask", 4, "{\"much\":5}", true)]
    [InlineData("ask", 2.5, "{\"much\":3.5}", true)]
    [InlineData("buy", null, null, false)]
    public void A_command_finds_out_what_a_server_has_to_do(string name, object? amount, string? fetch, bool isForServer)
    {
        var command = new NamedCommand(name, amount is null ? null : new Dictionary<string, object?> { ["amount"] = amount });
        command.PreProcess(Sim("sim", 0, "ask", "buy"));
        Assert.Equal((fetch, isForServer, isForServer), (command.Fetch, command.ServerFirst, command.RequiresSync));
        var anonymous = new AnonymousActionCommand(7, null);
        anonymous.PreProcess(Sim("sim", 0));
        Assert.Equal((false, true), (anonymous.ServerFirst, anonymous.RequiresSync));
    }

    [Fact]
    public void A_command_leaves_the_parameters_of_its_sender_as_they_are()
    {
        var coins = new VarValue<int>(3, "UX");
        var given = new Dictionary<string, object?> { ["coins"] = coins, ["purse"] = new Dictionary<string, object?> { ["coins"] = coins } };
        var command = new NamedCommand("buy", given);
        Assert.Equal((3, 3), (command.Params!["coins"], command.Params["purse"].ScriptGet("coins")));
        Assert.Equal((coins, coins), (given["coins"], given["purse"].ScriptGet("coins")));
    }

    [Fact]
    public void Content_can_stand_in_for_a_server()
    {
        var request = new Request("https://own.example", "/game/x", Request.Verb.GET);
        Response Ask(Expression answer) =>
            new CVMLOfflineResponseOverride(new ProtoFunc { Exp = answer }, () => ScriptFunctions.Context).GenerateResponse(request);
        Response good = Ask(Dict(("time", Value(TimeSpan.FromSeconds(1))), ("share", Value((FixedPointNumber)1.5))));
        Assert.Equal((false, "{\"time\":10000000,\"share\":1.5}"), (good.IsError, good.Text));
        Response bad = Ask(Call("unknown_function"));
        Assert.Equal((true, null), (bad.IsError, bad.Text));
    }
}
