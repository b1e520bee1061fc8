using Stage.UI;

namespace Lyrra.Desktop.Publisher;

/// <summary>
/// The place of a card in the evening landscape: beside the book that the lights rise from, where the window is wide enough, and else in the
/// middle.
/// </summary>
internal sealed class BesideBook : UIElement
{
    /// <summary>In units of the canvas. Half of the book, with some air beside it; and what a card needs.</summary>
    private const float Book = 130, Card = 600, Edge = 24;

    protected override void WhenEnabled() => Arrange();

    protected override void WhenResized() => Arrange();

    private void Arrange()
    {
        if (SceneObject.Get<ColumnLayout>() is not { } column) return;
        float middle = RectTransform.Size.X / 2, start = middle + Book;
        column.Padding = column.Padding with { Left = middle - Book >= Card + Edge ? start : Edge };
    }
}
