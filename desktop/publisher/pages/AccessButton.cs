using Stage;

namespace Lyrra.Desktop.Publisher;

/// <summary>The button that opens the platform's menu.</summary>
internal sealed class AccessButton : ScriptBehaviour
{
    [Authored] private PlayerBadge? _badge;

    public void Open() => PublisherPlatform.Current.ShowPage(PageKind.Menu);

    protected override void WhenWoken() => _badge!.Show(PublisherPlatform.Current.Player);
}
