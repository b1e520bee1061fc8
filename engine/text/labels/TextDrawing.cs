using System;
using System.Collections.Generic;
using System.Numerics;
using Stage.Drawing;
using Stage.UI;

namespace Stage.Text;

/// <summary>How the letters of a laid-out text look.</summary>
internal readonly record struct TextLook(Colour32 Colour)
{
    /// <summary>How many arriving letters are still faint.</summary>
    public const int Faint = 4;

    public CornerGradient? Gradient { get; init; }

    /// <summary>In shares of the font size.</summary>
    public float Outline { get; init; }

    public Colour32 OutlineColour { get; init; }

    /// <summary>Letters from this one on aren't seen.</summary>
    public int VisibleCharacters { get; init; } = int.MaxValue;

    /// <summary>How many letters have arrived; the latest ones are still faint.</summary>
    public float Arrived { get; init; } = float.PositiveInfinity;

    /// <summary>How much of a character is seen: 0 for nothing, 1 for all.</summary>
    public float ShareOf(in TextCharacter character) =>
        character.IsVisible && character.Index < VisibleCharacters ? Math.Clamp((Arrived - character.Index) / Faint, 0, 1) : 0;

    /// <summary>Also for spaces, below which a line goes on.</summary>
    public bool HasReached(in TextCharacter character) => character.Index < VisibleCharacters && character.Index < Arrived;

    /// <summary>Whether the corners of a letter are counted from the upper left one, not from the lower left one.</summary>
    public bool StartsAtTop { get; init; }
}

/// <summary>
/// Makes the quads of a text. Letters are drawn for the pixels that they cover, and again when the text has come to rest at another
/// size or position; on the way there they are stretched.
/// </summary>
internal sealed class TextDrawing(Graphic text)
{
    /// <summary>Letters that lie in the world are drawn as for sizes between these: near ones large, and far ones so small that no strokes get lost.</summary>
    private const float SmallestWorldSize = 8, WorldSize = 64;

    /// <summary>The textures that its letters and pictures come from. Those of pictures are the last ones, and so they are drawn in front.</summary>
    private readonly List<Texture> _pages = [];

    private int[] _vertices = [];
    private (float Scale, Vector2 Offset) _built, _seen;
    private int _version;

    /// <summary>How much had moved in all when the text was last looked for on the pixels.</summary>
    private long _moves = -1;

    /// <summary>The vertices of outlines: one for each of the letters, which are the first ones, in the same order.</summary>
    public (int First, int Count) Outlines { get; private set; }

    /// <summary>Has the letters drawn anew where they would be blurred or are gone.</summary>
    public void Check()
    {
        GlyphPages glyphs = Engine.Current.UI.Glyphs;
        foreach (Texture page in _pages) glyphs.Keep(page);
        if (_version == glyphs.Version && _seen == _built && _moves == Transform.Moves) return;
        _moves = Transform.Moves;
        (float, Vector2) pixels = FindPixels();
        if (_version != glyphs.Version || pixels != _built && pixels == _seen) text.MarkChanged();
        _seen = pixels;
    }

