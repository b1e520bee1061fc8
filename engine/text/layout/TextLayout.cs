using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;

namespace Stage.Text;

/// <summary>A text in its box: every character where it is drawn. Units are those of the box, from its upper left corner, y up.</summary>
public sealed partial class TextLayout : IDisposable
{
    private const string Dots = "…";

    /// <summary>Marks that are left out before dots.</summary>
    private const string EndOfSentence = ".,;:!?…–—-·、。，；：！？،؛؟";

    private readonly PooledList<TextCharacter> _characters;
    private readonly List<TextStroke> _strokes = [];
    private readonly List<TextLine> _lines = [];
    private readonly List<Run> _runs = [];
    private readonly ShapedText _text;
    private readonly TextFormat _format;
    private readonly Vector2 _box;
    private readonly float _wrapWidth;
    private List<TextWord>? _words;

    /// <param name="box">Width and height; a side that is infinite or 0 has no limit.</param>
    public TextLayout(ShapedText text, TextFormat format, Vector2 box) : this(text, format, box, text.Plain.Length + 1) => Arrange();

    /// <summary>Finds the lines alone.</summary>
    private TextLayout(ShapedText text, TextFormat format, Vector2 box, int characterCount)
    {
        _characters = new PooledList<TextCharacter>(characterCount);
        (_text, _format) = (text, format);
        _box = new Vector2(Limit(box.X), Limit(box.Y));
        _wrapWidth = format.Wraps ? _box.X : float.PositiveInfinity;
        Size = Math.Clamp(format.Size, 0, TextFormat.LargestSize);
        if (format.LargestFit > 0) Size = FindFit();
        else BreakLines();

        static float Limit(float side) => side > 0 ? side : float.PositiveInfinity;
    }

    /// <summary>The size of plain letters: the chosen one, where the text looked for one that fits.</summary>
    public float Size { get; private set; }

    /// <summary>In reading order.</summary>
    public IReadOnlyList<TextCharacter> Characters => _characters;

    public IReadOnlyList<TextLine> Lines => _lines;

    public IReadOnlyList<TextStroke> Strokes => _strokes;

    /// <summary>At least 1, in every overflow mode.</summary>
    public int PageCount { get; private set; } = 1;

    /// <summary>The page that is shown, where one is shown at a time.</summary>
    public int Page { get; private set; } = 1;

    /// <summary>Whether the text is larger than its box.</summary>
    public bool IsOverflowing => FirstOverflowing >= 0;

    /// <summary>Whether the box leaves something out.</summary>
    public bool IsTruncated { get; private set; }

    /// <summary>Index in the text without tags; −1 where everything fits in.</summary>
    public int FirstOverflowing { get; private set; } = -1;

    /// <summary>The box around the shown lines.</summary>
    public Rect Bounds { get; private set; }

    /// <summary>Letters and digits between spaces and punctuation.</summary>
    public IReadOnlyList<TextWord> Words => _words ??= FindWords();

    /// <summary>Width and height that a text takes, when no line is longer than the width.</summary>
    /// <param name="height">The height that the text's size is chosen to fit; 0 for no limit.</param>
    public static Vector2 Measure(ShapedText text, TextFormat format, float width = float.PositiveInfinity, float height = 0)
    {
        var layout = new TextLayout(text, format, new Vector2(width, height), characterCount: 0);
        layout.Paginate();
        return new Vector2(layout._lines.Max(line => line.Width), -layout._lines[^1].Baseline - layout._lines[^1].Descent);
    }

    /// <summary>For a layout whose characters nothing reads any more: the next one gets their room. Lines and words stay.</summary>
    public void Dispose() => _characters.Dispose();

    private bool BreakLines()
    {
        _lines.Clear();
        return LineBreaker.Break(_text, Size, _wrapWidth, _lines);
    }

    /// <summary>The largest size at which the text fits in, in steps too small to be seen.</summary>
    private float FindFit()
    {
        const float step = 0.25f;
        float least = Math.Clamp(_format.SmallestFit, 0, TextFormat.LargestSize);
        int low = 0, high = (int)((Math.Clamp(_format.LargestFit, least, TextFormat.LargestSize) - least) / step);
        while (low < high)
        {
            int middle = (low + high + 1) / 2;
            Size = least + middle * step;
            if (BreakLines() && FitsBox()) low = middle;
            else high = middle - 1;
        }

        Size = least + low * step;
        BreakLines();
        return Size;
    }

    private List<TextWord> FindWords()
    {
        var words = new List<TextWord>();
        int first = -1;
        for (int i = 0; i <= _characters.Count; i++)
        {
            bool isInside = i < _characters.Count && _characters[i].Index < _text.Plain.Length && IsWordPart(_text.Plain[_characters[i].Index]);
            if (isInside && first < 0) first = i;
            if (isInside || first < 0) continue;
            words.Add(new TextWord(first, i - first));
            first = -1;
        }

        return words;

        static bool IsWordPart(char unit) => char.IsLetterOrDigit(unit) || char.IsSurrogate(unit) || unit is '\'' or '’'
            || char.GetUnicodeCategory(unit) is System.Globalization.UnicodeCategory.NonSpacingMark;
    }
}
