using System;
using System.Linq;
using System.Numerics;
using CV.Hub.UI;
using CV.Praxel;
using Quorrel.UI;
using Stage;
using Stage.Input;
using Stage.Platform;
using Stage.Text;
using Stage.UI;
using Xunit;
using static Stage.Platform.PlatformEventKind;

namespace Lyrra.Desktop.Tests;

/// <summary>The tools of a program that was started for developers, as a tester uses them every day.</summary>
public sealed class TesterToolsTests : ShippedHubTest
{
    private protected override void StartHub(Engine engine)
    {
        HubDeveloperTools.Start(engine);
        base.StartHub(engine);
    }

    [Fact]
    public void Tools_and_log_can_be_closed_in_every_window()
    {
        Start("Ann");
        RunUntilCatalog();
        foreach ((int width, int height) in (ReadOnlySpan<(int, int)>)[(405, 720), (900, 720), (1280, 720)])
        {
            Device.Resize(width, height);
            foreach (string page in (string[])["Tools for testers", "The log"])
            {
                Open(page);
                Device.Click(Clicks.Reach(FindClose()!)!.Value);
                RunUntil(static () => FindClose() is null);
                Open(page);
                Type(Key.Escape);
                RunUntil(static () => FindClose() is null);
            }
        }
    }

    [Fact]
    public void What_the_tools_open_lies_in_front_of_them_and_they_in_front_of_the_rest()
    {
        Start("Ann");
        RunUntilCatalog();
        Play(FindSeries());
        Open("Tools for testers");
        Click("Begin the series again", "Cancel");
        Click("Show this error", "OK");
        Click("Ask for an update", "Get the update");
        Assert.Null(Reach("Start again"));
        Open("Tools for testers");
        Assert.NotNull(Reach("Start again"));

        void Click(string tool, string answer)
        {
            Find(tool).Press();
            RunUntil(() => Reach(answer) is not null, answer);
            if (answer != "Get the update") Device.Click(Reach(answer)!.Value);
            RunUntil(() => answer == "Get the update" || Reach(answer) is null);
        }
    }

    [Fact]
    public void The_chosen_speed_stays()
    {
        Start("Ann");
        RunUntilCatalog();
        Find("Time").Press();
        foreach ((string label, float speed) in (ReadOnlySpan<(string, float)>)[("× 3", 3), ("not", 0), ("× 1", 1)])
        {
            Find(label).Press();
            Engine.Current.Run(frames: 5);
            Assert.Equal(speed, Time.Scale);
        }
    }

    private static CVButton? FindClose() =>
        (Engine.Current.Scenes.Find<HubDebugDialog>()?.closeButton ?? Engine.Current.Scenes.Find<HubLogsDialog>()?.closeButton) as CVButton;

    private static string? LabelOf(CVButton button) => button.SceneObject.GetBelow<MeshText>()?.Text;

    private CVButton Find(string label)
    {
        CVButton? found = null;
        RunUntil(() => (found = FindButtons().Find(button => LabelOf(button) == label)) is not null, label);
        return found!;
    }

    private Vector2? Reach(string label) =>
        FindButtons().Where(button => LabelOf(button) == label).Select(Clicks.Reach).FirstOrDefault(static place => place is not null);

    /// <summary>From the developer menu.</summary>
    private void Open(string page)
    {
        if (Engine.Current.Scenes.Find<MenuWidget>() is null) Type(Key.F1);
        Find("Hub").Press();
        Engine.Current.Run(frames: 2);
        FindButtons().Single(button => button.SceneObject.GetAbove<ActionWidget>()?.Text == page).Press();
        RunUntil(static () => FindClose() is { } close && Clicks.Reach(close) is not null);
    }

    private void Type(Key key)
    {
        Device.Send(new(KeyDown, (long)key));
        Device.Send(new(KeyUp, (long)key));
        Engine.Current.Run(frames: 2);
    }
}
