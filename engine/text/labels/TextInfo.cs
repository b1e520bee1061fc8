using System;
using System.Collections.Generic;
using System.Numerics;
using Stage.Drawing;

namespace Stage.Text;

/// <summary>How a text is laid out and built.</summary>
public sealed class TextInfo
{
    private LetterInfo[] _characters = [];

    /// <summary>In reading order: glyphs, and characters without one.</summary>
    public IReadOnlyList<LetterInfo> Characters => _characters;

    public IReadOnlyList<TextWord> Words { get; internal set; } = [];

    public IReadOnlyList<TextLine> Lines { get; internal set; } = [];

    public int PageCount { get; internal set; } = 1;

    /// <summary>The letters of all fonts.</summary>
    public LetterMesh Letters { get; } = new();

    /// <summary>For an animated text, which is read in each frame: gives the characters to be written.</summary>
    internal LetterInfo[] Resize(int count)
    {
        if (_characters.Length != count) _characters = new LetterInfo[count];
        return _characters;
    }
}

/// <summary>A visible character has four vertices: lower left, upper left, upper right, lower right.</summary>
/// <param name="Index">Where it stands in the text without tags.</param>
/// <param name="Baseline">The height of its line, in the space of the rectangle.</param>
public readonly record struct LetterInfo(int Index, bool IsVisible, int FirstVertex, float Baseline);

/// <summary>The vertices of letters, to be changed in place.</summary>
public sealed class LetterMesh
{
    public Vector3[] Positions { get; private set; } = [];

    public Vector2[] UV { get; private set; } = [];

    public Vector2[] UV2 { get; private set; } = [];

    public Colour32[] Colours { get; private set; } = [];

    /// <summary>The arrays as they are now, for <see cref="MeshText.SetMesh"/>.</summary>
    public Mesh Mesh
    {
        get
        {
            field ??= new Mesh { IsDynamic = true };
            Span<Vertex> vertices = field.Rewrite(Positions.Length);
            for (int i = 0; i < vertices.Length; i++) vertices[i] = new Vertex(Positions[i], Colours[i], UV[i]) { UV2 = UV2[i] };
            return field;
        }
    }

    internal void Resize(int vertices)
    {
        if (Positions.Length == vertices) return;
        (Positions, UV, UV2, Colours) = (new Vector3[vertices], new Vector2[vertices], new Vector2[vertices], new Colour32[vertices]);
    }
}
