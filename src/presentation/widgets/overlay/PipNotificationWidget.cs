using System;
using System.Numerics;
using Stage;
using Stage.Text;

namespace CV.Praxel;

/// <summary>A badge in a corner of its parent, with a count or a mark. It hides where there is nothing to show.</summary>
public class PipNotificationWidget : ScriptBehaviour
{
    private SetupState? _currentState;

    [Authored]
    public MeshText? Value { get; set; }

    public void Setup(SetupState state_)
    {
        if (_currentState is { } former)
        {
            Log.Warning("Conflicting values are trying to occupy a single pip. "
                + $"Former value: {former.GetValue?.Invoke()} New value: {state_.GetValue?.Invoke()}");
        }

        _currentState = state_;
        if (Transform is RectTransform rectangle)
        {
            rectangle.Pivot = new Vector2(0.5f, 0.5f);
            rectangle.SetAnchor(state_.Anchor switch
            {
                Anchor.TopLeft => AnchorPresets.TopLeft,
                Anchor.BottomLeft => AnchorPresets.BottomLeft,
                Anchor.BottomRight => AnchorPresets.BottomRight,
                _ => AnchorPresets.TopRight,
            });
            rectangle.AnchoredPosition = state_.Offset;
        }

        if (Value is not null) Value.FontSize = state_.FontSize;
        Refresh();
    }

    public void Refresh()
    {
        string text = GetValueSafe(_currentState?.GetValue?.Invoke());
        SceneObject.SetActive(text.Length > 0);
        GuiHelper.SetTextSafe(Value, text);
    }

    /// <summary>Counts above 99 are "99+", nothing is shown below 1, and true is a mark.</summary>
    public static string GetValueSafe(object? value_) => value_ switch
    {
        int and > 99 => "99+",
        int and < 1 or false => "",
        true => "!",
        _ => value_?.ToString() ?? "",
    };

    public class SetupState
    {
        public Func<object?>? GetValue { get; set; }

        public int FontSize { get; set; } = 18;

        public Vector2 Offset { get; set; }

        public Anchor Anchor { get; set; } = Anchor.TopRight;

        public Theme Theme { get; set; } = Theme.Orange;
    }

    public enum Anchor
    {
        TopLeft = 0,
        TopRight = 1,
        BottomLeft = 2,
        BottomRight = 3,
    }

    public enum Theme
    {
        Red = 0,
        Blue = 1,
        Orange = 2,
        Green = 3,
        Gray = 4,
    }
}
