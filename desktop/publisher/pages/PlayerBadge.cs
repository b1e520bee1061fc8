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
