using System;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Threading.Tasks;
using CV.Core;
using CV.Hub.App;
using CV.Hub.Core.Managers.Player;
using CV.Hub.UI;
using CV.Praxel;
using Stage;
using Stage.Device;
using Stage.Platform;
using Stage.Tests;
using Xunit;
using Task = System.Threading.Tasks.Task;

namespace Lyrra.Desktop.Tests;

/// <summary>The hub with a player who also plays on another device.</summary>
public sealed class HubSavesTests : ShippedHubTest
{
    private static string[] Damaged
    {
        get
        {
            string folder = Path.Combine(Application.PersistentFolder, "DamagedSaves");
            return Directory.Exists(folder) ? [.. Directory.GetFiles(folder).Select(static file => Path.GetFileName(file)[24..]).Order()] : [];
        }
    }

    [Fact]
    public void At_the_start_the_cloud_s_copy_counts()
    {
        Start("Ann");
        EngineTest.RunUntil(static () => PlayerManager.Instance?.Player.Id is not null);
        Player other = PlayerManager.Instance!.Player;
        other.Level = 7;
        Engine.Current.Quit();
        Engine.Current.Run();
        Start("Ann");
        Platform.Slots.ChangeElsewhere("player", Player.ToByteArray(other));
        EngineTest.RunUntil(static () => PlayerManager.Instance?.Player.Id is not null);
        Assert.Equal(7, PlayerManager.Instance!.Player.Level);
        Assert.Equal(["player"], Damaged);
    }

    /// <summary>Behind one, nobody could answer it, and nothing would be saved any more.</summary>
    [Fact]
    public void Loading_screens_leave_the_question_in_sight()
    {
        Start("Ann");
        EngineTest.RunUntil(static () => PlayerManager.Instance?.Player.Id is not null);
        Platform.Slots.ChangeElsewhere("player", Player.ToByteArray(new Player()));
        Task save = HubManager.UX!.WritePlayer(new Player { Level = 4 });
        EngineTest.RunUntil(() => FindButtons().Any(static button => button.Text?.Text == "This device’s"));
        HubLoadingScreenCoordinator.Instance.ForceCloseLoading();
        Assert.True(HubLoadingScreenCoordinator.Instance.BeginLoading("late"));
        EngineTest.RunUntil(static () => HubLoadingScreenCoordinator.Instance.CurrentLoadingModel is { IsPendingShow: false });
        Engine.Current.Run(frames: 60);
        ClickOnScreen("This device’s");
        EngineTest.RunUntil(() => save.IsCompleted);
        Assert.True(save.IsCompletedSuccessfully);
        Assert.Equal(4, Wait(HubManager.UX!.ReadPlayer())!.Level);
    }

    private void ClickOnScreen(string label)
    {
        Rect place = PlaceOf(FindButtons().Single(button => button.Text?.Text == label));
        Vector3 point = UIManager.Instance!.UICamera!.WorldToScreen(new Vector3(place.X + place.Width / 2, place.Y + place.Height / 2, 0));
        foreach (PlatformEventKind kind in (PlatformEventKind[])[PlatformEventKind.PointerMoved, PlatformEventKind.ButtonDown, PlatformEventKind.ButtonUp])
            Device.Send(new PlatformEvent(kind, 0, point.X, point.Y));
    }
}
