using System;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using CV.Core;
using CV.Engine;
using CV.Hub.App;
using CV.Hub.App.FlowStates;
using CV.Hub.App.FlowStates.Auth;
using CV.Hub.Core.Flow;
using CV.Praxel;
using Lyrra.Source.Hub.Behaviours;
using Stage;
using Stage.Tests;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>The program with its catalog, as it ships, on the real platform and with the real content server.</summary>
public sealed class HubStartTests : PublisherTest
{
    private readonly List<string> _gaps = [];
    private ContentServer? _server;

    [Fact]
    public void A_new_player_sees_one_start()
    {
        Start();
        EngineTest.RunUntil(() => Buttons.Contains("Play"));
        Assert.IsType<LoginFlowState>(HubFlow.Instance.CurrentFlowState);
        SignIn("Ann");
        // Who signs in by hand gets a new hub.
        EngineTest.RunUntil(static () => HubManager.HasReset && !HubBoot.Restarting && HubFlow.Instance.CurrentFlowState is PostLoginFlowState);
        Assert.Empty(_gaps);
        Assert.Equal("Main", Scenes);
    }

    [Fact]
    public void Two_resets_bring_one_hub()
    {
        Start("Ann");
        EngineTest.RunUntil(static () => HubFlow.Instance.CurrentFlowState is PostLoginFlowState);
        GameManager.OverrideTimeScale = 0;
        GameManager.Reset();
        GameManager.Reset();
        EngineTest.RunUntil(static () => !HubBoot.Restarting && HubFlow.Instance.CurrentFlowState is PostLoginFlowState);
        Assert.Equal(("Main", 1f), (Scenes, GameManager.OverrideTimeScale));
        Assert.Empty(_gaps);
    }

    /// <summary>Each start is cut off a little later than the one before. Nothing of it stays.</summary>
    [Fact]
    public void A_reset_may_come_at_any_time()
    {
        Start("Ann");
        List<WeakReference> hubs = [];
        for (int frames = 1; frames < 60; frames++)
        {
            Engine.Current.Run(frames);
            End(hubs);
        }

        EngineTest.RunUntil(static () => !HubBoot.Restarting && HubFlow.Instance.CurrentFlowState is PostLoginFlowState);
        Assert.Equal("Main", Scenes);
        Assert.Empty(_gaps);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Assert.DoesNotContain(hubs, static hub => hub.IsAlive);
    }

    public override void Dispose()
    {
        base.Dispose();
        _server?.Dispose();
    }

    /// <summary>On its own, so that no local variable holds a hub.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void End(List<WeakReference> hubs)
    {
        foreach (object? part in (object?[])[Engine.Current.Scenes.Find<HubManager>(), GameManager.UX, UIManager.Instance])
        {
            if (part is not null) hubs.Add(new WeakReference(part));
        }

        GameManager.Reset();
    }

    private static string Scenes => string.Join(' ', Engine.Current.Scenes.Loaded.Select(static scene => scene.Name).Where(static name => name.Length > 0));

    private protected override void StartHub(Engine engine)
    {
        _server = ContentServer.StartIfNeeded(engine.Assets);
        AddressablesManager.Start(engine);
        StringTableManager.Instance.Tables = new EngineStringTables(engine.Localizer);
        engine.Scenes.Load(HubBoot.BootSceneName).Completed += _ => engine.Steps.Add(FrameSlot.End, int.MaxValue, () =>
        {
            if (!IsFilled(engine)) _gaps.Add($"{Time.Frame}: {HubFlow.Instance.CurrentFlowState}");
        });
    }

    /// <summary>The picture of the start, or a dialog in full.</summary>
    private static bool IsFilled(Engine engine)
    {
        var dialogs = new List<DialogBase>();
        engine.Scenes.FindAll(dialogs);
        return engine.Scenes.Find("Start picture") is not null || dialogs.Exists(static dialog => dialog is { IsShowing: true, ShownBefore: true });
    }
}
