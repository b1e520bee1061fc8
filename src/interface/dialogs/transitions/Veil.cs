using System;
using System.Collections.Generic;
using Stage;
using Stage.Drawing;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// The ground of a dialog that is a card. One card is seen at a time, and one veil: a card that opens another lies back below it, and comes
/// again afterwards.
/// </summary>
public sealed class Veil : ScriptBehaviour
{
    private const float Duration = 0.2f;

    /// <summary>From the back to the front.</summary>
    private static readonly PerEngine<List<Veil>> _open = new(static () => []);

    private DialogBase? _dialog;
    private Image? _ground;
    private CanvasGroup? _card;
    private float _groundAlpha, _cardAlpha, _shownAlpha, _groundShare = 1, _cardShare = 1;

    public static bool IsAnyOpen => _open.Known is { Count: > 0 };

    protected override void WhenWoken()
    {
        (_dialog, _ground) = (SceneObject.Get<DialogBase>(), SceneObject.Get<Image>());
        _groundAlpha = _ground?.Colour.A ?? 0;
        foreach (Transform part in Transform.Children) _card ??= part.SceneObject.Get<CanvasGroup>();
    }

    protected override void WhenDisabled() => _open.Known?.Remove(this);

    /// <summary>Fades ground and card, after the dialog's own transition. A dialog on its way out keeps them as they are.</summary>
    protected override void AfterFrame()
    {
        List<Veil> open = _open.Current;
        int place = open.IndexOf(this);
        if (_dialog is not { IsShowing: true, IsHiding: false })
        {
            if (place >= 0) open.RemoveAt(place);
            return;
        }

        if (place < 0)
        {
            place = open.Count;
            open.Add(this);
            // A see-through ground isn't shown over another one. An opaque one hides all behind it in any case.
            if (place > 0 && _groundAlpha < 1) _groundShare = 0;
        }

        Move(ref _groundShare, place == 0 || _groundAlpha >= 1);
        Move(ref _cardShare, place == open.Count - 1);
        if (_ground is not null) _ground.Colour = _ground.Colour with { A = _groundAlpha * _groundShare };
        if (_card is null) return;
        // The transition may have given it another one since.
        if (_card.Alpha != _shownAlpha) _cardAlpha = _card.Alpha;
        _card.Alpha = _shownAlpha = _cardAlpha * _cardShare;
    }

    private static void Move(ref float share, bool isSeen) => share = Math.Clamp(share + (isSeen ? 1 : -1) * Time.RealDelta / Duration, 0, 1);
}
