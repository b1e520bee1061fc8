using System;
using Stage;
using Stage.UI;

namespace Corvane.Kelvar.UI;

/// <summary>Tells a short press from a long one.</summary>
public class CVLongPressButton : CVWidget, IDownHandler, IUpHandler, IExitHandler
{
    private SetupState _setupState = new();

    /// <summary>Whether a finger is on it, and whether that press can still become a long one.</summary>
    private bool _isHeld, _pressed;

    private bool _alreadyActivated;
    private float _pressedTime;

    public void Setup(SetupState state) => _setupState = state;

    public void OnPointerDown(PointerData data)
    {
        _pressed = _setupState.IsInteractive?.Invoke() ?? true;
        (_isHeld, _alreadyActivated, _pressedTime) = (true, false, 0);
    }

    /// <summary>A finger that slides away, or scrolls, has pressed nothing.</summary>
    public void OnPointerExit(PointerData data) => _isHeld = _pressed = false;

    public void OnPointerUp(PointerData data)
    {
        bool isPress = _isHeld && !_alreadyActivated && !data.IsCancelled;
        _isHeld = _pressed = false;
        if (isPress) _setupState.NormalPress?.Invoke();
    }

    protected override void EachFrame()
    {
        if (!_pressed || _alreadyActivated) return;
        _pressedTime += Time.RealDelta;
        if (_pressedTime <= _setupState.TimeForLongPress) return;
        _alreadyActivated = true;
        _setupState.LongPress?.Invoke();
    }

    protected override void WhenDisabled() => _isHeld = _pressed = false;

    public class SetupState
    {
        /// <summary>In seconds of real time.</summary>
        public float TimeForLongPress { get; set; } = 0.25f;

        public Action? NormalPress { get; set; }

        public Action? LongPress { get; set; }

        /// <summary>Whether a press can become a long one. None means always.</summary>
        public Func<bool>? IsInteractive { get; set; }
    }
}
