using System;
using System.Collections;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop.Stories;
using Xunit;

namespace Lyrra.Tests.Stories;

/// <summary>What the weather office simulates.</summary>
[Collection("Loaded data")]
public sealed class MarrowfenTests : IDisposable
{
    private readonly ScriptedSim _sim;

    public MarrowfenTests()
    {
        StoryBuilder.Write(new Marrowfen(), out byte[] bytes);
        var data = CVDeserializer.Deserialize<GameProtoData>(bytes, SerializableTypes.Instance)!;
        GameProtoData.LoadData("marrowfen", data);
        _sim = new ScriptedSim(data.ScriptInspect<ProtoUXSimulation>("marrowfen", "ux_sim")!.Sim!, DateTime.UnixEpoch, 1);
        _sim.PerformCreateAction();
    }

    public void Dispose() => GameProtoData.UnloadData("marrowfen");

    /// <summary>A card is its value from 1, and its kind.</summary>
    [Theory]
    [InlineData("5 sun, 4 sun, 3 wind, 2 sun, 1 fog", 19, "sun")]
    // Of equals, the kind counts that was taken last.
    [InlineData("1 sun, 1 fog, 2 fog, 2 sun, 1 frost", 13, "sun")]
    [InlineData("5 sun, 4 frost, 5 frost, 4 sun, 1 wind", 23, "sun")]
    [InlineData("5 fog, 5 wind, 4 fog, 4 wind, 3 frost", 3, "wind")]
    public void Five_cards_make_the_weather(string cards, int needle, string kind)
    {
        string[] kinds = ["sun", "frost", "fog", "wind"];
        Send("night_2.mixing_room.middle");
        foreach (string[] card in cards.Split(", ").Select(static card => card.Split(' ')))
        {
            int number = Array.IndexOf(kinds, card[1]) * 5 + int.Parse(card[0]) - 1;
            _sim.Process(() => ((ListValue)Get("open")!).Set(1, number));
            Send("take", ("place", 1));
        }

        Assert.Equal((needle, kind), (ScriptConvert.Convert<int>(Get("needle")), Read("kind")));
        Assert.False(_sim.Proto!.Commands!["take"].CanExecute(_sim.Context, new() { ["place"] = 0 }));
        Send("night_2.mixing_room.mix");
        Assert.Equal(kind, Read("weather_2"));
    }

    [Fact]
    public void New_cards_cost_steam_which_comes_back_each_minute()
    {
        Send("night_1.mixing_room.aim");
        string first = Read("open");
        Send("new_cards");
        Assert.NotEqual(first, Read("open"));
        Assert.False(CanDeal());
        _sim.UpdateTo(_sim.Now.AddSeconds(61));
        Assert.True(CanDeal());
        _sim.UpdateTo(_sim.Now.AddMinutes(10));
        Assert.Equal(3, ScriptConvert.Convert<int>(Get("steam")));

        bool CanDeal() => _sim.Proto!.Commands!["new_cards"].CanExecute(_sim.Context, null);
    }

    [Theory]
    [InlineData("sun", "shadow", "kitchen")]
    [InlineData("frost", "trousers", "ducks")]
    [InlineData("fog", "gatepost", "house")]
    [InlineData("wind", "hat", "onions")]
    public void Letters_are_about_the_weather_and_come_once(string weather, string first, string second)
    {
        _sim.Process(() => _sim.ScriptSet("weather_1", weather));
        Send("night_2.landing.sack");
        for (int i = 1; i <= 3; i++)
        {
            string[] offer = Names("offer");
            Assert.Equal(2, offer.Except(Names("letters")).Count());
            Assert.Empty(offer.Except([first, second, "yesterday", "grandpa"]));
            Send($"night_2.landing.draw_{i}.{(i == 2 ? "left" : "right")}");
            Assert.Equal(offer[i == 2 ? 0 : 1], Names("letters")[^1]);
            Send($"night_2.landing.letter_{i}");
        }

        string[] Names(string list) => [.. ((IEnumerable)Get(list)!).Cast<object>().Select(static name => $"{name.UnwrapGettable()}")];
    }

    [Theory]
    [InlineData(59, "night_2.cellar.rest")]
    [InlineData(60, "night_2.cellar.gone")]
    public void The_jar_shines_for_a_minute(int seconds, string end)
    {
        Send("night_2.cellar.jar.open");
        Send("night_2.cellar.face");
        _sim.UpdateTo(_sim.Now.AddSeconds(seconds));
        Send("night_2.cellar.minute.go");
        Assert.Equal(end, Read("beat"));
    }

    /// <summary>The night before has left its own, or an update has taken one away.</summary>
    [Fact]
    public void A_beat_that_is_not_the_chapters_begins_it()
    {
        Send("marrowfen/night_1");
        Send("night_1.landing.title");
        Send("marrowfen/night_1");
        Assert.Equal("night_1.landing.steps", Read("beat"));
        Send("marrowfen/night_2");
        Assert.Equal("night_2.landing.title", Read("beat"));
    }

    [Theory]
    [InlineData("covered", "kept", "opened", "left", "key empty_jar pair thanks_name change", "rainbow")]
    [InlineData("told", "burnt", "shut", "right", "key_told full_jar hop post_temp nothing", "sun")]
    public void What_was_decided_comes_back_in_the_last_night(string skylight, string wellington, string jar, string valve, string lines, string weather)
    {
        _sim.Process(() =>
        {
            foreach ((string name, string value) in (ReadOnlySpan<(string, string)>)[("skylight", skylight), ("wellington", wellington), ("jar", jar)]) _sim.ScriptSet(name, value);
        });
        Send("marrowfen/night_3");
        List<string> told = [];
        for (string beat = Read("beat"); beat != "night_3.end"; beat = Read("beat"))
        {
            told.Add(beat.Split('.')[^1]);
            // Of any other choice, the first answer.
            Send(told[^1] == "valve" ? $"{beat}.{valve}" : _sim.Proto!.Commands!.Keys.First(name => name == beat || name.StartsWith($"{beat}.")));
            Assert.True(Read("beat") != beat, $"The night stands still at {beat}.");
        }

        Assert.Equal(lines, string.Join(' ', told.Where(lines.Split(' ').Contains)));
        Assert.Equal(weather, $"{_sim.Roots.First().ScriptGet("weather").UnwrapGettable()}");
    }

    private object? Get(string name) => _sim.ScriptGet(name);

    private string Read(string name) => ScriptFunctions.Print(Get(name).UnwrapGettable()).Trim('"');

    private void Send(string name, params (string Name, object? Value)[] parameters) =>
        _sim.ProcessCommandNow(new NamedCommand(name, parameters.ToDictionary(static one => one.Name, static one => one.Value)));
}
