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

    /// <param name="locRatio">The id of a text with both numbers.</param>
    /// <param name="locMax">The id of the text for a full bar.</param>
    /// <param name="secondBarValue">The second part of the bar, behind the first one.</param>
    public void SetupBar(string? locRatio, string? locMax, int progressValue, int totalValue, int secondBarValue)
    {
        bool isFull = progressValue == totalValue, hasSecond = !isFull && totalValue != 0 && secondBarValue != 0;
        int together = progressValue + secondBarValue;
        GuiHelper.SetTextSafe(
            _label,
            isFull ? GameProtoData.LocString(locMax)
            : totalValue == 0 ? null
            : GameProtoData.LocStringFormat(locRatio, LocalizedString.FormatNumber(together), LocalizedString.FormatNumber(totalValue)));
        Fill(_progressBarGreen, isFull ? 1 : totalValue == 0 ? 0 : (float)progressValue / totalValue);
        _progressBarBlue.SetGameObjectActive(hasSecond);
        if (hasSecond) Fill(_progressBarBlue, Math.Min((float)together / totalValue, 1));
    }

    protected override void WhenWoken() => ContentSizeLayoutElement.UpdateLayout(SceneObject, true);

    private static void Fill(SceneObject? bar, float share)
    {
        if (bar?.Transform is RectTransform shape) shape.AnchorMax = new Vector2(share, 1);
    }
}
