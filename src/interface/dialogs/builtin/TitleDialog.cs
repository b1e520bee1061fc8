using System;
using System.Numerics;
using Stage;
using Stage.Text;
using Stage.Tweens;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Shown while the program starts.</summary>
public class TitleDialog : DialogBase
{
    public MeshText? ClientVersionLabel, TapToPlayLabel;
    public Button? TapToPlayButton;
    public CVFade? Fader;
    public SceneObject? OptionalLoadingScreenText;

    /// <summary>Words that appear letter by letter. The first tap completes them.</summary>
    public TextAnimation? TeleType;

    private static string Version => GameManager.CurrentConfig.bundleVersion ?? "";

    /// <summary>Shows the player's number behind the version.</summary>
    public void SetCVID(string? cvid) => GuiHelper.SetTextSafe(ClientVersionLabel, $"{Version} - {cvid}");

    /// <param name="autoTap">Changes nothing.</param>
    public void ShowTapToPlay(bool autoTap)
    {
        if (TapToPlayLabel is not { IsAlive: true } label || TapToPlayButton is not { IsAlive: true } button) return;
        StopLabel(label);
        label.Transform.DOPunchScaleSafe(new Vector3(0.1f), 6.2f, 2, 0).Repeat();
        GuiHelper.SetTextSafe(label, BuiltInStrings.Instance.TAP_TO_PLAY);
        label.SceneObject.SetActive(true);
        button.Interactable = true;
    }

    public void HideTapToPlay()
    {
        if (TapToPlayLabel is not { IsAlive: true } label || TapToPlayButton is not { IsAlive: true } button) return;
        StopLabel(label);
        label.SceneObject.SetActive(false);
        button.Interactable = false;
    }

    /// <summary>For programs that have more to say here.</summary>
    public virtual void ShowOptionalLoadingScreenText()
    {
    }

    public void TapToPlayButton_OnClick()
    {
        if (TeleType is { IsAlive: true, IsComplete: false } words)
        {
            words.AutoComplete = true;
            return;
        }

        if (GameManager.UX is null) return;
        GameManager.FirstTimeLogin = true;
        HideTapToPlay();
    }

    /// <summary>A fade that has nothing to do doesn't call back.</summary>
    public override void Hide(bool closing, Action? hiddenCallback = null)
    {
        if (Fader is { IsAlive: true, Showing: true, CanvasGroup.IsAlive: true } fader) fader.Hide(() => base.Hide(closing, hiddenCallback));
        else base.Hide(closing, hiddenCallback);
    }

    public override void Cleanup()
    {
        base.Cleanup();
        GameManager.UX?.Manager?.Publish(new CV.Core.NamedEvent("title_dialog_unloaded"));
    }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        HideTapToPlay();
        GuiHelper.SetTextSafe(ClientVersionLabel, Version);
    }

    /// <summary>A tween that is stopped halfway leaves the label at another size.</summary>
    private static void StopLabel(MeshText label)
    {
        Tween.Of(label.Transform).Kill();
        label.Transform.LocalScale = Vector3.One;
    }
}
