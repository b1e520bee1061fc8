using System;

namespace Stage;

/// <summary>
/// A component's place in the frame since it was enabled last. Once it is disabled its turn is over, and whoever still lists it
/// passes it by.
/// </summary>
internal readonly record struct Turn(ScriptBehaviour Component, int Number)
{
    /// <summary>Lower frame orders first, then whoever was enabled first.</summary>
    public static Comparison<Turn> Order { get; } = static (a, b) =>
        a.Component.Kind.Order != b.Component.Kind.Order
            ? a.Component.Kind.Order.CompareTo(b.Component.Kind.Order)
            : a.Number.CompareTo(b.Number);

    public bool IsOver => Component.TurnNumber != Number;
}
