using System;
using System.Numerics;
using Stage.Drawing;
using Stage.UI;

namespace Stage.Text;

/// <summary>Text with all that the text engine offers, in a canvas or in the scene.</summary>
public abstract class MeshText : TextGraphic
{
    private TextInfo _info = new();
    private (TextLayout? Layout, int Build) _infoOf;
    private int[] _vertices = [];
    private Material? _ownMaterial;

    protected MeshText() : base(fontSize: 36)
    {
    }

    /// <summary>Whether the size is the largest one between the limits at which the text fits in.</summary>
    [Authored]
    public bool AutoSize { get => Read(field); set => Remeasure(ref field, value); }

    [Authored]
    public float MinFontSize { get => Read(field); set => Remeasure(ref field, value); } = 18;

    [Authored]
    public float MaxFontSize { get => Read(field); set => Remeasure(ref field, value); } = 72;

    /// <summary>The size that is drawn.</summary>
    public float ChosenFontSize => Layout.Size;

    [Authored]
    public TextOverflow Overflow { get => Read(field); set => Redraw(ref field, value); }

    /// <summary>The first one is 1.</summary>
    [Authored]
    public int PageToDisplay { get => Read(field); set => Redraw(ref field, value); } = 1;

    /// <summary>Counted in every overflow mode.</summary>
    public int PageCount => IsAlive ? Layout.PageCount : 0;

    /// <summary>How many UTF-16 units of the text without tags are seen.</summary>
    [Authored]
    public int MaxVisibleCharacters { get => Read(field); set => Redraw(ref field, value); } = int.MaxValue;

    /// <summary>0 to 1, which is a tenth of the font size. Setting it gives the text a material of its own.</summary>
    [Authored]
    public float OutlineWidth
    {
        get => Read(field);
        set
        {
            if (value == OutlineWidth || !IsAlive) return;
            Redraw(ref field, value);
            if (SharedMaterial is { IsAlive: true } shared && shared != _ownMaterial) SharedMaterial = _ownMaterial = new Material(shared);
        }
    }

    [Authored]
    public Colour32 OutlineColour { get => Read(field); set => Redraw(ref field, value); } = new(0, 0, 0);

    [Authored]
    public bool HasGradient { get => Read(field); set => Redraw(ref field, value); }

    /// <summary>Multiplied with the colour of the text.</summary>
    [Authored]
    public CornerGradient Gradient
    {
        get => Read(field);
        set => Redraw(ref field, value);
    } = new(Colour.White, Colour.White, Colour.White, Colour.White);

    /// <summary>The material that several texts may be drawn with: a change to it shows on all of them.</summary>
    public Material? SharedMaterial { get => Material; set => Material = value; }

    public bool IsOverflowing => IsAlive && Layout.IsOverflowing;

    /// <summary>Whether the rectangle leaves something out.</summary>
    public bool IsTruncated => IsAlive && Layout.IsTruncated;

    /// <summary>In the text without tags; -1 where everything fits in.</summary>
    public int FirstOverflowing => IsAlive ? Layout.FirstOverflowing : -1;

    /// <summary>The box around the letters, in the space of the rectangle.</summary>
    public Bounds TextBounds
    {
        get
        {
            if (!IsAlive) return default;
            Rect covered = Layout.Bounds;
            return new Bounds(new Vector3(Corner + covered.Centre, 0), new Vector3(covered.Size, 0));
        }
    }

    /// <summary>
    /// The places of characters, words, lines and pages. The text is laid out for it, unless it hasn't changed. The next call writes into
    /// the same object.
    /// </summary>
    public TextInfo Info
    {
        get
        {
            if (!IsAlive) return _info = new TextInfo();
            if (_infoOf != (Layout, BuildCount)) ReadInfo();
            return _info;
        }
    }

    public MeshRendering Rendering
    {
        get => Read(field);
        set
        {
            if (Change(ref field, value) && IsOn && IsMarked) Engine.Current.UI.Meshes.Add(this);
        }
    }

    /// <summary>Set by every change of text or look; building the mesh clears it.</summary>
    public bool HasChanged { get => Read(field || IsMarked); set => Change(ref field, value); }

    /// <summary>How many letters have arrived, where an animation lets them appear.</summary>
    internal float Arrived
    {
        get;
        set => Redraw(ref field, value);
    } = float.PositiveInfinity;

    internal override bool EndsAtRect => Overflow == TextOverflow.Mask;

    internal override bool IsBuiltByOthers => Rendering == MeshRendering.LeaveToCaller;

    private TextLayout Layout => Block.Arrange(Format, RectTransform.Size);

    private Vector2 Corner => new(RectTransform.Rect.X, RectTransform.Rect.Y + RectTransform.Rect.Height);

