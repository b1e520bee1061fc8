using System.Linq;
using Quorrel.UI;
using Stage;
using Stage.Text;

namespace Lyrra.Desktop.Publisher;

/// <summary>Shows the players of this machine, each one press away. As the menu it also lets the player sign out.</summary>
internal sealed class PlayersPage : PublisherPage
{
    [Authored] private Transform? _players;
    [Authored] private CVButton? _player;

    /// <summary>Says who is signed in. Only the menu has it.</summary>
    [Authored] private MeshText? _current;

    /// <summary>Only there if others have played.</summary>
    [Authored] private SceneObject? _others;

    public override void Leave()
    {
        if (Platform.Player is not null) base.Leave();
    }

    public void AddPlayer() => Platform.Turn(PageKind.NewPlayer);

    public void SignOut() => Enter(null);

    protected override void WhenWoken()
    {
        Profile? player = Platform.Player;
        if (_current is not null) _current.Text = player?.name ?? "";
        _others?.SetActive(Platform.Profiles.All.Count > 1);
        foreach (Profile other in Platform.Profiles.All.Where(other => other != player))
        {
            CVButton button = _player!.Copy(_players);
            button.Text!.Text = other.name;
            button.SceneObject.GetBelow<PlayerBadge>()!.Show(other);
            button.OnClick.Add(() => Enter(other));
        }
    }
}
