using System;
using System.Numerics;
using CV.Core;
using CV.Ivra;
using Stage;
using Stage.Text;

namespace CV.Praxel;

/// <summary>A progress bar with a second part, for what comes on top. Offered to stories.</summary>
public class ProgressBarControl : ScriptBehaviour
{
    [Authored]
    private MeshText? _label;

    /// <summary>The bar's first and second part, which grow with their right anchors.</summary>
    [Authored]
    private SceneObject? _progressBarGreen, _progressBarBlue;

    /// <param name="locRatio_">The id of a text with both numbers.</param>
    /// <param name="locMax_">The id of the text for a full bar.</param>
    /// <param name="secondBarValue_">The second part of the bar, behind the first one.</param>
    public void SetupBar(string? locRatio_, string? locMax_, int progressValue_, int totalValue_, int secondBarValue_)
    {
        bool isFull = progressValue_ == totalValue_, hasSecond = !isFull && totalValue_ != 0 && secondBarValue_ != 0;
        int together = progressValue_ + secondBarValue_;
        GuiHelper.SetTextSafe(
            _label,
            isFull ? GameProtoData.LocString(locMax_)
            : totalValue_ == 0 ? null
            : GameProtoData.LocStringFormat(locRatio_, LocalizedString.FormatNumber(together), LocalizedString.FormatNumber(totalValue_)));
        Fill(_progressBarGreen, isFull ? 1 : totalValue_ == 0 ? 0 : (float)progressValue_ / totalValue_);
        _progressBarBlue.SetGameObjectActive(hasSecond);
        if (hasSecond) Fill(_progressBarBlue, Math.Min((float)together / totalValue_, 1));
    }

    protected override void WhenWoken() => ContentSizeLayoutElement.UpdateLayout(SceneObject, true);

    private static void Fill(SceneObject? bar, float share)
    {
        if (bar?.Transform is RectTransform shape) shape.AnchorMax = new Vector2(share, 1);
    }
}
