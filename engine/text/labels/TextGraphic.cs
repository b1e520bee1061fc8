using Stage.UI;

namespace Stage.Text;

/// <summary>The base of all texts, in canvases and in the scene.</summary>
public abstract class TextGraphic : Graphic, ILayoutElement
{
    private readonly TextBlock _block = new();

    private protected TextGraphic(float fontSize)
    {
        Drawing = new TextDrawing(this);
        FontSize = fontSize;
    }

    [Authored]
    public string Text { get => Read(field) ?? ""; set => Remeasure(ref field, value ?? ""); } = "";

    /// <summary>The text without tags.</summary>
    public string PlainText => IsAlive ? Block.Plain : "";

    /// <summary>Whether tags in the text count.</summary>
    [Authored]
    public bool RichText { get => Read(field); set => Remeasure(ref field, value); } = true;

    [Authored]
    public FontFamily? Font { get => Read(field); set => Remeasure(ref field, value); }

    /// <summary>Without automatic sizing, the size that is drawn.</summary>
    [Authored]
    public float FontSize { get => Read(field); set => Remeasure(ref field, value); }

    /// <summary>From one baseline to the next, in font sizes; 0 for what the font asks for.</summary>
    [Authored]
    public float LineHeight { get => Read(field); set => Remeasure(ref field, value); }

    [Authored]
    public TextAlignment Alignment { get => Read(field); set => Redraw(ref field, value); } = TextAlignment.TopLeft;

    /// <summary>Whether lines are broken at the edge of the rectangle.</summary>
    [Authored]
    public bool Wraps { get => Read(field); set => Remeasure(ref field, value); } = true;

    /// <summary>The width of the text with one line for each paragraph.</summary>
    public float PreferredWidth => Block.Measure(Format with { Wraps = false }).X;

    /// <summary>The height of the text at its present width.</summary>
    public float PreferredHeight => Block.Measure(Format, RectTransform.Size.X).Y;

    private protected TextDrawing Drawing { get; }

    private protected virtual TextFormat Format => new() { Size = FontSize, LineHeight = LineHeight, Alignment = Alignment, Wraps = Wraps };

    private protected TextBlock Block
    {
        get
        {
            _block.Set(Text, Font ?? Engine.Running?.UI.DefaultFont, RichText);
            return _block;
        }
    }

    void ILayoutElement.Measure(Axis axis)
    {
    }

    float ILayoutElement.MinSize(Axis axis) => 0;

    float ILayoutElement.PreferredSize(Axis axis) => axis == Axis.Horizontal ? PreferredWidth : PreferredHeight;

    float ILayoutElement.FlexibleSize(Axis axis) => -1;

    private protected override void SwitchOn()
    {
        Engine.Current.UI.Texts.Add(Drawing);
        base.SwitchOn();
        Layout.MarkDirty(RectTransform);
    }

    private protected override void SwitchOff()
    {
        Engine.Current.UI.Texts.Remove(Drawing);
        base.SwitchOff();
        Layout.MarkDirty(RectTransform);
    }

    private protected override void WhenObjectRests()
    {
        base.WhenObjectRests();
        if (IsDying) _block.Dispose();
    }
}
