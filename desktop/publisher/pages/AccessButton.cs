using System;
using CV.Praxel;
using Stage;
using Stage.UI;

namespace Lyrra.Desktop.Publisher;

/// <summary>The button that opens the platform's menu. It stands in the corner of a page, and lies back while a card does.</summary>
internal sealed class AccessButton : ScriptBehaviour
{
    private const float FadeTime = 0.2f;

    /// <summary>How far the program's pages stay away from the edge of a window, wide or tall.</summary>
    private const float WideEdge = 48, TallEdge = 24;

    [Authored] private PlayerBadge? _badge;
    [Authored] private CanvasGroup? _group;
    [Authored] private RectTransform? _place;

    private bool _isLeaving;

    public void Open() => PublisherPlatform.Current.ShowPage(PageKind.Menu);

    public void Stay()
    {
        _isLeaving = false;
        _badge!.Show(PublisherPlatform.Current.Player);
    }

    /// <summary>Ends it, once it isn't seen any more.</summary>
    public void Leave() => _isLeaving = true;

    protected override void WhenWoken()
    {
        _group!.Alpha = 0;
        Arrange();
    }

    protected override void EachFrame()
    {
        bool isSeen = !_isLeaving && !Veil.IsAnyOpen && !PublisherPlatform.Current.IsPageOpen;
        _group!.Alpha = Math.Clamp(_group.Alpha + (isSeen ? 1 : -1) * Time.RealDelta / FadeTime, 0, 1);
        _group.Interactable = _group.BlocksHits = isSeen;
        if (_isLeaving && _group.Alpha == 0) SceneObject.Destroy();
    }

    /// <summary>By then the frame knows its window.</summary>
    protected override void AfterFrame() => Arrange();

    private void Arrange() => _place!.AnchoredPosition = _place.AnchoredPosition with { X = ScreenUtility.ScreenAspect() > 1 ? -WideEdge : -TallEdge };
}
