using System.Numerics;
using Stage.Drawing;
using Stage.UI;

namespace Stage.Text;

/// <summary>Text with all that the text engine offers, in a canvas or in the scene.</summary>
public abstract class MeshText : Graphic, ILayoutElement
{
    [Authored]
    public string Text
    {
        get => Read(field) ?? "";
        set => Redraw(ref field, value ?? "");
    } = "";

    /// <summary>Whether tags in the text count.</summary>
    [Authored]
    public bool RichText
    {
        get => Read(field);
        set => Redraw(ref field, value);
    } = true;

    [Authored]
    public FontFamily? Font
    {
        get => Read(field);
        set => Redraw(ref field, value);
    }

    /// <summary>Without automatic sizing, the size that is drawn.</summary>
    [Authored]
    public float FontSize
    {
        get => Read(field);
        set => Redraw(ref field, value);
    } = 36;

    /// <summary>Whether the size is the largest one between the limits at which the text fits in.</summary>
    [Authored]
    public bool AutoSize
    {
        get => Read(field);
        set => Redraw(ref field, value);
    }

    [Authored]
    public float MinFontSize
    {
        get => Read(field);
        set => Redraw(ref field, value);
    } = 18;

    [Authored]
    public float MaxFontSize
    {
        get => Read(field);
        set => Redraw(ref field, value);
    } = 72;

    /// <summary>The size that is drawn.</summary>
    public float ChosenFontSize => FontSize;

    [Authored]
    public TextAlignment Alignment
    {
        get => Read(field);
        set => Redraw(ref field, value);
    } = TextAlignment.TopLeft;

    [Authored]
    public bool Wraps
    {
        get => Read(field);
        set => Redraw(ref field, value);
    } = true;

    [Authored]
    public TextOverflow Overflow
    {
        get => Read(field);
        set => Redraw(ref field, value);
    }

    /// <summary>The first one is 1.</summary>
    [Authored]
    public int PageToDisplay
    {
        get => Read(field);
        set => Redraw(ref field, value);
    } = 1;

    /// <summary>Counted in every overflow mode.</summary>
    public int PageCount => Info.PageCount;

    /// <summary>How many UTF-16 units of the text without tags are seen.</summary>
    [Authored]
    public int MaxVisibleCharacters
    {
        get => Read(field);
        set => Redraw(ref field, value);
    } = int.MaxValue;

    /// <summary>0 to 1, which is a tenth of the font size. Setting it gives the text a material of its own.</summary>
    [Authored]
    public float OutlineWidth
    {
        get => Read(field);
        set => Redraw(ref field, value);
    }

    [Authored]
    public Colour32 OutlineColour
    {
        get => Read(field);
        set => Redraw(ref field, value);
    } = new(0, 0, 0);

    [Authored]
    public bool HasGradient
    {
        get => Read(field);
        set => Redraw(ref field, value);
    }

    /// <summary>Multiplied with the colour of the text.</summary>
    [Authored]
    public CornerGradient Gradient
    {
        get => Read(field);
        set => Redraw(ref field, value);
    } = new(Colour.White, Colour.White, Colour.White, Colour.White);

    /// <summary>The material that several texts are drawn with; a change to it shows on all of them.</summary>
    [Authored]
    public Material? SharedMaterial
    {
        get => Read(field);
        set => Redraw(ref field, value);
    }

    public float PreferredWidth => 0;

    public float PreferredHeight => 0;

    public bool IsOverflowing => false;

    /// <summary>Whether the rectangle leaves something out.</summary>
    public bool IsTruncated => false;

    /// <summary>In the text without tags; -1 where everything fits in.</summary>
    public int FirstOverflowing => -1;

    /// <summary>What the letters cover, in the space of the rectangle.</summary>
    public Bounds TextBounds => default;

    /// <summary>Where characters, words, lines and pages are. The text is laid out for it, unless it hasn't changed.</summary>
    public TextInfo Info => new();

    public MeshRendering Rendering { get; set; }

    /// <summary>Set by every change of text or look; building the mesh clears it.</summary>
    public bool HasChanged { get; set; }

    /// <summary>Builds the mesh now, from scratch.</summary>
    public void Rebuild(bool alsoInactive = false)
    {
    }

    /// <summary>Shows a mesh in place of the text's own, until that is built again.</summary>
    public void SetMesh(Mesh mesh)
    {
    }

    /// <summary>What the text takes, when no line is longer than the width.</summary>
    public Vector2 Measure(string text, float width = float.PositiveInfinity) => default;

    void ILayoutElement.Measure(Axis axis)
    {
    }

    float ILayoutElement.MinSize(Axis axis) => 0;

    float ILayoutElement.PreferredSize(Axis axis) => axis == Axis.Horizontal ? PreferredWidth : PreferredHeight;

    float ILayoutElement.FlexibleSize(Axis axis) => -1;
}
