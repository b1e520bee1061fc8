using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Reflection;
using Lyrra.Source.Hub.Behaviours;
using Stage;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Hub;

public class HubBootTests : ContentTest
{
    public HubBootTests()
    {
        Write("HubBoot.json", """{ "objects": [ { "name": "boot", "components": { "HubBoot": {} } } ] }""");
        Write("Main.json", """{ "objects": [ { "name": "hub", "components": { "HubOfTest": {} } } ] }""");
        HubOfTest.Count = 0;
    }

    protected override IReadOnlyList<Assembly> Components => [.. base.Components, typeof(HubBoot).Assembly];

    /// <summary>Stands for all that the hub's scene has.</summary>
    public sealed class HubOfTest : ScriptBehaviour
    {
        public static int Count { get; set; }

        protected override void WhenWoken() => Count++;
    }

    private string Scenes => string.Join(' ', Engine.Scenes.Loaded.Select(static scene => scene.Name).Where(static name => name.Length > 0));

    [Fact]
    public void The_first_scene_brings_the_hub_and_goes()
    {
        Start();
        Assert.Equal(("Main", 1, false), (Scenes, HubOfTest.Count, HubBoot.Restarting));

        // Two requests, as when one press ends a hub for two reasons, restart it once.
        HubBoot.Restart();
        HubBoot.Restart();
        Assert.True(HubBoot.Restarting);
        RunUntil(static () => !HubBoot.Restarting);
        Assert.Equal(("Main", 2), (Scenes, HubOfTest.Count));
    }

    [Fact]
    public void A_restart_waits_for_its_turn()
    {
        for (int frame = 0; frame < 12; frame++)
        {
            Engine.Scenes.Load(HubBoot.BootSceneName);
            Engine.Run(frames: 1 + frame);
            HubBoot.Restart();
            RunUntil(static () => !HubBoot.Restarting);
            Assert.Equal("Main", Scenes);
        }
    }

    [Fact]
    public void Without_a_hub_the_program_ends()
    {
        Write("Main.json", "{");
        Engine.Scenes.Load(HubBoot.BootSceneName);
        Engine.Run(frames: 1000);
        Assert.IsType<InvalidDataException>(HubBoot.Error);
        TakeLog();
    }

    private void Start()
    {
        Engine.Scenes.Load(HubBoot.BootSceneName);
        RunUntil(() => Scenes == "Main");
    }
}
