using System;
using Stage;
using Stage.UI;

namespace Corvane.Kelvar.UI;

/// <summary>What an object tells about itself. Until tooltips are shown, a click runs the action that it has besides.</summary>
public class CVTooltip : ScriptBehaviour, IClickHandler
{
    private SetupState _setupState = new();

    public void Setup(SetupState state_) => _setupState = state_;

    public void OnPointerClick(PointerData data)
    {
        if (_setupState.IsInteractive?.Invoke() ?? true) _setupState.NonToolTipClick?.Invoke();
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

        /// <summary>None means always.</summary>
        public Func<bool>? IsInteractive { get; set; }

        /// <summary>Whether a click shows it, not a long press.</summary>
        public bool OneClickShow { get; set; } = true;
    }
}

public static class Tooltip
{
    /// <summary>Where a tooltip lies, seen from its object.</summary>
    public enum Direction
    {
        Top = 0,
        Down = 1,
        Left = 2,
        Right = 3,
        Auto = 4,
    }
}
