using System;
using System.Linq;
using System.Numerics;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Where each item of the list lies, whether it has a copy or not.</summary>
public partial class CVScrollPanel
{
    /// <summary>Items that fill a line exactly don't always do so in numbers.</summary>
    private const float Rounding = 0.01f;

    private ItemPlace[] _places = [];
    private Vector2 _viewSize;

    /// <summary>How far the widest line reaches.</summary>
    private float _widest;

    /// <summary>How far the view lies from the beginning.</summary>
    private float Offset => Horizontal ? -ContentPanel!.AnchoredPosition.X : ContentPanel!.AnchoredPosition.Y;

    /// <summary>Works out how many copies the view needs, and all places. Sizes that were seen already stay.</summary>
    private void Measure()
    {
        _viewSize = ScrollRect!.Viewport!.Size;
        Vector2 template = ((RectTransform)_prefab!.Transform).Size, step = template * ScaleModifier + new Vector2(XSpacing, YSpacing);
        int columns = FitToWidth && !Horizontal ? 1 : Fitting(_viewSize.X, step.X), rows = Fitting(_viewSize.Y, step.Y);
        if (Center && !Horizontal) LeftBorder = RightBorder = Math.Max(0, (_viewSize.X - step.X * columns + XSpacing) / 2);
        if (FitToWidth) template.X = FittedWidth;

        int known = Math.Min(_places.Length, _data.Count);
        Array.Resize(ref _places, _data.Count);
        for (int i = known; i < _places.Length; i++) _places[i].Size = template;
        _widest = 0;
        Arrange(0);
        SetCopyCount(Math.Min(_data.Count, Horizontal ? (columns + Slack) * rows : columns * (rows + Slack)));
        WhenEmptyGameObject?.SetActive(_data.Count == 0);

        static int Fitting(float view, float step) => step > 0 ? (int)Math.Clamp(view / step, 1, 1000) : 1;
    }

    private float FittedWidth => Math.Max(0, _viewSize.X - LeftBorder - RightBorder) / Math.Max(ScaleModifier, Rounding);

    /// <summary>
    /// Places all items from an index on. What the player sees stays where it is, even if something before it has another size now.
    /// </summary>
    private void Arrange(int from)
    {
        int seen = _places.Length > 0 && _copies.Exists(static copy => copy.Index >= 0) ? FindVisible().First : -1;
        float before = seen < 0 ? 0 : _places[seen].Along;
        float length = Flow(from);
        Vector2 size = Horizontal ? new(length + RightBorder, _widest + BottomBorder) : new(_widest + RightBorder, length + BottomBorder);
        ContentPanel!.SizeDelta = Vector2.Max(size, _viewSize);
        if (seen >= 0 && _places[seen].Along - before is not 0 and float way) ScrollRect!.Shift(Horizontal ? new Vector2(-way, 0) : new Vector2(0, way));
        foreach (ItemCopy copy in _copies)
        {
            if (copy.Index >= 0 && copy.Index < _places.Length) Place(copy);
        }
    }

    /// <summary>Fills lines in order while items fit in, and gives the end of the last one.</summary>
    private float Flow(int from)
    {
        (float start, float end, float gap, float lineGap) = Horizontal
            ? (TopBorder, _viewSize.Y - BottomBorder, YSpacing, XSpacing)
            : (LeftBorder, _viewSize.X - RightBorder, XSpacing, YSpacing);
        // A smaller item may find room in the line before.
        int line = from == 0 ? 0 : _places[Math.Max(_places[from].Line - 1, 0)].Line;
        float across = start, along = line == 0 ? Horizontal ? LeftBorder : TopBorder : _places[line].Along, thickness = 0;
        for (int i = line; i < _places.Length; i++)
        {
            ref ItemPlace place = ref _places[i];
            Vector2 size = place.Size * ScaleModifier;
            (float width, float height) = Horizontal ? (size.Y, size.X) : (size.X, size.Y);
            if (i > line && (across + width > end + Rounding || FitToWidth && !Horizontal))
            {
                along += thickness + lineGap;
                (line, across, thickness) = (i, start, 0);
            }

            (place.Line, place.Across, place.Along) = (line, across, along);
            _widest = Math.Max(_widest, across + width);
            across += width + gap;
            thickness = Math.Max(thickness, height);
        }

        return along + thickness;
    }

    /// <summary>From the beginning of the first line in view to the last item that is seen.</summary>
    private (int First, int Last) FindVisible()
    {
        float start = Offset, end = start + (Horizontal ? _viewSize.X : _viewSize.Y);
        return (_places[FindLast(start)].Line, FindLast(end));
    }

    /// <summary>The last item that begins before a distance.</summary>
    private int FindLast(float distance)
    {
        int low = 0, high = _places.Length - 1;
        while (low < high)
        {
            int middle = (low + high + 1) / 2;
            if (_places[middle].Along < distance) low = middle;
            else high = middle - 1;
        }

        return low;
    }

    private void Place(ItemCopy copy)
    {
        RectTransform rect = copy.Place;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.LocalScale) = (new(0, 1), new(0, 1), new(0.5f), new(ScaleModifier));
        if (FitToWidth) rect.SetSize(Axis.Horizontal, FittedWidth);
        rect.AnchoredPosition = CentreOf(copy.Index);
    }

    /// <summary>The middle of an item, seen from the upper left corner of the content.</summary>
    private Vector2 CentreOf(int index)
    {
        ItemPlace place = _places[index];
        Vector2 half = place.Size * ScaleModifier / 2;
        return Horizontal ? new(place.Along + half.X, -place.Across - half.Y) : new(place.Across + half.X, -place.Along - half.Y);
    }

    /// <summary>Whether a copy is larger or smaller than its item was.</summary>
    private bool NoteSize(ItemCopy copy)
    {
        if (copy.Index < 0 || copy.Index >= _places.Length) return false;
        Vector2 size = copy.Place.Size;
        if (Vector2.DistanceSquared(size, _places[copy.Index].Size) < Rounding * Rounding) return false;
        _places[copy.Index].Size = size;
        return true;
    }

    private struct ItemPlace
    {
        /// <summary>Unscaled, as it was seen last; before that, the template's.</summary>
        public Vector2 Size;

        /// <summary>The distances from the edges where lines and the list begin.</summary>
        public float Across, Along;

        /// <summary>The first index in its line.</summary>
        public int Line;
    }
}
