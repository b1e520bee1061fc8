using System;
using Stage;
using Stage.UI;

namespace Corvane.Kelvar.UI;

/// <summary>Tells a short press from a long one.</summary>
public class CVLongPressButton : ScriptBehaviour, IDownHandler, IUpHandler
{
    private SetupState _setupState = new();
    private bool _pressed, _alreadyActivated;
    private float _pressedTime;

    public void Setup(SetupState state_) => _setupState = state_;

    public void OnPointerDown(PointerData data)
    {
        _pressed = _setupState.IsInteractive?.Invoke() ?? true;
        (_alreadyActivated, _pressedTime) = (false, 0);
    }

    public void OnPointerUp(PointerData data)
    {
        _pressed = false;
        if (!_alreadyActivated) _setupState.NormalPress?.Invoke();
    }

    protected override void EachFrame()
    {
        if (!_pressed || _alreadyActivated) return;
        _pressedTime += Time.RealDelta;
        if (_pressedTime <= _setupState.TimeForLongPress) return;
        _alreadyActivated = true;
        _setupState.LongPress?.Invoke();
    }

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
