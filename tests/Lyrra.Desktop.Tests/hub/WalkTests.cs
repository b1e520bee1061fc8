using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Threading;
using CV.Hub.App.FlowStates;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core.Flow;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Platform;
using Stage.Tests;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>
/// A player walks through the program as it ships, with the mouse, and presses only what can be seen and reached. With STAGE_PICTURES, four
/// pictures a second are written to that folder.
/// </summary>
[Collection("Engine")]
public sealed class WalkTests : IDisposable
{
    private const string Story = "A Light for the Road";

    private readonly string _folder = Directory.CreateTempSubdirectory("lyrra-").FullName;
    private readonly string? _pictures = Environment.GetEnvironmentVariable("STAGE_PICTURES");
    private readonly List<string> _errors = [], _said = [];
    private int _pictureCount;
    private SdlPlatform? _window;
    private ProgramRun? _program;

    private static IHubFlowStateAsync? Page => HubFlow.Instance.CurrentFlowState;

    private NullPlatform Device => _program!.Device;

    public void Dispose()
    {
        End();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void A_story_is_read_to_its_end_in_three_evenings() => Walk(() =>
    {
        Start();
        Click("A Light for the Road");
        Click("Back");
        Click("A Light for the Road");
        Click("Play", "Back");
        Read("Take some of the light with you. It knows the way.");
        Click("Menu");
        Click("Back to the catalog");
        See("A Light for the Road");
        End();

        Start();
        _said.Clear();
        Click("A Light for the Road");
        Click("Resume", "Back");
        Read("For a long time they saw a light on the hill.");
        // The choice was made the evening before.
        Assert.DoesNotContain("Tap the lantern or the key.", _said);
        Click("Next chapter");
        Read("The oil is used up, and on the hill there is still a light. So it has found the way.");
        // The window is closed in the middle of the story.
        End();

        Start();
        Click(Story);
        Click("Resume");
        Read("In spring someone brought a lantern to the village.");
        Click("Back to the catalog");
        See(Story);
        Assert.IsType<CatalogLandingFlowState>(Page);

        // From its page it begins again, and nothing is left of the first time.
        Click(Story);
        Click("Start again");
        Click("Start again");
        _said.Clear();
        Read("Tap the lantern or the key.");
    });

    /// <summary>As after an error that the story can't go on from.</summary>
    [Fact]
    public void A_restart_in_the_middle_of_a_story_leads_back_to_it() => Walk(() =>
    {
        Start();
        Click(Story);
        Click("Play", "Back");
        Read("Take some of the light with you. It knows the way.");
        GameManager.Reset();
        Click(Story);
        Click("Resume");
        Read("I will bring it back in spring.");
    });

    private void Walk(Action way)
    {
        if (_pictures is null) way();
        else
        {
            WindowHost.Run(window =>
            {
                _window = window;
                try
                {
                    way();
                }
                finally
                {
                    End();
                }
            });
        }

        Assert.True(_errors.Count == 0, string.Join("\n", _errors));
    }

    private void Start()
    {
        _program = new ProgramRun(_folder, new NullPlatform(width: 640, height: 360) { Graphics = _window?.Graphics });
        _program.Engine.Assets.WaitsForLoads = true;
    }

    private void End()
    {
        _program?.Close();
        _errors.AddRange(_program?.Errors ?? []);
        _program = null;
    }

    /// <summary>Taps on in each half second, and always on the street lantern: what can't be chosen yet doesn't mind.</summary>
    private void Read(string last)
    {
        Until(static () => Page is PlayingEpisodeFlowState, "The chapter doesn't begin.");
        for (int tap = 0; !_said.Contains(last); tap++)
        {
            Assert.True(tap < 200, $"The story stands still after: {string.Join(" | ", _said)}");
            if (Engine.Current.Scenes.Find("speech(Clone)") is not null) Tap(new Vector2(Device.Width, Device.Height) / 2);
            else if (Engine.Current.Scenes.Find("post(Clone)") is { } lantern) Tap(ScreenPoints.FromWorld(lantern.Transform.Position + Vector3.UnitY, Camera.Main));
            for (int frame = 0; frame < 30; frame++)
            {
                if (Engine.Current.Scenes.Find("text")?.Get<MeshText>()?.Text is { } text && text != _said.LastOrDefault()) _said.Add(text);
                Run();
            }
        }
    }

    /// <summary>Pages fade in, and a player looks at them first.</summary>
    private Vector2 See(string label, string? beside = null)
    {
        Until(() => Find(label) is not null && (beside is null || Find(beside) is not null), $"There is no {label}.");
        for (int frame = 0; frame < 60; frame++) Run();
        return Find(label) ?? throw new InvalidOperationException($"{label} has gone again.");
    }

    /// <param name="beside">Tells the page from another one with the same button.</param>
    private void Click(string label, string? beside = null) => Tap(See(label, beside));

    /// <returns>The middle of the button that a click would press.</returns>
    private Vector2? Find(string label)
    {
        var buttons = new List<Button>();
        Engine.Current.Scenes.FindAll(buttons);
        foreach (Button button in buttons)
        {
            if (!button.IsInteractable || (button.SceneObject.GetBelow<MeshText>()?.Text ?? button.SceneObject.Name) != label) continue;
            if (Clicks.Reach(button) is { } place) return place;
        }

        return null;
    }

    private void Tap(Vector2 place) => Device.Click(place, Run);

    private void Until(Func<bool> happened, string problem)
    {
        for (int frame = 0; !happened(); frame++)
        {
            Assert.True(frame < 6000, $"{problem} The player is in {Page}.");
            Run();
        }
    }

    /// <summary>The server and the player's slots answer beside the frames.</summary>
    private void Run()
    {
        Thread.Sleep(1);
        Engine.Current.Run(frames: 1);
        if (Time.Frame % 15 == 0) _program!.Display?.Capture().SavePng(Path.Combine(_pictures!, $"walk-{_pictureCount++:0000}.png"));
    }
}
