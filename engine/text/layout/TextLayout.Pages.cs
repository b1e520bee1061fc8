/*
 * Gives lines that are already cut their pages and positions, and tells whether the text fits its
 * box. The public constructor has the lines cut, then calls Arrange: Paginate measures them and
 * deals them out to pages, and Arrange picks the shown range and moves it into place. FitsBox does
 * similar sums for each size that FindFit tries, but stores nothing. They share _lines, _box and
 * Size, so the lines must have been cut at the present Size.
 */
using System;

namespace Stage.Text;

/// <summary>How lines stand below each other, and on which page.</summary>
public sealed partial class TextLayout
{
    /// <summary>Keeps a text whole that was measured and then gets exactly its own size.</summary>
    private const float Tolerance = 0.01f;

    private bool ShowsAll => _format.Overflow is TextOverflow.Overflow or TextOverflow.Mask;

    private void Arrange()
    {
        Paginate();
        Page = _format.Overflow == TextOverflow.Page ? Math.Clamp(_format.Page, 1, PageCount) : 1;
        // Page lies within 1 and PageCount, and Paginate puts a line on each page, so both
        // searches find one.
        int first = ShowsAll ? 0 : _lines.FindIndex(line => line.Page == Page);
        int last = ShowsAll ? _lines.Count - 1 : _lines.FindLastIndex(line => line.Page == Page);
        float height = _lines[first].Ascent - _lines[last].Descent;
        for (int i = first + 1; i <= last; i++) height += _lines[i].Below(_lines[i - 1]);

        float baseline = FindTop(_lines[first], height) - _lines[first].Ascent;
        float left = float.PositiveInfinity, right = float.NegativeInfinity;
        for (int i = 0; i < _lines.Count; i++)
        {
            bool isShown = i >= first && i <= last;
            // Hidden lines before the range get the first shown baseline and those after it the
            // last, so baseline still belongs to the last shown line when Bounds reads it.
            if (isShown && i > first) baseline -= _lines[i].Below(_lines[i - 1]);
            // Dots end the last shown line if more lines follow, and also a shown line that is
            // itself too wide.
            bool endsWithDots = isShown && _format.Overflow == TextOverflow.Ellipsis
                && (i == last && last < _lines.Count - 1 || _lines[i].Width > _box.X + Tolerance);
            TextLine line = _lines[i] = Arrange(_lines[i] with { Baseline = baseline, IsShown = isShown }, endsWithDots);
            if (isShown && line.Width > 0) (left, right) = (Math.Min(left, line.Left), Math.Max(right, line.Left + line.Width));
        }

        // If no shown line has any width, left and right are still infinite; the box then gets
        // left 0 and width 0, but keeps its height.
        Bounds = new Rect(right > left ? left : 0, baseline + _lines[last].Descent, Math.Max(right - left, 0), height);
    }

    /// <summary>Gives each line its page, and its baseline below the top of that.</summary>
    private void Paginate()
    {
        for (int i = 0; i < _lines.Count; i++)
        {
            TextLine line = Measure(_lines[i]);
            float baseline = i == 0 ? -line.Ascent : _lines[i - 1].Baseline - line.Below(_lines[i - 1]);
            // With ascent 8, descent -2, a step of 12 and a box 30 high, lines reach down to 10,
            // 22 and 34, so the third begins page 2 with baseline -8. The first line is exempt,
            // which keeps page 1 from being empty.
            if (i > 0 && -baseline - line.Descent > _box.Y + Tolerance)
            {
                PageCount++;
                baseline = -line.Ascent;
                if (!IsOverflowing) FirstOverflowing = line.Start;
            }

            if (!IsOverflowing && line.Width > _box.X + Tolerance) FirstOverflowing = line.Start + CountFitting(line.Start, line.End, _box.X, out _);
            _lines[i] = line with { Page = PageCount, Baseline = baseline };
        }

        IsTruncated = IsOverflowing && !ShowsAll;
    }

    private bool FitsBox()
    {
        float baseline = 0;
        TextLine above = default;
        for (int i = 0; i < _lines.Count; i++)
        {
            TextLine line = Measure(_lines[i]);
            baseline -= i == 0 ? line.Ascent : line.Below(above);
            above = line;
            if (-baseline - line.Descent > _box.Y + Tolerance || line.Width > _box.X + Tolerance) return false;
        }

        return true;
    }

    /// <summary>The top of the shown lines: 0 is the upper edge of the box, less is below it.</summary>
    private float FindTop(in TextLine first, float height)
    {
        if (float.IsInfinity(_box.Y)) return 0;
        // The low byte is masked off, so only the vertical part of the alignment counts. With
        // height 20 in a box of 50, Middle gives -15 and Bottom -30.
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

    /// <summary>How far a line reaches up and down.</summary>
    private TextLine Measure(in TextLine line)
    {
        float ascent = 0, descent = 0, caps = 0, step = 0;
        for (int i = PieceAt(line.Start); i < _text.Pieces.Count && _text.Pieces[i].Start < line.End; i++)
        {
            // A height that the text sets holds for the letters of all fonts.
            Font? font = _format.LineHeight > 0 && _text.Family?.Fonts is [var own, ..] ? own : _text.Pieces[i].Face.LineFont;
            if (font is not null) Grow(font, _text.Pieces[i].Style.SizeIn(Size));
        }

        // An empty line is as high as a plain letter.
        if (step == 0 && _text.Family?.Fonts is [var plain, ..]) Grow(plain, Size);
        // Descent is 0 or less, so the gap is what the step leaves over: 12 - 8 - 2 = 2. Between
        // lines of equal measure, Below then gives back the step, 8 + 2 + 2 = 12.
        return line with { Ascent = ascent, Descent = descent, CapHeight = caps, Gap = step * (1 + _format.LineSpacing) - ascent + descent };

        void Grow(Font font, float size)
        {
            ascent = Math.Max(ascent, font.Ascent * size);
            descent = Math.Min(descent, font.Descent * size);
            caps = Math.Max(caps, font.CapHeight * size);
            step = Math.Max(step, (_format.LineHeight > 0 ? _format.LineHeight : font.LineHeight) * size);
        }
    }
}
