using Stage.UI;

namespace Stage.Text;

/// <summary>Plain text in a canvas.</summary>
public class Label : Graphic, ILayoutElement
{
    private readonly TextBlock _block = new();
    private readonly TextDrawing _drawing;

    public Label() => _drawing = new TextDrawing(this);

    [Authored]
    public string Text
    {
        get => Read(field) ?? "";
        set => Remeasure(ref field, value ?? "");
    } = "";

    [Authored]
    public float FontSize
    {
        get => Read(field);
        set => Remeasure(ref field, value);
    } = 14;

    [Authored]
    public FontFamily? Font
    {
        get => Read(field);
        set => Remeasure(ref field, value);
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
        set => Remeasure(ref field, value);
    } = true;

    /// <summary>Whether tags in the text count.</summary>
    [Authored]
    public bool RichText
    {
        get => Read(field);
        set => Remeasure(ref field, value);
    } = true;

    /// <summary>What the text takes in one line for each paragraph.</summary>
    public float PreferredWidth => Block.Measure(Format with { Wraps = false }).X;

    /// <summary>What the text takes at the width that it has.</summary>
    public float PreferredHeight => Block.Measure(Format, RectTransform.Size.X).Y;

    private TextFormat Format => new() { Size = FontSize, Alignment = Alignment, Wraps = Wraps };

    private TextBlock Block
    {
        get
        {
            _block.Set(Text, Font ?? Engine.Running?.UI.DefaultFont, RichText);
            return _block;
        }
    }

    protected internal override void BuildMesh(GraphicMesh mesh) =>
        _drawing.Build(mesh, Block.Arrange(Format, mesh.Rect.Size), new TextLook(DrawnColour) { StartsAtTop = true });

    void ILayoutElement.Measure(Axis axis)
    {
    }

    float ILayoutElement.MinSize(Axis axis) => 0;

    float ILayoutElement.PreferredSize(Axis axis) => axis == Axis.Horizontal ? PreferredWidth : PreferredHeight;

    float ILayoutElement.FlexibleSize(Axis axis) => -1;

    private protected override void SwitchOn()
    {
        Engine.Current.UI.Texts.Add(_drawing);
        base.SwitchOn();
        Layout.MarkDirty(RectTransform);
    }

    private protected override void SwitchOff()
    {
        Engine.Current.UI.Texts.Remove(_drawing);
        base.SwitchOff();
        Layout.MarkDirty(RectTransform);
    }
}
