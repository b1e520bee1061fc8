using System;
using System.Numerics;

namespace Stage.Text;

/// <summary>
/// A text with its latest layout: what hasn't changed isn't shaped or laid out again, and what has gives its room to the next one.
/// </summary>
internal sealed class TextBlock : IDisposable
{
    private (string Text, FontFamily? Family, bool HasTags) _shapedFor;
    private ShapedText? _shaped;
    private (TextFormat Format, Vector2 Box) _arrangedFor;
    private TextLayout? _layout;
    private (TextFormat Format, float Width, float Height) _measuredFor;
    private Vector2? _measured;

    /// <summary>
    /// How much is being done at the moment. The program's own code may give a font or a picture, and read or change this text meanwhile:
    /// then what is still at work keeps its room.
    /// </summary>
    private int _depth;

    /// <summary>How many layouts were made.</summary>
    public int LayoutCount { get; private set; }

    public string Plain => _shaped?.Plain ?? "";

    public void Set(string text, FontFamily? family, bool hasTags)
    {
        if (_shaped is not null && _shapedFor == (text, family, hasTags)) return;
        _shapedFor = (text, family, hasTags);
        _depth++;
        var shaped = new ShapedText(text, family, hasTags);
        _depth--;
        // Changed on the way: the latest text holds.
        if (_shaped is not null && _shapedFor != (text, family, hasTags)) return;
        Dispose();
        _shaped = shaped;
    }

    /// <summary>Lays the text out. The result holds until the text, its format or its box change.</summary>
    public TextLayout Arrange(TextFormat format, Vector2 box)
    {
        if (_layout is not null && _arrangedFor == (format, box)) return _layout;
        _arrangedFor = (format, box);
        LayoutCount++;
        ShapedText? text = _shaped;
        _depth++;
        var layout = new TextLayout(text!, format, box);
        _depth--;
        if (text != _shaped || _arrangedFor != (format, box)) return layout;
        if (_depth == 0) _layout?.Dispose();
        return _layout = layout;
    }

    /// <inheritdoc cref="TextLayout.Measure"/>
    public Vector2 Measure(TextFormat format, float width = float.PositiveInfinity, float height = 0)
    {
        if (_measured is { } known && _measuredFor == (format, width, height)) return known;
        _measuredFor = (format, width, height);
        LayoutCount++;
        ShapedText? text = _shaped;
        _depth++;
        Vector2 measured = TextLayout.Measure(text!, format, width, height);
        _depth--;
        if (text == _shaped && _measuredFor == (format, width, height)) _measured = measured;
        return measured;
    }

    /// <summary>Forgets the text.</summary>
    public void Dispose()
    {
        if (_depth == 0)
        {
            _layout?.Dispose();
            _shaped?.Dispose();
        }

        (_shaped, _layout, _measured) = (null, null, null);
    }
}
