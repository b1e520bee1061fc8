using System;
using System.Collections.Generic;

namespace Stage.Text;

/// <summary>How lines stand below each other, and on which page.</summary>
public sealed partial class TextLayout
{
    /// <summary>Keeps a text whole that was measured and then gets exactly its own size.</summary>
    private const float Tolerance = 0.01f;

    /// <param name="Gap">What stays free above the line.</param>
    private readonly record struct RowHeight(float Ascent, float Descent, float CapHeight, float Gap)
    {
        /// <summary>From the baseline of the line above, which may have letters of another size.</summary>
        public float Below(RowHeight above) => Ascent + Gap - above.Descent;
    }

    /// <summary>Pen is how far the baseline lies below the top of the page.</summary>
    private readonly record struct PagedLine(RowHeight Height, int Page, float Pen);

    private bool ShowsAll => _format.Overflow is TextOverflow.Overflow or TextOverflow.Mask;

    private void Place()
    {
        List<PagedLine> lines = Paginate();
        Page = _format.Overflow == TextOverflow.Page ? Math.Clamp(_format.Page, 1, PageCount) : 1;
        int first = ShowsAll ? 0 : lines.FindIndex(line => line.Page == Page);
        int last = ShowsAll ? lines.Count - 1 : lines.FindLastIndex(line => line.Page == Page);
        float height = lines[first].Height.Ascent - lines[last].Height.Descent;
        for (int i = first + 1; i <= last; i++) height += lines[i].Height.Below(lines[i - 1].Height);

        float baseline = FindTop(lines[first].Height, height) - lines[first].Height.Ascent;
        for (int i = 0; i < lines.Count; i++)
        {
            bool isShown = i >= first && i <= last;
            if (isShown && i > first) baseline -= lines[i].Height.Below(lines[i - 1].Height);
            bool endsWithDots = isShown && _format.Overflow == TextOverflow.Ellipsis
                && (i == last && last < lines.Count - 1 || _lines[i].Width > _box.X + Tolerance);
            _rows.Add(PlaceRow(_lines[i], lines[i], baseline, isShown, endsWithDots));
        }

        float left = float.PositiveInfinity, right = float.NegativeInfinity;
        foreach (TextRow row in _rows)
        {
            if (row.IsShown && row.Width > 0) (left, right) = (Math.Min(left, row.Left), Math.Max(right, row.Left + row.Width));
        }

        Bounds = new Rect(right > left ? left : 0, baseline + lines[last].Height.Descent, Math.Max(right - left, 0), height);
    }

    private List<PagedLine> Paginate()
    {
        var lines = new List<PagedLine>(_lines.Count);
        float pen = 0;
        foreach (BrokenLine line in _lines)
        {
            RowHeight height = HeightOf(line);
            pen += lines.Count == 0 ? height.Ascent : height.Below(lines[^1].Height);
            if (lines.Count > 0 && pen - height.Descent > _box.Y + Tolerance)
            {
                PageCount++;
                pen = height.Ascent;
                if (!IsOverflowing) FirstOverflowing = line.Start;
            }

            if (!IsOverflowing && line.Width > _box.X + Tolerance) FirstOverflowing = line.Start + CountFitting(line.Start, line.End, _box.X, out _);
            lines.Add(new PagedLine(height, PageCount, pen));
        }

        IsTruncated = IsOverflowing && !ShowsAll;
        return lines;
    }

    private bool FitsBox()
    {
        float pen = 0;
        RowHeight above = default;
        for (int i = 0; i < _lines.Count; i++)
        {
            RowHeight height = HeightOf(_lines[i]);
            pen += i == 0 ? height.Ascent : height.Below(above);
            above = height;
            if (pen - height.Descent > _box.Y + Tolerance || _lines[i].Width > _box.X + Tolerance) return false;
        }

        return true;
    }

    /// <summary>Where the top of the shown lines lies.</summary>
    private float FindTop(RowHeight first, float height)
    {
        if (float.IsInfinity(_box.Y)) return 0;
        return (VerticalAlignment)((int)_format.Alignment & ~0xff) switch
        {
            VerticalAlignment.Middle => (height - _box.Y) / 2,
            VerticalAlignment.Bottom => height - _box.Y,
            VerticalAlignment.Baseline => first.Ascent - _box.Y / 2,
            VerticalAlignment.Midline => (first.Ascent - _box.Y) / 2,
            VerticalAlignment.Capline => first.Ascent - (first.CapHeight + _box.Y) / 2,
            _ => 0,
        };
    }

    private RowHeight HeightOf(BrokenLine line)
    {
        float ascent = 0, descent = 0, caps = 0, step = 0;
        for (int i = PieceAt(line.Start); i < _text.Pieces.Count && _text.Pieces[i].Start < line.End; i++)
        {
            if (_text.Pieces[i].Face.LineFont is { } font) Grow(font, _text.Pieces[i].Style.SizeIn(Size));
        }

        // An empty line is as high as a plain letter.
        if (step == 0 && _text.Family?.Fonts is [var plain, ..]) Grow(plain, Size);
        return new RowHeight(ascent, descent, caps, step * (1 + _format.LineSpacing) - ascent + descent);

        void Grow(Font font, float size)
        {
            ascent = Math.Max(ascent, font.Ascent * size);
            descent = Math.Min(descent, font.Descent * size);
            caps = Math.Max(caps, font.CapHeight * size);
            step = Math.Max(step, font.LineHeight * size);
        }
    }
}
