using System.Numerics;

namespace Stage.Text;

/// <summary>A text with its latest layout: what hasn't changed isn't shaped or laid out again.</summary>
internal sealed class TextBlock
{
    private (string Text, FontFamily? Family, bool HasTags) _shapedFor;
    private ShapedText? _shaped;
    private (TextFormat Format, Vector2 Box) _arrangedFor;
    private TextLayout? _layout;
    private (TextFormat Format, float Width) _measuredFor;
    private Vector2? _measured;

    /// <summary>How many layouts were made.</summary>
    public int LayoutCount { get; private set; }

    public string Plain => _shaped?.Plain ?? "";

    public void Set(string text, FontFamily? family, bool hasTags)
    {
        if (_shaped is not null && _shapedFor == (text, family, hasTags)) return;
        _shapedFor = (text, family, hasTags);
        _shaped = new ShapedText(text, family, hasTags);
        (_layout, _measured) = (null, null);
    }

    public TextLayout Arrange(TextFormat format, Vector2 box)
    {
        if (_layout is not null && _arrangedFor == (format, box)) return _layout;
        _arrangedFor = (format, box);
        LayoutCount++;
        return _layout = new TextLayout(_shaped!, format, box);
    }

    public Vector2 Measure(TextFormat format, float width = float.PositiveInfinity)
    {
        if (_measured is { } known && _measuredFor == (format, width)) return known;
        _measuredFor = (format, width);
        LayoutCount++;
        _measured = TextLayout.Measure(_shaped!, format, width);
        return _measured.Value;
    }
}
