using System.IO;
using System.Linq;
using CV.Core;
using CV.Hub.App;
using CV.Hub.Core.Managers.Player;
using CV.Hub.UI;
using Stage;
using Stage.Device;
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
        Device.Click(Clicks.MiddleOf(FindButtons().Single(static button => button.Text?.Text == "This device’s")));
        EngineTest.RunUntil(() => save.IsCompleted);
        Assert.True(save.IsCompletedSuccessfully);
        Assert.Equal(4, Wait(HubManager.UX!.ReadPlayer())!.Level);
    }
}
