using System;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

public interface IToggle
{
    bool GetValue();

    void SetValue(bool on);
}

/// <summary>A check box. Only clicks on it are told.</summary>
public class PraxelToggle : ScriptBehaviour, IToggle, IClickHandler
{
    [Authored]
    private SceneObject? _backgroundChecked, _backgroundUnchecked, _checkmark;

    [Authored]
    private MeshText? _label;

    [Authored]
    private PraxelToggleGroup? _toggleGroup;

    [Authored]
    private SceneEvent<bool> _clickedCallback = new();

    [Authored]
    private bool _isChecked;

    public virtual void OnPointerClick(PointerData data)
    {
        ToggleCheckedState();
        _toggleGroup?.NotifyTogglePressed(this);
        _clickedCallback.Raise(_isChecked);
    }

    public virtual bool GetValue() => _isChecked;

    public virtual void SetValue(bool on)
    {
        _backgroundChecked.SetGameObjectActive(on);
        _checkmark.SetGameObjectActive(on);
        _backgroundUnchecked.SetGameObjectActive(!on);
        _isChecked = on;
    }

    public void ToggleCheckedState() => SetValue(!_isChecked);

    /// <summary>Called after each click, besides those that came before.</summary>
    public void SetCallback(Action<bool> callback) => _clickedCallback.Add(_ => callback(_isChecked));

    public void SetToggleGroup(PraxelToggleGroup group)
    {
        _toggleGroup = group;
        group.RegisterToggle(this);
    }

    public void SetLabel(string? text) => GuiHelper.SetTextSafe(_label, text);

    /// <summary>A template can name the group.</summary>
    protected override void WhenWoken() => _toggleGroup?.RegisterToggle(this);
}
