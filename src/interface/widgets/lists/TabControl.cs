using Stage;
using Stage.Drawing;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>How a tab looks while it is chosen, and while it isn't. Offered to stories.</summary>
public class TabControl : ScriptBehaviour
{
    private System.Numerics.Vector3 _originalScale;

    [Authored] private Image? _imageComponent;
    [Authored] private MeshText? _label;

    /// <summary>Lifts the chosen tab over the others.</summary>
    [Authored] private Canvas? _canvas;

    [Authored] private Button? _button;
    [Authored] private int _canvasLayerActive, _canvasLayerInactive;
    [Authored] private Sprite? _imageActive, _imageInactive;
    [Authored] private float _xScaleActive = 1, _xScaleInactive = 1;
    [Authored] private Colour _textColorActive = Colour.Black, _textColorInactive = Colour.Black;

    public void SetActive() => Show(true, _canvasLayerActive, _imageActive, _textColorActive, _xScaleActive);

    public void SetInactive() => Show(false, _canvasLayerInactive, _imageInactive, _textColorInactive, _xScaleInactive);

    protected override void WhenWoken() => _originalScale = Transform.LocalScale;

    private void Show(bool isChosen, int layer, Sprite? sprite, Colour text, float width)
    {
        if (_canvas is { } canvas) canvas.SortingOrder = layer;
        if (_imageComponent is { } image) image.Sprite = sprite;
        GuiHelper.SetInteractable(_button, !isChosen);
        ColorUtils.SetColor(_label, text);
        Transform.LocalScale = _originalScale with { X = width };
    }
}