    /// <summary>Gives the first vertex of each character; −1 for those that aren't seen. The next call writes into the same array.</summary>
    public int[] Build(GraphicMesh mesh, TextLayout layout, TextLook look)
    {
        GlyphPages glyphs = Engine.Current.UI.Glyphs;
        _built = _seen = FindPixels();
        _pages.Clear();
        var corner = new Vector2(mesh.Rect.X, mesh.Rect.Y + mesh.Rect.Height);
        // A text that scrolls is built in each frame.
        if (_vertices.Length != layout.Characters.Count) _vertices = new int[layout.Characters.Count];
        int[] vertices = _vertices;
        int count = 0;
        // Letters come first, also those behind a picture.
        foreach (bool arePictures in (ReadOnlySpan<bool>)[false, true])
        {
            for (int i = 0; i < vertices.Length; i++)
            {
                TextCharacter character = layout.Characters[i];
                if (character.Sprite is not null != arePictures) continue;
                vertices[i] = arePictures ? AddPicture(character) : AddLetter(character, outline: 0);
                if (vertices[i] >= 0) count++;
            }
        }

        if (look.Outline > 0)
        {
            foreach (TextCharacter character in layout.Characters) AddLetter(character, look.Outline);
        }

        Outlines = (count * 4, mesh.Vertices.Length - count * 4);
        AddQuads(Outlines.First, Outlines.Count);
        AddQuads(0, Outlines.First);

        foreach (TextStroke whole in layout.Strokes)
        {
            if (Reached(whole) is not { } stroke) continue;
            (Vector2 min, Vector2 max) = OnPixels(stroke);
            mesh.AddQuad(Add(min, max, default, stroke.Style.Tint(look.Colour), Texture.White));
        }

        _version = glyphs.Version;
        return vertices;

        // Page by page. Each change of the page is drawn by itself, and the letters of a long text may come from several in turn.
        void AddQuads(int first, int length)
        {
            ReadOnlySpan<GraphicVertex> all = mesh.Vertices;
            foreach (Texture page in _pages)
            {
                for (int i = first; i < first + length; i += 4)
                {
                    if (ReferenceEquals(all[i].Page, page)) mesh.AddQuad(i);
                }
            }
        }

        int AddLetter(in TextCharacter character, float outline)
        {
            float arrived = look.ShareOf(character);
            if (arrived <= 0 || character.Font is not { } font) return -1;
            (float scale, Vector2 offset) = _built;
            if (scale <= 0) scale = Math.Clamp(-scale * character.Size, SmallestWorldSize, WorldSize) / Math.Max(character.Size, 1);
            Vector2 origin = (corner + character.Position) * scale + offset;
            float size = character.Size * scale, stroke = outline * size + (character.IsDrawnBold ? size / 36 : 0);
            DrawnGlyph drawn = glyphs.Find(font, character.Glyph, size, ref origin, stroke, character.Style.Italic);
            if (drawn.Page is null) return -1;
            Note(drawn.Page);
            Vector2 min = (origin + drawn.Area.Min - offset) / scale, max = (origin + drawn.Area.Max - offset) / scale;
            Colour32 tint = character.Style.Tint(
                outline > 0 ? look.OutlineColour with { A = (byte)(look.OutlineColour.A * look.Colour.A / 255) } : look.Colour);
            tint.A = (byte)MathF.Round(tint.A * arrived);
            return Add(min, max, drawn.UV, tint, drawn.Page, outline == 0 ? look.Gradient : null);
        }

        // A line comes with its letters.
        TextStroke? Reached(in TextStroke stroke)
        {
            (float left, float right, bool isWhole) = (float.MaxValue, float.MinValue, true);
            for (int i = stroke.First; i < stroke.First + stroke.Count; i++)
            {
                TextCharacter character = layout.Characters[i];
                if (!look.HasReached(character))
                {
                    isWhole = false;
                    continue;
                }

                left = Math.Min(left, character.Position.X);
                right = Math.Max(right, character.Position.X + character.Advance);
            }

            if (isWhole) return stroke;
            return left < right ? stroke with { Area = new Rect(left, stroke.Area.Y, right - left, stroke.Area.Height) } : null;
        }

        // A line lies on whole pixels, as far below the letters as in every other line of the text, and is never thinner than one.
        (Vector2 Min, Vector2 Max) OnPixels(in TextStroke stroke)
        {
            (Vector2 min, Vector2 max) = (corner + stroke.Area.Min, corner + stroke.Area.Max);
            (float scale, Vector2 offset) = _built;
            if (scale <= 0) return (min, max);
            float baseline = MathF.Round((corner.Y + stroke.Baseline) * scale + offset.Y);
            float low = baseline + MathF.Round((stroke.Area.Y - stroke.Baseline) * scale), height = MathF.Max(1, MathF.Round(stroke.Area.Height * scale));
            float left = MathF.Round(min.X * scale + offset.X), right = MathF.Round(max.X * scale + offset.X);
            return ((new Vector2(left, low) - offset) / scale, (new Vector2(right, low + height) - offset) / scale);
        }

        int AddPicture(in TextCharacter character)
        {
            float arrived = look.ShareOf(character);
            if (arrived <= 0 || character.Sprite is not { Texture: { } texture } sprite) return -1;
            Note(texture);
            Vector2 min = corner + character.Position;
            var tint = new Colour32(255, 255, 255, (byte)MathF.Round(character.Style.Tint(look.Colour).A * arrived));
            return Add(min, min + new Vector2(character.Advance, character.Size), sprite.UV, tint, texture);
        }

        void Note(Texture page)
        {
            if (_pages.Count == 0 || !ReferenceEquals(_pages[^1], page) && !_pages.Contains(page)) _pages.Add(page);
        }

        int Add(Vector2 min, Vector2 max, Rect uv, Colour32 tint, Texture page, CornerGradient? gradient = null)
        {
            (Vector2 low, Vector2 high) = (uv.Min, uv.Max);
            GraphicVertex bottomLeft = Corner(min.X, min.Y, low.X, low.Y, gradient?.BottomLeft);
            GraphicVertex topLeft = Corner(min.X, max.Y, low.X, high.Y, gradient?.TopLeft);
            GraphicVertex topRight = Corner(max.X, max.Y, high.X, high.Y, gradient?.TopRight);
            GraphicVertex bottomRight = Corner(max.X, min.Y, high.X, low.Y, gradient?.BottomRight);
            return look.StartsAtTop
                ? mesh.AddVertices(topLeft, topRight, bottomRight, bottomLeft)
                : mesh.AddVertices(bottomLeft, topLeft, topRight, bottomRight);

            GraphicVertex Corner(float x, float y, float u, float v, Colour? colour) =>
                new(new Vector3(x, y, 0), colour is { } own ? (Colour)tint * own : tint, new Vector2(u, v)) { Page = page };
        }
    }

