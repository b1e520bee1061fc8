using System;
using Stage;
using Stage.UI;

namespace Corvane.Kelvar.UI;

/// <summary>A text that an object tells about itself: a click shows it, or a long press.</summary>
public class CVTooltip : CVWidget, IClickHandler, IDownHandler, IUpHandler
{
    private SetupState _setupState = new();
    private bool _pressed, _showing;
    private float _pressedTime;

    private bool CanShow => TooltipManager.CanShow && !(string.IsNullOrEmpty(_setupState.Title) && string.IsNullOrEmpty(_setupState.Subtitle))
        && (_setupState.IsInteractive?.Invoke() ?? true);

    public void Setup(SetupState state) => _setupState = state;

    public void OnPointerClick(PointerData data)
    {
        if (!_setupState.OneClickShow) return;
        if (CanShow) Show();
        else _setupState.NonToolTipClick?.Invoke();
    }

    public void OnPointerDown(PointerData data) => (_pressed, _pressedTime) = (!_setupState.OneClickShow && CanShow, 0);

    public void OnPointerUp(PointerData data)
    {
        if (_setupState.OneClickShow) return;
        bool hasShown = _showing;
        Release();
        if (!hasShown && !data.IsCancelled) _setupState.NonToolTipClick?.Invoke();
    }

    protected override void EachFrame()
    {
        if (!_pressed || _showing) return;
        _pressedTime += Time.RealDelta;
        if (_pressedTime <= _setupState.TimeToDisplay) return;
        _showing = true;
        Show();
    }

    protected override void WhenDisabled() => Release();

    private void Show() => TooltipManager.ShowTooltip(SceneObject, _setupState.Title, _setupState.Subtitle, _setupState.DirectionOverride);

    /// <summary>The finger that held it open is gone.</summary>
    private void Release()
    {
        if (_showing) TooltipManager.HideCurrentTooltip();
        _pressed = _showing = false;
    }

    public class SetupState
    {
        public string? Title { get; set; }

        public string? Subtitle { get; set; }

        public Tooltip.Direction DirectionOverride { get; set; } = Tooltip.Direction.Auto;

        /// <summary>How many seconds of real time a press takes that shows it.</summary>
        public float TimeToDisplay { get; set; } = 0.25f;

        /// <summary>Runs on a click that shows no tooltip.</summary>
        public Action? NonToolTipClick { get; set; }

        /// <summary>Whether the object answers now. Without this it always does.</summary>
        public Func<bool>? IsInteractive { get; set; }

        /// <summary>Whether a click shows it, not a long press.</summary>
        public bool OneClickShow { get; set; } = true;
    }
}
