using Stage;
using Stage.Text;

namespace Lyrra.Desktop.Publisher;

/// <summary>Shows the player's achievements, and those still to come.</summary>
internal sealed class AchievementsPage : PublisherPage
{
    [Authored] private Transform? _list;
    [Authored] private SceneObject? _unlocked;
    [Authored] private SceneObject? _locked;

    protected override void WhenWoken()
    {
        foreach (AchievementEntry entry in Platform.Awards.ListAchievements(Platform.Player!))
            (entry.isLocked ? _locked : _unlocked)!.Copy(_list).GetBelow<MeshText>()!.Text = Platform.Text($"achievement_{entry.name}");
    }
}
