using System.Numerics;
using System.Runtime.InteropServices;

namespace Stage.Drawing;

/// <summary>A corner as the graphics card gets it.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Vertex(Vector3 position, Colour32 colour, Vector2 uv)
{
    public Vector3 Position = position;
    public Colour32 Colour = colour;
    public Vector2 UV = uv;

    /// <summary>For materials that want to know more.</summary>
    public Vector2 UV2;

    /// <summary>The direction that the surface faces. Only lit materials ask for it.</summary>
    public Vector3 Normal;
}
