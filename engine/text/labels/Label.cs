using Stage.UI;

namespace Stage.Text;

/// <summary>Plain text in a canvas.</summary>
public class Label : Graphic, ILayoutElement
{
    [Authored]
    public string Text
    {
        get => Read(field) ?? "";
        set => Redraw(ref field, value ?? "");
    } = "";

    [Authored]
    public float FontSize
    {
        get => Read(field);
        set => Redraw(ref field, value);
    } = 14;

    [Authored]
    public FontFamily? Font
    {
        get => Read(field);
        set => Redraw(ref field, value);
    }

    [Authored]
    public TextAlignment Alignment
    {
        get => Read(field);
        set => Redraw(ref field, value);
    } = TextAlignment.TopLeft;

    /// <summary>Whether lines are broken at the edge of the rectangle.</summary>
    [Authored]
    public bool Wraps
    {
        get => Read(field);
        set => Redraw(ref field, value);
    } = true;

    /// <summary>Whether tags in the text count.</summary>
    [Authored]
    public bool RichText
    {
        get => Read(field);
        set => Redraw(ref field, value);
    } = true;

    /// <summary>What the text takes in one line for each paragraph.</summary>
    public float PreferredWidth => 0;

    /// <summary>What the text takes at the width that it has.</summary>
    public float PreferredHeight => 0;

    void ILayoutElement.Measure(Axis axis)
    {
    }

    float ILayoutElement.MinSize(Axis axis) => 0;

    float ILayoutElement.PreferredSize(Axis axis) => axis == Axis.Horizontal ? PreferredWidth : PreferredHeight;

    float ILayoutElement.FlexibleSize(Axis axis) => -1;
}
