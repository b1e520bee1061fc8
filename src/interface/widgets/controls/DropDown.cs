using System;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Opens and closes an area below a button. Offered to stories.</summary>
public class DropDown : ScriptBehaviour
{
    [Authored]
    private DialogTransitionRectTransform? _dropDownArea;

    /// <summary>The button whose label shows the choice.</summary>
    [Authored]
    private Button? _button;

    private bool _open;

    /// <summary>When the area is open, and when it is closed.</summary>
    public event Action? OnDropDownOpen, OnDropDownClose;

    public SceneObject? DropDownObject => Area?.SceneObject;

    private DialogTransitionRectTransform? Area => _dropDownArea is { IsAlive: true } area ? area : null;

    public void OpenDropDown()
    {
        if (_open || Area is not { } area) return;
        _open = true;
        area.TransitionOpen(_ => OnDropDownOpen?.Invoke());
    }

    public void CloseDropDown()
    {
        if (!_open || Area is not { } area) return;
        _open = false;
        area.TransitionClose(_ => OnDropDownClose?.Invoke());
    }

    public void ToggleDropDown()
    {
        if (_open) CloseDropDown();
        else OpenDropDown();
    }

    public void SetButtonText(string? text) => GuiHelper.SetLabelText(_button, text);

    protected override void WhenEnabled()
    {
        if (Area is not { } area) return;
        area.SceneObject.SetActive(true);
        area.HideImmediate();
        _open = false;
    }
}
