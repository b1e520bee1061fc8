using System;
using System.Collections.Generic;
using Stage;
using Stage.Drawing;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// The ground of a dialog that is a card. One card is seen at a time, the one that lies in front, since it takes the press: the others lie back
/// below it, and come again afterwards. Together they darken no more than one does, also while one takes the place of another.
/// </summary>
public sealed class Veil : ScriptBehaviour
{
    private const float Duration = 0.2f;

    /// <summary>From the back to the front, with those on their way out.</summary>
    private static readonly PerEngine<List<Veil>> _shown = new(static () => []);

    /// <summary>Those whose cards don't come again, also when nothing lies in front of them.</summary>
    private static readonly PerEngine<List<Veil>> _left = new(static () => []);

    private DialogBase? _dialog;
    private Image? _ground;
    private CanvasGroup? _card;
    private float _groundAlpha, _cardAlpha, _shownAlpha;

    /// <summary>Null until the card is shown, which the dialog's own transition does.</summary>
    private float? _cardShare;

    public static bool IsAnyOpen => Front is not null;

    private static Veil? Front => _shown.Known?.FindLast(static veil => !veil._dialog!.IsHiding);

    /// <summary>What the cards belong to is being left: those that lie back now stay so, until <see cref="ComeBack"/>.</summary>
    public static void StayBack()
    {
        foreach (Veil veil in _shown.Current)
        {
            // Those in front may have begun to close already.
            if (veil._cardShare < 1) _left.Current.Add(veil);
        }
    }

    public static void ComeBack() => _left.Current.Clear();

    /// <summary>A template without a dialog of its own has one by then.</summary>
    protected override void WhenStarted()
    {
        (_dialog, _ground) = (SceneObject.Get<DialogBase>(), SceneObject.Get<Image>());
        _groundAlpha = _ground?.Colour.A ?? 0;
        foreach (Transform part in Transform.Children) _card ??= part.SceneObject.Get<CanvasGroup>();
    }

    protected override void WhenDisabled()
    {
        _shown.Known?.Remove(this);
        _cardShare = null;
    }

    /// <summary>After the dialog's own transition.</summary>
    protected override void AfterFrame()
    {
        List<Veil> shown = _shown.Current;
        if (_dialog is not { IsShowing: true })
        {
            shown.Remove(this);
            return;
        }

        if (!shown.Contains(this)) shown.Add(this);
        // Dialogs change places, too.
        shown.Sort(static (a, b) => HierarchyOrder.Compare(a.Transform, b.Transform));
        if (_ground is not null) _ground.Colour = _ground.Colour with { A = FindGround(shown) };
        if (_card is null || _dialog.IsHiding) return;
        bool isSeen = Front == this && !_left.Current.Contains(this);
        _cardShare = _cardShare is { } share ? Math.Clamp(share + (isSeen ? 1 : -1) * Time.RealDelta / Duration, 0, 1) : isSeen ? 1 : 0;
        // The transition may have given it another one since.
        if (_card.Alpha != _shownAlpha) _cardAlpha = _card.Alpha;
        _card.Alpha = _shownAlpha = _cardAlpha * _cardShare.Value;
    }

    /// <summary>What those behind leave to this one.</summary>
    private float FindGround(List<Veil> shown)
    {
        float behind = 0;
        for (int i = 0; shown[i] != this; i++) behind = shown[i].Darken(behind);
        float missing = Darken(behind) - behind;
        return missing > 0 ? Math.Min(missing / (1 - behind) / CanvasGroup.AlphaOf(SceneObject), 1) : 0;
    }

    private float Darken(float behind) => Math.Max(behind, Math.Min(behind + _groundAlpha * CanvasGroup.AlphaOf(SceneObject), _groundAlpha));
}
