using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Engine;
using CV.Hub.App;
using CV.Hub.App.FlowStates;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core.Flow;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Source.Hub.Behaviours;
using Quorrel.UI;
using Stage;
using Stage.Platform;
using Stage.Tests;
using Stage.Text;
using Xunit;

namespace Lyrra.Desktop.Tests.Stories;

/// <summary>The story that the program begins with, in the hands of a player who sees the screen and has a pointer.</summary>
public sealed class MarrowfenTests : PublisherTest
{
    private readonly List<string> _read = [];
    private readonly List<string> _errors = [];
    private ContentServer? _server;

    /// <summary>Each time the program is closed in the middle, it goes on with the same sentence or the same cards.</summary>
    [Fact]
    public void A_night_plays_to_its_last_line_through_any_number_of_breaks()
    {
        Begin("Play");
        for (int step = 0; FindWays() is { Count: > 0 } ways; step++)
        {
            string text = ReadScreen();
            _read.Add(text);
            if (step % 7 == 1)
            {
                Engine.Current.Quit();
                Engine.Current.Run();
                ForgetContent();
                Begin("Resume");
                ways = FindWays();
                Assert.Equal(text, ReadScreen());
            }

            Click(ways[step % ways.Count]);
            Engine.Current.Run(frames: 3);
        }

        Assert.IsType<CompletedEpisodeFlowState>(HubFlow.Instance.CurrentFlowState);
        Assert.True(_read.Count > 20, string.Join('\n', _read));
        Assert.Equal("The Glass | Rain.", _read[^1]);
        Assert.Empty(_errors);
    }

    public override void Dispose()
    {
        base.Dispose();
        _server?.Dispose();
        ForgetContent();
    }

    /// <summary>What the program would take with it.</summary>
    private static void ForgetContent()
    {
        LoadManager.Instance.Cleanup();
        GameProtoData.UnloadData("marrowfen-1-1");
        StringTableManager.Instance.UnloadStringTable("marrowfen");
    }

    private protected override void StartHub(Engine engine)
    {
        _server?.Dispose();
        _server = ContentServer.StartIfNeeded(engine.Assets);
        AddressablesManager.Start(engine);
        StringTableManager.Instance.Tables = new EngineStringTables(engine.Localizer);
        engine.Scenes.Load(HubBoot.BootSceneName);
    }

    private void Begin(string button)
    {
        Start("Ann");
        EngineTest.RunUntil(() => !HubBoot.Restarting && HubFlow.Instance.CurrentFlowState is CatalogLandingFlowState && Buttons.Contains(button));
        // The loading screen takes some time to go.
        EngineTest.RunUntil(() =>
        {
            if (Time.Frame % 30 == 0 && FindButtons().Find(one => one.Text?.Text == button) is { } way) Click(way);
            return HubFlow.Instance.CurrentFlowState is PlayingEpisodeFlowState;
        });
        Stage.Log.Written += entry =>
        {
            if (entry.Kind is LogKind.Error or LogKind.Exception) _errors.Add(entry.Text);
        };
    }

    /// <summary>What leads on, once it is there. None at the end of the chapter.</summary>
    private List<CVButton> FindWays()
    {
        List<CVButton> ways = [];
        EngineTest.RunUntil(() =>
        {
            ways = FindButtons().FindAll(static button => button.UXEvent == "next" || button.UXEvent.StartsWith("choice_"));
            return ways.Count > 0 || HubFlow.Instance.CurrentFlowState is CompletedEpisodeFlowState;
        });
        // Until all of it has come.
        Engine.Current.Run(frames: 30);
        return ways;
    }

    private static string ReadScreen()
    {
        List<MeshText> texts = [];
        Engine.Current.Scenes.Find<ScriptedPopup>()!.SceneObject.GetAllBelow(texts);
        return string.Join(" | ", texts.Where(static text => text.Text.Length > 0).Select(static text => text.Text));
    }

    private new void Click(CVButton button)
    {
        Rect place = PlaceOf(button);
        Vector3 point = UIManager.Instance!.UICamera!.WorldToScreen(new Vector3(place.X + place.Width / 2, place.Y + place.Height / 2, 0));
        foreach (PlatformEventKind kind in (PlatformEventKind[])[PlatformEventKind.PointerMoved, PlatformEventKind.ButtonDown, PlatformEventKind.ButtonUp])
            Device.Send(new PlatformEvent(kind, 0, point.X, point.Y));
    }
}
