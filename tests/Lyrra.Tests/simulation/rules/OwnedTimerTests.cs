using System;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

[Collection("Loaded data")]
public sealed class OwnedTimerTests : SimTest
{
    [Theory, InlineData(true), InlineData(false)]
    public void What_an_object_began_ends_with_it_and_goes_on_after_a_load(bool isLoading)
    {
        ProtoScriptedObject poison = new()
        {
            Name = "poison", ScriptName = "poison",
            Values = new()
            {
                Values = new()
                {
                    ["hurt"] = new ProtoInterval
                    {
                        Frequency = new() { Value = Terms.Value(TimeSpan.FromSeconds(2)) }, OnTick = new() { Name = "hurt", Effects = [Note("hurt")] },
                    },
                    ["strength"] = new ProtoRegen
                    {
                        Value = (Term)3, MinAttrib = (Term)0, StepAttrib = (Term)(-1), IntervalAttrib = Terms.Value(TimeSpan.FromSeconds(3)),
                        OnChange = new() { Name = "fade", Effects = [Note("faded")] },
                    },
                },
            },
        };
        Play(poison);
        int first = Make(poison).InstanceID, second = Make(poison).InstanceID;
        Log();
        void Wait(double seconds)
        {
            if (isLoading) SaveAndLoad();
            Sim.UpdateTo(Sim.Now.AddSeconds(seconds));
        }
        Wait(3);
        Assert.Equal("hurt hurt", Log());
        Sim.Process(Get(first).Remove);
        Wait(3);
        Assert.Equal("hurt hurt", Log());
        Wait(3);
        Assert.Equal("hurt faded", Log());
        Sim.Process(Get(second).Remove);
        Wait(100);
        Assert.Equal(("", null), (Log(), Sim.NextCommandTime));
    }

    [Fact]
    public void What_a_member_of_a_family_began_ends_with_its_id()
    {
        ProtoInterval clock = new() { Frequency = new() { Value = Terms.Value(TimeSpan.FromSeconds(2)) }, OnTick = new() { Name = "tick", Effects = [Note("{id}")] } };
        Play(new ProtoSimulation
        {
            Values = new() { Values = new() { ["ids"] = new ProtoListValue { Value = List(1, 2) }, ["kin"] = new ProtoValueCollectionsByID { IDs = Name("ids"), Values = new() { ["clock"] = clock } } } },
        });
        Sim.UpdateTo(Start.AddSeconds(3));
        Assert.Equal("1 2", Log());
        Sim.Process(() => ((ListValue)Sim.Values!["ids"]).Remove(1L));
        Sim.UpdateTo(Start.AddSeconds(5));
        Assert.Equal("2", Log());
    }
}