    /// <summary>
    /// Pixels to a unit of the text, and what its zero point lies beside a whole pixel. A text in the world has no such scale: for that one it is
    /// below 0, and says about how many pixels a unit covers there.
    /// </summary>
    private (float Scale, Vector2 Offset) FindPixels()
    {
        if (text.Canvas?.Root is not { Mode: not CanvasMode.World } root) return (-FindWorldPixels(), default);

        // Not by way of the world: wherever a camera takes its canvas, letters come to lie on the same pixels.
        (float scale, Vector3 origin) = (root.ScaleFactor, default);
        for (Transform? at = text.Transform; at is not null && at != root.Transform; at = at.Parent)
        {
            scale *= at.LocalScale.X;
            origin = at.LocalPosition + Vector3.Transform(origin * at.LocalScale, at.LocalRotation);
        }

        if (!(scale > 0) || !float.IsFinite(scale)) return default;
        Vector2 pixel = root.Area.Centre + new Vector2(origin.X, origin.Y) * root.ScaleFactor;
        return (scale, new Vector2(pixel.X - MathF.Floor(pixel.X), pixel.Y - MathF.Floor(pixel.Y)));
    }

    /// <summary>In steps of two, so that a camera that moves a little changes nothing.</summary>
    private float FindWorldPixels()
    {
        if ((text.Canvas?.Root?.Camera ?? Camera.Main) is not { IsAlive: true } camera) return WorldSize;
        Matrix4x4 toWorld = text.Transform.LocalToWorld;
        Vector3 place = toWorld.Translation, seen = camera.WorldToScreen(place);
        float unit = new Vector3(toWorld.M21, toWorld.M22, toWorld.M23).Length();
        Vector3 above = camera.WorldToScreen(place + Vector3.Transform(Vector3.UnitY, camera.Transform.Rotation) * unit);
        float pixels = Vector2.Distance(new Vector2(seen.X, seen.Y), new Vector2(above.X, above.Y));
        return seen.Z > 0 && pixels > 0 && float.IsFinite(pixels) ? MathF.Pow(2, MathF.Ceiling(MathF.Log2(pixels))) : WorldSize;
    }
}
