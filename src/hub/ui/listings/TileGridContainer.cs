using System;
using System.Numerics;
using CV.Praxel;
using Stage;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>
/// Shares its width among the tiles of its grid: as many columns as fit, but no more than the rows need. So two stories fill
/// a page as well as sixty. A layout element keeps the tiles from holding the grid open: its width has to be the room that there is.
/// </summary>
public class TileGridContainer : UIElement
{
    private int _count;

    /// <summary>Takes the tiles; its own object without it.</summary>
    [Authored] public Transform? tilesContainer;

    /// <summary>In a wide window, and in a tall one.</summary>
    [Authored] public TileSize wide = new(250, 840, 380, 48), tall = new(190, 840, 320, 24);

    public Transform Container => tilesContainer is { IsAlive: true } container ? container : Transform;

    protected override void WhenResized() => Arrange();

    protected override void EachFrame()
    {
        if (Container.Children.Count != _count) Arrange();
    }

    private void Arrange()
    {
        _count = Container.Children.Count;
        if (Container.SceneObject.Get<GridLayout>() is not { } grid || _count == 0) return;
        TileSize size = ScreenUtility.ScreenAspect() > 1 ? wide : tall;
        (float gap, float room) = (grid.Spacing.X, RectTransform.Size.X - size.Edge * 2);
        int most = Math.Max((int)((room + gap) / (size.Least + gap)), 1), rows = (_count + most - 1) / most, columns = (_count + rows - 1) / rows;
        grid.Padding = new Insets(size.Edge, size.Edge, grid.Padding.Top, grid.Padding.Bottom);
        grid.Columns = columns;
        grid.CellSize = new Vector2(columns == 1 ? Math.Min(room, size.Alone) : (room - gap * (columns - 1)) / columns, size.Height);
    }
}

/// <summary>In units of the canvas.</summary>
/// <param name="Alone">The most that a tile without neighbours takes. Several fill their row in the widest window.</param>
/// <param name="Edge">The free space beside the tiles.</param>
[Authored]
public readonly record struct TileSize(float Least, float Alone, float Height, float Edge);
