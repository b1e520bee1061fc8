using System;
using Stage;
using Stage.Content;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Gives its element another form in tall windows, and the one that it had in all others. What isn't given stays as it is.</summary>
public class TallForm : UIElement
{
    /// <inheritdoc cref="TallWindow.Widest"/>
    [Authored]
    private float widest = TallWindow.Widest;

    /// <summary>
    /// The element's place in tall windows, written as in scene files. New anchors are filled, unless a size or an offset says otherwise.
    /// </summary>
    [Authored]
    private RectPlacement? rect;

    /// <summary>Of the text on its object.</summary>
    [Authored]
    private float? fontSize;

    /// <summary>Of the layout on its object.</summary>
    [Authored]
    private Insets? padding;

    private Action? _takeBack;

    protected override void WhenEnabled() => ScreenUtility.RegisterScreenEvents(Adjust);

    protected override void WhenDisabled() => ScreenUtility.UnScreenEvents(Adjust);

    private void Adjust()
    {
        bool isTall = TallWindow.IsOpen(widest);
        if (isTall == _takeBack is not null) return;
        if (isTall) TakeOn();
        else
        {
            _takeBack!();
            _takeBack = null;
        }
    }

    private void TakeOn()
    {
        _takeBack = static () => { };
        if (rect is not null)
        {
            RectPlacement before = rect.Before(RectTransform);
            rect.Apply(RectTransform, isNew: rect.AnchorMin is not null || rect.AnchorMax is not null);
            _takeBack += () => before.Apply(RectTransform, isNew: false);
        }

        if (fontSize is { } size && SceneObject.Get<MeshText>() is { } text)
        {
            float before = text.FontSize;
            text.FontSize = size;
            _takeBack += () => text.FontSize = before;
        }

        if (padding is { } room && SceneObject.Get<LayoutGroup>() is { } group)
        {
            Insets before = group.Padding;
            group.Padding = room;
            _takeBack += () => group.Padding = before;
        }
    }
}
