using System;
using Stage;
using Stage.Tweens;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Fades a group of elements in and out.</summary>
[Requires(typeof(CanvasGroup))]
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

    /// <summary>Whether it fades to the other state as soon as it is seen.</summary>
    public bool AutoPlay;

    /// <summary>Whether it goes back and forth for ever.</summary>
    public bool Loop;

    /// <summary>In seconds, from the end of a fade to the next one.</summary>
    public float LoopInterval;

    public bool IgnoreTimeScale = true;

    private Tween? _tween;
    private Tween _pause;
    private bool _isPlaying;

    /// <summary>Null where it shows already.</summary>
    public Tween? Show(Action? onComplete = null) => Fade(true, onComplete);

    /// <summary>Null where it is hidden already.</summary>
    public Tween? Hide(Action? onComplete = null) => Fade(false, onComplete);

    /// <summary>Shows it at once.</summary>
    public void SetIn() => Set(true);

    /// <summary>Hides it at once.</summary>
    public void SetOut() => Set(false);

    /// <summary>Ends the fade where it is, and with it a loop.</summary>
    public void Kill()
    {
        _tween?.Kill();
        _pause.Kill();
        _isPlaying = false;
    }

    public void ToggleInteractive(bool interactive) => CanvasGroup.Toggle(interactive);

    protected override void WhenWoken()
    {
        if (CanvasGroup is not { IsAlive: true }) CanvasGroup = SceneObject.Get<CanvasGroup>();
    }

    protected override void WhenStarted()
    {
        if (_isPlaying || CanvasGroup is not { IsAlive: true } group) return;
        group.Alpha = Showing ? ShowOpacity : HideOpacity;
        if (ControlsInteractive) ToggleInteractive(Showing);
        if (AutoPlay) Fade(!Showing, null);
    }

    protected override void WhenDestroyed() => Kill();

    private void Set(bool show)
    {
        if (Showing == show) return;
        _tween?.Kill();
        (Showing, _isPlaying) = (show, false);
        if (CanvasGroup is { IsAlive: true } group) group.Alpha = show ? 1 : 0;
    }

    private Tween? Fade(bool show, Action? onComplete)
    {
        if (Showing == show || !IsAlive || CanvasGroup is not { IsAlive: true } group) return null;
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

        _isPlaying = true;
        _tween = Tween.To(group, Properties.GroupAlpha, show ? ShowOpacity : HideOpacity, Length)
            .After(Delay)
            .InRealTime(IgnoreTimeScale)
            .WhenStarted(() =>
            {
                if (show && !SceneObject.IsActiveInHierarchy) SceneObject.SetActive(true);
            })
            .WhenCompleted(() =>
            {
                Guarded.Raise(onComplete);
                // The callback may have turned it round, or ended a loop.
                if (Showing != show) return;
                if (Loop && _isPlaying) _pause = Tween.Call(LoopInterval, () => Fade(!show, null)).InRealTime(IgnoreTimeScale);
                _isPlaying = false;
                if (ControlsInteractive) ToggleInteractive(show);
            });
        return _tween;
    }
}

internal static class CanvasGroups
{
    /// <summary>Whether pointers reach what is in a group.</summary>
    public static void Toggle(this CanvasGroup? group, bool interactive)
    {
        if (group is { IsAlive: true }) group.Interactable = group.BlocksHits = interactive;
    }
}
