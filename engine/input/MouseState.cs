using System.Numerics;

namespace Stage.Input;

internal sealed class MouseState
{
    public bool IsPresent { get; private set; }

    public Vector2 Position { get; private set; }

    public Vector2 Wheel { get; private set; }

    public ButtonSet Held { get; private set; }

    public ButtonSet Down { get; private set; }

    public ButtonSet Up { get; private set; }

    /// <summary>Whether a button was pressed or let go in this frame.</summary>
    public bool HasClicked => Down != default || Up != default;

    public void BeginFrame() => (Wheel, Down, Up) = (default, default, default);

    public void MoveTo(Vector2 position) => (Position, IsPresent) = (position, true);

    /// <summary>The mouse has left the window. While a button is held, it belongs to the window wherever it is.</summary>
    public void Leave() => IsPresent = Held != default;

    public void Turn(Vector2 wheel) => Wheel += wheel;

    /// <summary>False where the button has changed in this frame already.</summary>
    public bool TryPress(MouseButton button, bool isDown)
    {
        if (Held.Contains(button) == isDown) return true;
        if (Down.Contains(button) || Up.Contains(button)) return false;
        Held = Held.With(button, isDown);
        if (isDown) Down = Down.With(button, true);
        else Up = Up.With(button, true);
        return true;
    }

    public void ReleaseAll() => (Up, Held) = (new ButtonSet(Up.Bits | Held.Bits), default);
}

/// <summary>Some of the buttons; those beyond the 32nd are in none.</summary>
internal readonly record struct ButtonSet(uint Bits)
{
    public bool Contains(MouseButton button) => (Bits & BitOf(button)) != 0;

    public ButtonSet With(MouseButton button, bool contained) => new(contained ? Bits | BitOf(button) : Bits & ~BitOf(button));

    private static uint BitOf(MouseButton button) => (uint)button < 32 ? 1u << (int)button : 0;
}
