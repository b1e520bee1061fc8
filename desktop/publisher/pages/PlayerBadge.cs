using System.Globalization;
using Stage;
using Stage.Text;

namespace Lyrra.Desktop.Publisher;

/// <summary>A player in small: the first letter of the name.</summary>
internal sealed class PlayerBadge : ScriptBehaviour
{
    [Authored] private MeshText? _letter;

    public void Show(Profile? player) =>
        _letter!.Text = StringInfo.GetNextTextElement(player?.name ?? "").ToUpper(Engine.Current.Localizer.Culture);
}

/// <summary>The button that opens the platform's menu.</summary>
internal sealed class AccessButton : ScriptBehaviour
{
    [Authored] private PlayerBadge? _badge;

    public void Open() => PublisherPlatform.Current.ShowPage(PageKind.Menu);

    protected override void WhenWoken() => _badge!.Show(PublisherPlatform.Current.Player);
}
