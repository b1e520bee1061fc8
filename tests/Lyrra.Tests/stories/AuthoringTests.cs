using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Presentation;
using Lyrra.Workshop;
using Lyrra.Workshop.Scenes;
using Lyrra.Workshop.Stories;
using Xunit;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Stories;

public class AuthoringTests : EffectTest
{
    /// <summary>The runtime starts the statements of each of these at once. The caller notes "z" when it goes on.</summary>
    public static TheoryData<Func<Effect[], IExecutable>, string> Lists => new()
    {
        { list => Async(list), "a z, b c" },
        { list => Async(If(true, [.. list])), "a z, b c" },
        { list => Async(Custom("list")), "a z, b c" },
        { list => Async([.. list], id: "id"), "a z, b c" },
        { list => Parallel([.. list], [Wait(5)]), "a, b c, z" },
        { list => Parallel([While(!Name("is_over"), [.. list, Set(Name("is_over"), true)])]), "a, b c z" },
        { list => Block([.. list]), "a z, b c" },
    };

    [Theory, MemberData(nameof(Lists), DisableDiscoveryEnumeration = true)]
    public void A_list_means_one_after_another(Func<Effect[], IExecutable> write, string notes)
    {
        Effect[] list = [Note("a"), Wait(1), Note("b"), Note("c")];
        Scope.Set("is_over", new VarValue(false, "UX")).SetNamedEffect("list", list);
        IExecutable written = write(list);
        if (written is ProtoEffect block)
        {
            // As the block is run with which a story begins. Its caller goes on at once.
            block.Name = "start_graph";
            block.Execute(Scope);
            Note("z").Execute(Scope);
        }
        else
        {
            Run(written, Note("z"));
        }
        Assert.Equal(notes, string.Join(", ", new[] { Read(), After(1), After(4) }.Where(text => text.Length > 0)));
    }

    /// <summary>Each round would start at once, and the loop never end.</summary>
    [Fact]
    public void A_loop_beside_the_story_takes_its_time()
    {
        Run(Async(While(true, Note("tick"), Wait(1))), Note("on"));
        Assert.Equal(("tick on", "tick", "tick"), (Read(), After(1), After(1)));
        Async.CancelAll();
    }

    [Fact]
    public void A_value_moves_as_its_ease_says()
    {
        Context scope = Context.Create(TweenEffect.EaseContext);
        foreach ((Term ease, double half) in new[] { (Ease.Linear, 0.5), (Ease.Cubic.In, 0.125), (Ease.Cubic.Out, 0.875), (Ease.Sine.InOut, 0.5) })
            Assert.Equal(half, ((Func<double, double>)((Expression)ease).Evaluate(scope)!)(0.5), 6);
        foreach (Ease.Family family in new[]
            { Ease.Quadratic, Ease.Quartic, Ease.Quintic, Ease.Exponential, Ease.Circle, Ease.Elastic, Ease.Bounce, Ease.Back })
            Assert.IsType<Func<double, double>>(((Expression)family.InOut).Evaluate(scope));
    }

    [Fact]
    public void Statements_that_would_stop_a_story_stop_the_build()
    {
        var endless = new TweenEffect { Value = Name("x"), To = Value(1), Duration = Value(1), Loop = Value(true) };
        var sparks = new StartFXEffect { Path = Value("Sparks"), Loop = Value(true) };
        Assert.Equal(
            [
                "start.Effects.0: no simulation of the story knows the command 'dacne'. There are: dance, sing",
                "start.Effects.1: a block that persists needs a TaskID",
                "start.Effects.2: nothing can stop this tween: give it a TweenID, or run it in Async",
                "start.Effects.3: nothing can stop these particles: give them an ID or a Duration, or start them in Async",
                "start.Effects.4: no simulation of the story knows the command 'snig'. There are: dance, sing",
                "start.Effects.5: no simulation of the story has the definition 'anm'. There are: ann",
                "start.Effects.6: no object of the story knows the action 'wvae'. There are: wave",
                "start.Effects.7: what stands behind it ends with the dialog that it closes",
            ],
            MistakesIn(
                SimCommand("dacne"), new SerialEffect { Persist = true }, endless, sparks, new QueueSimActionEffect { Name = Value("snig") },
                Spawn(Name("sim")["proto"]["anm"]), PerformAction("wvae"), PopDialog(),
                Wait(1)));
        Assert.Empty(MistakesIn(
            SimCommand("dance"), SimCommand(Name("any")), Spawn(Name("sim")["proto"]["ann"]), PerformAction("wave"), new SerialEffect { Persist = true, TaskID = Value("channel") },
            Async(endless, sparks), new SerialEffect { TaskID = Value("show"), Effects = [endless] },
            Tween(Name("x"), to: 1, over: 1, loop: true, id: "swing"), StartFX("Sparks", wait: false), PopDialog()));
    }

    /// <summary>Nobody would hear that one in a view is missing.</summary>
    [Fact]
    public void A_view_plays_sounds_that_are_there()
    {
        var view = new ProtoUX { NamedEffects = new() { ["ring"] = Block(PlaySound("bell"), PlaySound("bel"), PlaySound(Name("any"))) } };
        var known = new Dictionary<string, KnownNames> { [""] = new("sound", ["bell"]) };
        Assert.Equal(
            "there is no sound 'bel'. There are: bell",
            Assert.Single(NameChecks.FindMistakes(new GameProtoData { Extensions = new() { ["view"] = view } }, known)).Split(": ", 2)[1]);
    }

    /// <summary>Without them, the thing's answer to the tap would wait for the story, which may wait for the tap.</summary>
    [Fact]
    public void A_thing_that_can_be_tapped_needs_tasks_of_its_own()
    {
        using var lines = new LogLines();
        foreach (bool managesTasks in new[] { true, false })
        {
            var bell = new ProtoUX
            {
                Params = managesTasks ? new() { ["manage_tasks"] = Value(true) } : null,
                EventHandlers = new() { EventHandlers = new() { ["ux_tapped"] = new() { Effects = [PlaySound("bell")] } } },
            };
            Definitions.Complete(new GameProtoData { Extensions = new() { ["bell"] = bell } });
            Assert.Equal(managesTasks ? 0 : 1, lines.Count(line => line.Contains("manage_tasks")));
        }
    }

    private static IEnumerable<string> MistakesIn(params Effect[] effects)
    {
        var data = new GameProtoData
        {
            Extensions = new()
            {
                ["sim"] = new ProtoSimulation { Commands = new() { ["dance"] = new(), ["sing"] = new() }, Extensions = new() { ["ann"] = new ProtoScriptedObject { Actions = new() { ["wave"] = new() } } } },
                ["ux"] = new ProtoUX { NamedEffects = new() { ["start"] = new() { Effects = [.. effects] } } },
            },
        };
        return Definitions.Complete(data).Select(mistake => mistake.Replace("Extensions.ux.NamedEffects.", ""));
    }
}
