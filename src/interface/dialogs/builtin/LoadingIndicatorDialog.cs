using System.Collections;
using Stage;
using Stage.Text;
using Stage.Tweens;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Says that the program waits for a server, but not before it has waited for a while.</summary>
public class LoadingIndicatorDialog : DialogBase
{
    private const float FadeTime = 0.2f;

    /// <summary>In seconds.</summary>
    public float ShowDelayInSeconds = 1.3f;

    [Authored] private CanvasGroup? _canvasGroup = null;
    [Authored] private MeshText? _messageLabel = null;
    private Routine? _delayedShow;

    public void SetMessage(string? text) => GuiHelper.SetTextSafe(_messageLabel, text);

    /// <summary>Begins to wait anew.</summary>
    public override void OnShow()
    {
        StopRoutine(_delayedShow);
        if (_canvasGroup is not { IsAlive: true } group) return;
        Tween.Of(group).Kill();
        group.Alpha = ShowDelayInSeconds > 0 ? 0 : 1;
        if (ShowDelayInSeconds > 0) _delayedShow = StartRoutine(ShowLater(group));
    }

    public override void OnHide() => StopRoutine(_delayedShow);

    private IEnumerator ShowLater(CanvasGroup group)
    {
        yield return Wait.Seconds(ShowDelayInSeconds);
        Tween.Of(group).Kill();
        group.DOFadeSafe(1, FadeTime);
    }
}
