namespace Stage.UI;

/// <summary>Children below each other, from the top down.</summary>
public sealed class ColumnLayout : LineLayout
{
    private protected override Axis Line => Axis.Vertical;
}
