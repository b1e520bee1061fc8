using System;
using System.Numerics;
using Stage;
using Stage.Drawing;

namespace Gallery;

/// <summary>Places its children in rows, as many side by side as let the camera show them largest.</summary>
internal sealed class SceneGrid : ScriptBehaviour
{
    [Authored] private Camera? _camera = null;

    [Authored] private Vector2 _cell = new(3, 3);

    /// <summary>The room that stays free above, for a title.</summary>
    [Authored] private float _top = 1;

    private float _aspect;

    protected override void EachFrame()
    {
        if (_camera!.Aspect == _aspect) return;
        _aspect = _camera.Aspect;
        (int count, int columns, float height) = (Transform.Children.Count, 1, float.PositiveInfinity);
        for (int tried = 1; tried <= count; tried++)
        {
            float needed = MathF.Max(RowsOf(count, tried) * _cell.Y + _top, tried * _cell.X / _aspect);
            if (needed < height) (columns, height) = (tried, needed);
        }

        _camera.OrthographicSize = height / 2;
        int rows = RowsOf(count, columns);
        for (int i = 0; i < count; i++)
        {
            (int row, int column) = (i / columns, i % columns);
            int inRow = Math.Min(columns, count - row * columns);
            var place = new Vector2(column - (inRow - 1) / 2f, (rows - 1) / 2f - row) * _cell;
            Transform.Children[i].LocalPosition = new Vector3(place.X, place.Y - _top / 2, 0);
        }
    }

    private static int RowsOf(int count, int columns) => (count + columns - 1) / columns;
}
