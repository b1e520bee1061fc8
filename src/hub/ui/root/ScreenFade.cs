using System;
using Stage;
using Stage.Drawing;
using Stage.Tweens;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>Blackens the screen while one world takes the place of another.</summary>
public class ScreenFade : ScriptBehaviour
{
    private static readonly Colour _clear = new(0, 0, 0, 0), _black = new(0, 0, 0, 1);

    /// <summary>Covers the screen.</summary>
    public Image? FadeOutImage;

    /// <summary>In seconds, like all times here. They are real ones: a story may have stopped its own.</summary>
    public float FadeInTimeDelay;

    public float ScreenFadeInTime = 0.5f;
    public float FadeOutTimeDelay = 2;
    public float ScreenFadeOutTime = 0.25f;

    /// <summary>Counts fades. The newest one has the picture; earlier ones still call back.</summary>
    private int _turn;

    /// <summary>Whether the picture covers everything else.</summary>
    public bool IsBlack => FadeOutImage is { IsAlive: true, Colour.A: >= 1 } image && image.SceneObject.IsActive;

    /// <param name="callback">Runs when the screen is black, or at once where it can't be.</param>
    public void FadeInBlackoutScreen(Action? callback)
    {
        if (FadeOutImage is not { IsAlive: true } image)
        {
            callback?.Invoke();
            return;
        }

        image.Colour = _clear;
        image.SceneObject.SetActive(true);
        Fade(image, _black, FadeInTimeDelay, ScreenFadeInTime, callback);
    }

    public void FadeOutBlackoutScreen()
    {
        if (FadeOutImage is not { IsAlive: true } image) return;
        int turn = _turn + 1;
        image.Colour = _black;
        Fade(image, _clear, FadeOutTimeDelay, ScreenFadeOutTime, () =>
        {
            if (turn == _turn && image.IsAlive) image.SceneObject.SetActive(false);
        });
    }

    private void Fade(Image image, Colour end, float delay, float time, Action? whenOver)
    {
        int turn = ++_turn;
        (delay, time) = (Math.Max(0, delay), Math.Max(0, time));
        Tween.Of(image).Kill();
        if (time > 0) Tween.To(image, Properties.GraphicColour, end, time).With(Ease.Linear).After(delay).InRealTime();
        if (delay + time > 0) Tween.Call(delay + time, Finish).InRealTime();
        else Finish();

        void Finish()
        {
            if (turn == _turn && image.IsAlive) image.Colour = end;
            whenOver?.Invoke();
        }
    }
}
