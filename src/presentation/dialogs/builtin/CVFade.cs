using System;
using Stage;
using Stage.Tweens;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Fades a group of elements in and out.</summary>
public class CVFade : ScriptBehaviour
{
    [Authored]
    public CanvasGroup? CanvasGroup;

    public float ShowOpacity = 1;
    public float HideOpacity;

    /// <summary>In seconds, like <see cref="Delay"/>.</summary>
    public float Length = 0.5f;

    public float Delay;
    public bool Showing;
    public bool ControlsInteractive = true;
    public bool IgnoreTimeScale = true;

    private Tween? _tween;

    /// <summary>Null where it shows already.</summary>
    public Tween? Show(Action? onComplete_ = null) => Fade(true, onComplete_);

    /// <summary>Null where it is hidden already.</summary>
    public Tween? Hide(Action? onComplete_ = null) => Fade(false, onComplete_);

    public void ToggleInteractive(bool interactive_)
    {
        if (CanvasGroup is { IsAlive: true } group) group.Interactable = group.BlocksHits = interactive_;
    }

    protected override void WhenWoken()
    {
        if (CanvasGroup is not { IsAlive: true }) CanvasGroup = SceneObject.Get<CanvasGroup>();
    }

    protected override void WhenStarted()
    {
        if (_tween is not null || CanvasGroup is not { IsAlive: true } group) return;
        group.Alpha = Showing ? ShowOpacity : HideOpacity;
        if (ControlsInteractive) ToggleInteractive(Showing);
    }

    private Tween? Fade(bool show, Action? onComplete)
    {
        if (Showing == show || CanvasGroup is not { IsAlive: true } group) return null;
        Showing = show;
        if (show && ControlsInteractive) ToggleInteractive(true);
        _tween?.Kill();
        if (Length <= 0)
        {
            group.Alpha = show ? 1 : 0;
            if (!show && ControlsInteractive) ToggleInteractive(false);
            onComplete?.Invoke();
            return _tween;
        }

        _tween = Tween.To(() => group.Alpha, alpha => group.Alpha = alpha, show ? ShowOpacity : HideOpacity, Length)
            .After(Delay)
            .InRealTime(IgnoreTimeScale)
            .WhenStarted(() =>
            {
                if (show && !SceneObject.IsActiveInHierarchy) SceneObject.SetActive(true);
            })
            .WhenCompleted(() =>
            {
                onComplete?.Invoke();
                if (ControlsInteractive) ToggleInteractive(show);
            });
        return _tween;
    }
}
