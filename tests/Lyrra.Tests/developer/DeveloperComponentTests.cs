using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Engine;
using CV.Praxel;
using Quorrel.UI;
using Stage;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Presentation;

/// <summary>Components that developers put into scenes.</summary>
public class DeveloperComponentTests : SoundTest
{
    [Fact]
    public void Measurements_are_told_in_words()
    {
        var samples = new ProfilingSamples<int>(3);
        for (int i = 1; i <= 5; i++) samples.AddValue(i);
        Assert.Equal("4 5 3, 3", $"{string.Join(' ', samples.GetSamples())}, {samples.GetStoredValueCount()}");

        var data = new SceneObject("profile").Add<ProfilingDataManager>();
        Assert.Same(data, ProfilingDataManager.Instance);
        Assert.Equal("Avg latency: 0.00, min latency: 0, max latency: 0", data.GetLatencyTimeMetrics());
        Assert.Contains("0.00 Avg FPS, 0.000 avg ms, 0.000 ms std dev\n99999000.0 min 0.0 max ms\n", data.GetFPSMetrics());
        foreach (long latency in new[] { 20, 11 }) data.LongPollLatencySamples.AddValue(latency);
        Assert.Equal("(Long poll) Avg latency: 15.50, min latency: 11, max latency: 20", data.GetLongPollLatencyTimeMetrics());

        // Times that aren't above zero don't count, and even frames have no spikes.
        for (int i = 0; i < 60; i++) data.DeltaTimeHistory.AddValue(i % 2 == 0 ? 0.02f : -1);
        data.CurrentDeltaTime = 0.021f;
        Assert.Matches("^50.00 Avg FPS, 20.000 avg ms, 0.000 ms std dev\n20.0 min 20.0 max ms\n.*\nSpikes: 1 Spike threshold: 20.0ms$", data.GetFPSMetrics());
        data.DeltaTimeHistory[0] = 0.2f;
        Assert.EndsWith("Spikes: 1 Spike threshold: 122.9ms", data.GetFPSMetrics());

        data.ReportBundleCountToDownload(3);
        data.ReportBundleDownloadFailure();
        Assert.Equal("Requested bundles: 3, Successful: 0, Failed: 1\nPacked bundles: 0", data.GetContentDownloadMetrics());
        Assert.Contains("\nBattery drain per minute: Unknown\nCurrent battery state: ", data.GetBatteryPower());
    }

    [Fact]
    public void The_way_of_an_object_fits_in_its_box()
    {
        var walker = new SceneObject("walker");
        var bounds = walker.Add<DebugPositionBounds>();
        foreach (bool samples in new[] { false, true })
        {
            bounds.SampleOnFrame = samples;
            foreach (float x in new[] { 0, 2, 1 })
            {
                walker.Transform.Position = new Vector3(x, 0, 0);
                Engine.Run(frames: 1);
            }

            Assert.Equal(samples ? new Bounds(new(1, 0, 0), new(2, 0, 0)) : default, bounds.Bounds);
        }

        bounds.Enabled = false;
        bounds.Enabled = true;
        Assert.Equal(new Bounds(new(1, 0, 0), default), bounds.Bounds);
    }

    [Fact]
    public void A_way_through_the_game_is_played_by_itself()
    {
        var clicks = new List<string>();
        var manager = new UXManager(null);
        GameManager.UX = new GameUX { Manager = manager };
        try
        {
            var ui = new SceneObject("ui").Add<UIManager>();
            ui.MainLayerRoot = new SceneObject("main").Transform;
            ui.HighLayerRoot = new SceneObject("high").Transform;
            CVButton play = Button("TapToPlayButton", ui.Transform);
            play.Interactable = false;
            foreach (string name in new[] { "BattleIsland", "EnterDungeonButton", "AutoBattleToggle" }) Button(name, ui.Transform);
            SceneObject dungeons = Child("SimpleDungeonSelectDialog(Copy)", ui.MainLayerRoot), loot = Child("LootDisplayDialog", ui.HighLayerRoot);
            dungeons.Add<Cells>().Make = index => Button($"cell {index}", dungeons.Transform);
            Child("list", dungeons.Transform).Add<ScrollView>();
            Button("ButtonAffirmative", loot.Transform);

            new SceneObject("input").Add<SimulatedInput>().AutomatedDungeonBattleTesting();
            Engine.Run(frames: 70);
            Assert.Empty(clicks);
            play.Interactable = true;
            Engine.Run(frames: 70);
            foreach (string name in new[] { "show_TownDialog", "show_SimpleDungeonSelectDialog", "show_DungeonPregameDialog", "navigation_complete" }) Publish(name);
            Publish("auto_battle_changed", true);
            Publish("auto_battle_changed", false);
            Publish("show_LootDisplayDialog");
            Publish("auto_battle_changed", false);
            Assert.Equal(
                ["TapToPlayButton", "BattleIsland", "cell 3", "EnterDungeonButton", "AutoBattleToggle", "AutoBattleToggle", "ButtonAffirmative"], clicks);
        }
        finally
        {
            GameManager.UX = null;
        }

        void Publish(string name, bool? value = null)
        {
            manager.Publish(new NamedEvent(name, new Dictionary<string, object?> { ["new_value"] = value }));
            Engine.Run(frames: 2);
        }

        SceneObject Child(string name, Transform parent)
        {
            var child = new SceneObject(name);
            child.Transform.SetParent(parent);
            return child;
        }

        CVButton Button(string name, Transform parent)
        {
            CVButton button = Child(name, parent).Add<CVButton>();
            button.OnClick.Add(() => clicks.Add(name));
            return button;
        }
    }

    [Fact]
    public void Sounds_are_tried_out_by_hand()
    {
        using var lines = new LogLines();
        var test = new SceneObject("test").Add<CVAudioManagerTest>();
        test.EventButton_OnClick("play");
        Assert.Equal("FINISHED 0", lines.Last());
        LoadBanks();
        Engine.Run(frames: 3);
        Assert.Contains(lines, line => line.StartsWith("Loaded common bank in 0.", StringComparison.Ordinal));
        test.EventButton_OnClick("long");
        test.StopEventButton_OnClick();
        RunUntil(() => lines.Last().StartsWith("FINISHED ", StringComparison.Ordinal) && lines.Last() != "FINISHED 0");
        test.SceneObject.DestroyNow();
        Assert.False(CVAudioManager.IsInitialized);
    }

    private sealed class Cells : ScriptBehaviour, ICellProvider
    {
        public Func<int, Component>? Make { get; set; }

        public Component? GetCellView(ScrollView list, int dataIndex, int cellIndex) => Make!(dataIndex);
    }
}
