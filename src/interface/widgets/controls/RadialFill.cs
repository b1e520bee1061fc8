using System;
using Stage;
using Stage.Tweens;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// A ring of two layers. A gain shows on the back one first, which the front one fills up; a loss shows on the front one first. Offered to
/// stories.
/// </summary>
public class RadialFill : ScriptBehaviour
{
    public SceneObject? HashMarkContainer;
    public Image? Background, ReadyBackground;
    public Colour ReadyBackgroundOriginalColor;

    /// <summary>The back layer, and the front one.</summary>
    public Image? UnderfillImage, FillMaskImage;

    public Image? FillGlowImage, FillImage, RadialColorIndicator;

    /// <summary>Seconds for a whole turn: of the layer that goes ahead, and of the one that follows.</summary>
    public float UnderfillDuration = 0.1f, FillDuration = 0.3f;

    public float ColorDuration;
    public bool IgnoreTimeScale;

    private Tween _underfillTween, _fillTween;
    private bool _blockMainFill, _isCurrentlyIncrementing = true, _isSet;
    private float _currentValue;

    /// <summary>When the layer that follows is full, and when it is empty.</summary>
    public event Action? HandleRadialFilled, HandleRadialEmptied;

    /// <summary>Whether the second layer is held back. It catches up afterwards.</summary>
    [Authored(false)]
    public bool BlockMainFill
    {
        get => _blockMainFill;
        set
        {
            _blockMainFill = value;
            if (!value) FillUpMain();
        }
    }

    public float CurrentFillValue => _currentValue;

    /// <summary>Whether the layer that follows moves.</summary>
    public bool IsAnimating => _fillTween.IsActive;

    private Image? Ahead => _isCurrentlyIncrementing ? UnderfillImage : FillMaskImage;

    private Image? Behind => _isCurrentlyIncrementing ? FillMaskImage : UnderfillImage;

    /// <param name="newValue">From 0 to 1.</param>
    public void AnimateRadial(float newValue)
    {
        if (!_isSet) ResetRadialFill();
        if (newValue == 0) _blockMainFill = false;
        float former = _currentValue;
        _currentValue = newValue;
        if (newValue == former) return;
        _isCurrentlyIncrementing = newValue > former;
        AnimateRadialUnderFill(newValue);
        if (!_blockMainFill) AnimateRadialFill(newValue);
    }

    public void AnimateRadialUnderFill(float newValue)
    {
        _underfillTween.Kill();
        _underfillTween = Animate(Ahead, newValue, UnderfillDuration * WayOf(Ahead, newValue));
    }

    public void AnimateRadialFill(float newValue) => AnimateRadialFill(newValue, FillDuration * WayOf(Behind, newValue));

    /// <param name="duration">In seconds.</param>
    public void AnimateRadialFill(float newValue, float duration)
    {
        _fillTween.Kill();
        _fillTween = Animate(Behind, newValue, duration).WhenCompleted(() =>
        {
            if (_isCurrentlyIncrementing && Behind is { FillAmount: 1 }) RadialFilled();
            else if (!_isCurrentlyIncrementing && Behind is { FillAmount: 0 }) RadialEmptied();
        });
    }

    public void FillUpMain() => AnimateRadialFill(_currentValue);

    /// <summary>Each part keeps its own opacity.</summary>
    public void SetRadialColors(Colour underfill, Colour glow, Colour fill)
    {
        foreach ((Image? part, Colour colour) in (ReadOnlySpan<(Image?, Colour)>)
            [(UnderfillImage, underfill), (FillGlowImage, glow), (FillMaskImage, fill), (RadialColorIndicator, fill)])
        {
            if (part is { IsAlive: true }) part.Colour = colour with { A = part.Colour.A };
        }
    }

    public void ResetRadial()
    {
        _underfillTween.Kill();
        _fillTween.Kill();
        ResetRadialFill();
    }

    public void ResetRadialFill(float value = 0)
    {
        (_isSet, _isCurrentlyIncrementing, _currentValue) = (true, true, value);
        if (UnderfillImage is { IsAlive: true } back) back.FillAmount = value;
        if (FillMaskImage is { IsAlive: true } front) front.FillAmount = value;
    }

    public void RadialFilled() => HandleRadialFilled?.Invoke();

    public void RadialEmptied() => HandleRadialEmptied?.Invoke();

    /// <summary>A dialog may have set it before it was seen.</summary>
    protected override void WhenWoken()
    {
        if (!_isSet) ResetRadialFill();
    }

    protected override void WhenDestroyed()
    {
        _underfillTween.Kill();
        _fillTween.Kill();
    }

    private static float WayOf(Image? image, float value) => image is { IsAlive: true } ? Math.Abs(value - image.FillAmount) : 0;

    private Tween Animate(Image? image, float value, float duration) =>
        image.DOFillAmountSafe(value, duration).With(Ease.Linear).InRealTime(IgnoreTimeScale);
}
