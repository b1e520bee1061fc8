/*
 * Puts four tinted, shifted copies of the graphic's triangles ahead of them in the mesh, each time
 * the graphic is built, so that the copies are drawn first and the graphic covers them.
 */
using System;
using System.Collections.Generic;
using System.Numerics;

namespace Stage.UI;

/// <summary>Draws the graphic four more times behind itself, moved to all sides.</summary>
public sealed class Outline : MeshModifier
{
    private readonly List<GraphicVertex> _triangles = [];

    [Authored]
    public Colour Colour { get => Read(field); set => Redraw(ref field, value); } = new(0, 0, 0, 0.5f);

    /// <summary>
    /// The signs don't matter, since all four combinations of them are used.
    /// </summary>
    [Authored]
    public Vector2 Distance { get => Read(field); set => Redraw(ref field, value); } = new(1, -1);

    public override void ModifyMesh(GraphicMesh mesh)
    {
        _triangles.Clear();
        mesh.GetTriangles(_triangles);
        int count = _triangles.Count;
        GraphicVertex[] all = new GraphicVertex[count * 5];
        ReadOnlySpan<Vector2> sides = [new(1, 1), new(1, -1), new(-1, 1), new(-1, -1)];
        Colour32 colour = Colour;
        for (int side = 0; side < sides.Length; side++)
        {
            var moved = new Vector3(Distance * sides[side], 0);
            for (int i = 0; i < count; i++)
            {
                GraphicVertex vertex = _triangles[i];
                vertex.Position += moved;
                // Transparency multiplies, so the outline fades with the graphic: 100 and 51 give
                // 100 * 51 / 255 = 20.
                vertex.Colour = colour with { A = (byte)(colour.A * vertex.Colour.A / 255) };
                all[side * count + i] = vertex;
            }
        }

        _triangles.CopyTo(all, count * sides.Length);
        mesh.SetTriangles(all);
    }
}
