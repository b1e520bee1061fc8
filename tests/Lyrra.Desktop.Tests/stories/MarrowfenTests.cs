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
public sealed class MarrowfenTests : ShippedHubTest
{
    private readonly List<string> _read = [];
    private readonly List<string> _errors = [];

    /// <summary>Each time the program is closed in the middle, it goes on with the same sentence or the same cards.</summary>
    [Fact]
    public void The_season_plays_to_its_end_through_any_number_of_breaks()
    {
        Begin("Play");
        for (int step = 0; FindWays() is { Count: > 0 } ways; step++)
        {
            string text = ReadScreen();
            _read.Add(text);
            if (step % 19 == 1)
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

        Assert.Empty(_errors);
        string all = string.Join('\n', _read);
        foreach (string night in (string[])["First night", "Second night", "Third night"]) Assert.Contains(night, all);
        Assert.Contains(_read[^1], (string[])["The Glass | Change.", "The Glass | …"]);

        // The other ending is five minutes away.
        Click(FindButtons().Find(static button => button.Text?.Text == "Back to the catalog")!);
        RunUntilCatalog();
        PlayBy("Play");
        FindWays();
        Assert.Equal("Third night: Outlook", ReadScreen());
        Assert.NotEqual("", Name);
        Leave();
        PlayBy("Start again", "Details");
        FindWays();
        Assert.Equal(("First night: Fair, if possible", ""), (ReadScreen(), Name));
    }

    /// <summary>What the player has written on the duty list.</summary>
    private static string Name => $"{HubManager.UX!.GetUXSim("marrowfen")!.Sim.ScriptGet("name").UnwrapGettable()}";

    public override void Dispose()
    {
        base.Dispose();
        ForgetContent();
    }

    /// <summary>What the program would take with it.</summary>
    private static void ForgetContent()
    {
        LoadManager.Instance.Cleanup();
        UXManager.OverrideGameConfig(null);
        for (int night = 1; night <= 3; night++) GameProtoData.UnloadData($"marrowfen-1-{night}");
        StringTableManager.Instance.UnloadStringTable("marrowfen");
    }

    private void Begin(string button)
    {
        Start("Ann");
        RunUntilCatalog();
        PlayBy(button);
        Stage.Log.Written += entry =>
        {
            if (entry.Kind is LogKind.Error or LogKind.Exception) _errors.Add(entry.Text);
        };
    }

    /// <param name="ways">The labels of buttons on the way to the story. Of those that are there, the first one is pressed.</param>
    private void PlayBy(params string[] ways)
    {
        // Pages take some time to come and go.
        EngineTest.RunUntil(() =>
        {
            if (Time.Frame % 30 == 0 && ways.Select(label => FindButtons().FindLast(one => one.Text?.Text == label)).OfType<CVButton>().FirstOrDefault() is { } way)
                Click(way);
            return HubFlow.Instance.CurrentFlowState is PlayingEpisodeFlowState;
        });
    }

    /// <summary>What leads on in the story, once it is there. None at the end of the season.</summary>
    private List<CVButton> FindWays()
    {
        List<CVButton> ways = [];
        bool isOver = false;
        EngineTest.RunUntil(() =>
        {
            if (HubFlow.Instance.CurrentFlowState is CompletedEpisodeFlowState && Time.Frame % 30 == 0)
            {
                if (FindButtons().Find(static button => button.Text?.Text == "Next chapter") is { } next) Click(next);
                else isOver = Buttons.Contains("Back to the catalog");
            }

            ways = HubFlow.Instance.CurrentFlowState is PlayingEpisodeFlowState
                ? FindButtons().FindAll(static button => button.UXEvent == "next" || button.UXEvent.StartsWith("choice_"))
                : [];
            return isOver || ways.Count > 0;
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
