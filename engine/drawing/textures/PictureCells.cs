using System;
using System.Collections.Generic;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>Knows of the squares of a picture whether they are opaque, empty, or neither.</summary>
internal sealed class PictureCells
{
    /// <summary>In pixels. Insides leave as much free at outlines: smaller copies of the picture mix their pixels.</summary>
    public const int Side = 16;

    /// <summary>Less isn't told from nothing on the screen, nor more from everything.</summary>
    private const byte LeastAlpha = 1, MostAlpha = 254;

    private readonly int _columns, _rows;
    private readonly (bool IsOpaque, bool IsEmpty)[] _cells;

    public PictureCells(Picture picture)
    {
        (_columns, _rows) = ((picture.Width + Side - 1) / Side, (picture.Height + Side - 1) / Side);
        _cells = new (bool, bool)[_columns * _rows];
        Array.Fill(_cells, (true, true));
        for (int y = 0; y < picture.Height; y++)
        {
            Span<(bool IsOpaque, bool IsEmpty)> cells = _cells.AsSpan(y / Side * _columns, _columns);
            for (int i = 0; i < cells.Length; i++)
            {
                int start = i * Side, least = byte.MaxValue, most = 0;
                foreach (Colour32 pixel in picture.Pixels.AsSpan(y * picture.Width + start, Math.Min(Side, picture.Width - start)))
                    (least, most) = (Math.Min(least, pixel.A), Math.Max(most, pixel.A));
                cells[i] = (cells[i].IsOpaque && least >= MostAlpha, cells[i].IsEmpty && most <= LeastAlpha);
            }
        }
    }

    /// <summary>The pieces that are opaque all around, in a part of the picture.</summary>
    public PicturePiece[] FindInsides(Rect part) => Find(part, (x, y) => IsInside(x, y, part));

    /// <summary>The pieces at outlines: neither opaque all around nor empty, with a margin of so many cells.</summary>
    public PicturePiece[] FindOutlines(Rect part, int margin) => Find(part, (x, y) => !IsInside(x, y, part) && !IsEmpty(x, y, margin));

    /// <summary>Puts cells together to few pieces. They touch each other without a gap, and don't overlap.</summary>
    private PicturePiece[] Find(Rect part, Func<int, int, bool> isWanted)
    {
        var found = new List<PicturePiece>();
        bool[] isTaken = new bool[_cells.Length];
        (int left, int low) = ((int)part.X / Side, (int)part.Y / Side);
        int right = Math.Min(_columns, (int)MathF.Ceiling(part.Max.X / Side)), top = Math.Min(_rows, (int)MathF.Ceiling(part.Max.Y / Side));
        for (int y = low; y < top; y++)
        {
            for (int x = left; x < right; x++)
            {
                if (!IsFree(x, y)) continue;
                (int endX, int endY) = (x + 1, y + 1);
                while (IsFree(endX, y)) endX++;
                while (IsRowFree(x, endX, endY)) endY++;
                for (int row = y; row < endY; row++) isTaken.AsSpan(row * _columns + x, endX - x).Fill(true);
                found.Add(new PicturePiece(ShareOf(x, y), ShareOf(endX, endY)));
            }
        }

        return [.. found];

        bool IsFree(int x, int y) => x < right && y < top && !isTaken[y * _columns + x] && isWanted(x, y);

        bool IsRowFree(int from, int to, int y)
        {
            for (int x = from; x < to; x++)
            {
                if (!IsFree(x, y)) return false;
            }

            return true;
        }

        Vector2 ShareOf(int x, int y) => Vector2.Clamp((new Vector2(x, y) * Side - part.Min) / part.Size, Vector2.Zero, Vector2.One);
    }

    private bool IsInside(int x, int y, Rect part)
    {
        if ((x - 1) * Side < part.X || (y - 1) * Side < part.Y || (x + 2) * Side > part.Max.X || (y + 2) * Side > part.Max.Y) return false;
        for (int i = 0; i < 9; i++)
        {
            if (!_cells[(y - 1 + i / 3) * _columns + x - 1 + i % 3].IsOpaque) return false;
        }

        return true;
    }

    private bool IsEmpty(int x, int y, int margin)
    {
        for (int row = Math.Max(y - margin, 0); row <= Math.Min(y + margin, _rows - 1); row++)
        {
            for (int column = Math.Max(x - margin, 0); column <= Math.Min(x + margin, _columns - 1); column++)
            {
                if (!_cells[row * _columns + column].IsEmpty) return false;
            }
        }

        return true;
    }
}

/// <summary>A rectangle of a sprite, in shares of it.</summary>
internal readonly record struct PicturePiece(Vector2 Min, Vector2 Max);
