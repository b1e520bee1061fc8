using System;
using System.Collections.Generic;

namespace Stage.Text;

/// <summary>Cuts a shaped text into lines of a width.</summary>
internal static class LineBreaker
{
    /// <summary>Keeps a line whole that was measured and then gets exactly its own width.</summary>
    private const float Tolerance = 0.01f;

    /// <summary>Gives false where a single word had to be cut.</summary>
    public static bool Break(ShapedText text, float size, float width, List<TextLine> lines)
    {
        bool keepsWords = true;
        int piece = -1, pieceEnd = 0;
        float pieceSize = 0;
        ReadOnlySpan<float> advances = text.Advances;
        ReadOnlySpan<bool> mayBeginLine = text.MayBeginLine;
        foreach (ShapedText.Paragraph paragraph in text.Paragraphs)
        {
            // The way of the pen at the latest place to break, and without the spaces that end the line.
            int start = paragraph.Start, lastBreak = start;
            float pen = 0, penAtBreak = 0, ink = 0, inkAtBreak = 0;
            for (int i = start; i < paragraph.End; i++)
            {
                while (pieceEnd <= i)
                {
                    ShapedText.Piece next = text.Pieces[++piece];
                    (pieceEnd, pieceSize) = (next.End, next.Style.SizeIn(size));
                }

                if (mayBeginLine[i]) (lastBreak, penAtBreak, inkAtBreak) = (i, pen, ink);
                float advance = advances[i] * pieceSize;
                bool isSpace = char.IsWhiteSpace(text.Plain[i]);
                if (!isSpace && advance > 0 && pen + advance > width + Tolerance && i > start)
                {
                    if (lastBreak <= start)
                    {
                        (lastBreak, penAtBreak, inkAtBreak) = (i, pen, ink);
                        keepsWords = false;
                    }

                    lines.Add(new TextLine { Start = start, End = lastBreak, Width = inkAtBreak });
                    start = lastBreak;
                    pen -= penAtBreak;
                }

                pen += advance;
                if (!isSpace) ink = pen;
            }

            lines.Add(new TextLine { Start = start, End = paragraph.End, Width = start == paragraph.End ? 0 : ink, EndsParagraph = true });
            keepsWords &= ink <= width + Tolerance;
        }

        return keepsWords;
    }

    public static float AdvanceOf(ShapedText text, int index, TextStyle style, float size) => text.Advances[index] * style.SizeIn(size);
}
