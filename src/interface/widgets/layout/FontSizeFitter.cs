using System.Collections.Generic;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Gives the label on its object a font size that is a share of a rectangle's height. Offered to stories.</summary>
public class FontSizeFitter : ScriptBehaviour
{
    private TextGraphic? _textElement;
    private float _cachedRatio, _cachedHeight;

    public RectTransform? Content;
    public float Ratio = 1;

    /// <summary>All on the object and below it.</summary>
    public static void UpdateFontSizes(SceneObject? sceneObject)
    {
        var fitters = new List<FontSizeFitter>();
        sceneObject?.GetAllBelow(fitters);
        if (fitters.Count > 0) Layout.Update();
        foreach (FontSizeFitter fitter in fitters) fitter.UpdateFontSize();
    }

    public void UpdateFontSize()
    {
        if (Content is not { IsAlive: true } content || _textElement is not { IsAlive: true } label) return;
        float height = content.Size.Y;
        if (Ratio == _cachedRatio && height == _cachedHeight) return;
        (_cachedRatio, _cachedHeight) = (Ratio, height);
        label.FontSize = height * Ratio;
    }

    /// <param name="updateCanvases">Whether the rectangle gets its size first.</param>
    public void UpdateFontSize(bool updateCanvases)
    {
        if (updateCanvases) Layout.Update();
        UpdateFontSize();
    }

    /// <summary>For events in templates.</summary>
    public void _UpdateFontSize() => UpdateFontSize(true);

    protected override void WhenWoken() => (_cachedRatio, _textElement) = (0, SceneObject.Get<TextGraphic>());
}
