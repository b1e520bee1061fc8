/*
 * Turns an arrow, places it at a distance and fades it in or out. Show for a rectangle works out
 * how far its border lies from the centre, then hands over to the simpler Show, which places the
 * arrow and begins the fade. Showing and hiding both end in DOFade, which keeps the one running
 * fade in _sequence. Scripts reach show and hide through the member table, without callbacks.
 */
using System;
using System.Numerics;
using CV.Core;
using Stage;
using Stage.Tweens;
using Stage.UI;
using Screen = Stage.Device.Screen;

namespace CV.Praxel;

/// <summary>An arrow that fades in where there is something to press.</summary>
public class PointerArrow : InspectableBehaviour
{
    private static readonly ScriptMembers<PointerArrow> _members = new ScriptMembers<PointerArrow>()
        .Function("show", arrow => (float angle = 0, float offset = 0) => arrow.Show(angle, offset))
        .Function("hide", arrow => () => arrow.Hide());

    private Tween _sequence;

    /// <summary>Turned to the direction of the arrow.</summary>
    [Authored]
    private RectTransform? _root;

    [Authored]
    private TweenTransform? _arrowBounce;

    [Authored]
    private Graphic? _arrow;

    /// <summary>Where the arrow lies, seen from the root, and how far away.</summary>
    [Authored]
    private Vector2 _offsetNormal;

    [Authored]
    private float _offset;

    [Authored]
    private float _fadeInDuration = 0.25f, _fadeOutDuration = 0.25f;

    [Authored]
    private Ease _fadeInEase = Ease.InOutQuad, _fadeOutEase = Ease.InOutQuad;

    protected override ScriptMembers Members => _members;

    public Colour Color { get => _arrow is { IsAlive: true } ? _arrow.Colour : default; set => ColorUtils.SetColor(_arrow, value); }

    public float Alpha { get => Color.A; set => ColorUtils.SetAlpha(_arrow, value); }

    /// <param name="angle">In degrees.</param>
    public void Show(float angle = 0, float offset = 0, Action? transitionComplete = null)
    {
        if (_root is { IsAlive: true } root) root.LocalEulerAngles = new Vector3(0, 0, angle);
        // With _offset 10, offset 5 and a normal of (0, -1) the place is (0, -15). A normal longer
        // than 1 stretches the distance.
        Vector2 place = (_offset + offset) * _offsetNormal;
        if (_arrowBounce is { IsAlive: true } bounce) bounce.localPosition = place;
        else if (_arrow is { IsAlive: true } arrow) arrow.Transform.LocalPosition = new Vector3(place, 0);
        DOFade(1, _fadeInDuration, _fadeInEase, transitionComplete);
    }

    /// <summary>Points at the border of a rectangle.</summary>
    /// <param name="anchorRect">In shares of the screen.</param>
    public void Show(Rect anchorRect, float angle = 0, float offset = 0, Action? transitionComplete = null)
    {
        // Both anchors meet in the centre of the rectangle. Shares of the screen fit here only if
        // the root's parent covers the screen.
        if (_root is { IsAlive: true } root) root.AnchorMin = root.AnchorMax = anchorRect.Centre;
        Transform.LocalEulerAngles = new Vector3(0, 0, angle);
        // Read after the turn above, because the world direction depends on it.
        Vector3 way = Transform.ToWorldDirection(new Vector3(_offsetNormal, 0));
        Vector2 half = anchorRect.Size / 2 * new Vector2(UIManager.ScreenWidth, UIManager.ScreenHeight);
        float across = DistanceTo(half.X, way.X), up = DistanceTo(half.Y, way.Y);
        // Takes the border that is met first. Half sizes of 192 and 54 with a way of (0.6, 0.8)
        // give 320 across and 67.5 up, so 67.5 counts. A 0 means that border is never met and
        // leaves the choice to the other; if both are 0, only the offset remains.
        Show(angle, (across, up) switch { (0, _) => up, (_, 0) => across, _ => Math.Min(across, up) } + offset, transitionComplete);

        // 0 where the way never gets there.
        static float DistanceTo(float border, float step) =>
            TextureUVScaler.NearZero(border) || TextureUVScaler.NearZero(step) ? 0 : MathF.Abs(border / step);
    }

    public void Hide(Action? transitionComplete = null) => DOFade(0, _fadeOutDuration, _fadeOutEase, transitionComplete);

    /// <summary>Takes the place of a fade that runs, whose callback never comes then.</summary>
    public void DOFade(float end, float duration, Ease ease, Action? callback)
    {
        // Killed even if the alpha is already right. A Hide straight after Show finds alpha 0 and
        // returns below, and the fade in would otherwise go on.
        _sequence.Kill();
        if (_arrow is not { IsAlive: true } arrow || arrow.Colour.A == end)
        {
            // With no living arrow, or nothing to fade, the callback comes at once, before this
            // method returns.
            callback?.Invoke();
            return;
        }

        _sequence = Tween.Sequence().Insert(0, arrow.DOFadeSafe(end, duration).With(ease));
        if (callback is not null) _sequence.Insert(duration, callback);
    }

    /// <summary>
    /// Starts unseen, so that the first Show has something to fade from.
    /// </summary>
    protected override void WhenWoken() => Alpha = 0;
}