    private protected override TextFormat Format => base.Format with
    {
        LargestFit = AutoSize ? MaxFontSize : 0,
        SmallestFit = MinFontSize,
        Overflow = Overflow,
        Page = PageToDisplay,
    };

    /// <summary>Builds the mesh now, from scratch.</summary>
    public void Rebuild(bool alsoInactive = false)
    {
        if (IsOn || alsoInactive && IsAlive) Build();
    }

    /// <summary>The size of a text when no line is longer than the width.</summary>
    public Vector2 Measure(string text, float width = float.PositiveInfinity) =>
        TextLayout.Measure(new ShapedText(text, Font ?? Engine.Running?.UI.DefaultFont, RichText), Format, width);

    /// <summary>The height of the text at its present width, in the font size that it gets where it may be no higher than this.</summary>
    public float HeightWithin(float most) => Math.Min(Block.Measure(Format, RectTransform.Size.X, most).Y, most);

    /// <summary>The caret before a character of the text without tags, or behind the last one; it has no width.</summary>
    public Rect FindCaret(int index)
    {
        if (!IsAlive) return default;
        Rect caret = Layout.FindCaret(index);
        return new Rect(Corner.X + caret.X, Corner.Y + caret.Y, 0, caret.Height);
    }

    /// <summary>The caret that is nearest to a point in the space of the rectangle.</summary>
    public int FindIndex(Vector2 point) => IsAlive ? Layout.FindIndex(point - Corner) : 0;

    /// <summary>
    /// Shows the letters of a mesh in place of the text's own, until those are built again. Their outlines move with them.
    /// </summary>
    public void SetMesh(Mesh mesh)
    {
        Span<GraphicVertex> own = Mesh.Vertices;
        (int firstOutline, int outlined) = Drawing.Outlines;
        ReadOnlySpan<Vertex> vertices = mesh.Vertices;
        for (int i = 0; i < Math.Min(vertices.Length, own.Length); i++)
        {
            if (i < outlined) own[firstOutline + i].Position += vertices[i].Position - own[i].Position;
            (own[i].Position, own[i].Colour, own[i].UV, own[i].UV2) = (vertices[i].Position, vertices[i].Colour, vertices[i].UV, vertices[i].UV2);
        }

        BuildCount++;
    }

    protected internal override void BuildMesh(GraphicMesh mesh)
    {
        HasChanged = false;
        _vertices = Drawing.Build(mesh, Layout, new TextLook(DrawnColour)
        {
            Gradient = HasGradient ? Gradient : null, Outline = Math.Clamp(OutlineWidth, 0, 1) / 10, OutlineColour = OutlineColour,
            VisibleCharacters = MaxVisibleCharacters, Arrived = Arrived,
        });
    }

    private protected override void WhenObjectRests()
    {
        base.WhenObjectRests();
        if (IsDying) _ownMaterial?.DestroyNow();
    }

    private void ReadInfo()
    {
        if (_vertices.Length != Layout.Characters.Count) Build();
        TextLayout layout = Layout;
        // Changed while it was built: the text is built again before it is shown.
        if (_vertices.Length != layout.Characters.Count) return;
        int letters = 0;
        foreach (int vertex in _vertices) letters += vertex >= 0 ? 1 : 0;
        ReadOnlySpan<GraphicVertex> vertices = Mesh.Vertices[..Math.Min(letters * 4, Mesh.Vertices.Length)];
        LetterMesh mesh = _info.Letters;
        mesh.Resize(vertices.Length);
        for (int i = 0; i < vertices.Length; i++)
            (mesh.Positions[i], mesh.UV[i], mesh.UV2[i], mesh.Colours[i]) = (vertices[i].Position, vertices[i].UV, vertices[i].UV2, vertices[i].Colour);

        LetterInfo[] characters = _info.Resize(layout.Characters.Count);
        for (int at = 0; at < layout.Lines.Count; at++)
        {
            TextLine line = layout.Lines[at];
            for (int i = line.First; i < line.First + line.Count; i++)
                characters[i] = new LetterInfo(layout.Characters[i].Index, _vertices[i] >= 0, Math.Max(_vertices[i], 0), Corner.Y + line.Baseline);
        }

        (_info.Words, _info.Lines, _info.PageCount) = (layout.Words, layout.Lines, layout.PageCount);
        _infoOf = (layout, BuildCount);
    }
}

/// <summary>The one who shows the mesh of a text after it was built.</summary>
public enum MeshRendering
{
    Render = 0,
    /// <summary>
    /// The code that set this. The text stays as it is seen until that code rebuilds it, and it may then show other vertices.
    /// </summary>
    LeaveToCaller = 1,
}

/// <summary>A colour for each corner of a letter.</summary>
public record struct CornerGradient(Colour TopLeft, Colour TopRight, Colour BottomLeft, Colour BottomRight);
