using System;
using System.Numerics;
using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Stage.Drawing;

/// <summary>
/// Draws textured rectangles, as many at once as share a texture. They lie in the order of drawing, later ones on top.
/// </summary>
public sealed class QuadBatch : IDisposable
{
    /// <summary>As many as 16-bit indices can reach.</summary>
    private const int MostQuads = 65536 / 4;

    private static readonly Rect _whole = new(0, 0, 1, 1);

    private readonly GraphicsDevice _device;
    private readonly ShaderProgram _shader;
    private readonly GraphicsObject _layout, _corners, _indices;
    private Vertex[] _vertices = new Vertex[256 * 4];
    private int _count;
    private Texture? _texture;
    private Matrix4x4 _projection;
    private Blending _blending = Blending.Alpha;

    public unsafe QuadBatch(GraphicsDevice device)
    {
        _device = device;
        _shader = ShaderProgram.BuiltIn(device, "quad");
        GL gl = device.Gl;
        _layout = new GraphicsObject(device, gl.GenVertexArray(), static (gl, id) => gl.DeleteVertexArray(id));
        _corners = new GraphicsObject(device, gl.GenBuffer(), static (gl, id) => gl.DeleteBuffer(id));
        _indices = new GraphicsObject(device, gl.GenBuffer(), static (gl, id) => gl.DeleteBuffer(id));
        gl.BindVertexArray(_layout.Id);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _corners.Id);
        Describe(gl, 0, 3, VertexAttribPointerType.Float, nameof(Vertex.Position));
        Describe(gl, 1, 4, VertexAttribPointerType.UnsignedByte, nameof(Vertex.Colour));
        Describe(gl, 2, 2, VertexAttribPointerType.Float, nameof(Vertex.UV));
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _indices.Id);
        gl.BufferData<ushort>(BufferTargetARB.ElementArrayBuffer, TwoTrianglesEach(), BufferUsageARB.StaticDraw);
        gl.BindVertexArray(0);
    }

    /// <summary>From the units of what is drawn to the target.</summary>
    public Matrix4x4 ViewProjection
    {
        get => _projection;
        set
        {
            Flush();
            _projection = value;
        }
    }

    public Blending Blending
    {
        get => _blending;
        set
        {
            if (_blending == value) return;
            Flush();
            _blending = value;
        }
    }

    public void Draw(Texture texture, Vector2 centre, Vector2 size, Colour32 tint, float degrees = 0) =>
        Draw(texture, _whole, centre, size, tint, degrees);

    /// <summary>
    /// Draws a part of a texture, measured in shares of it. Degrees turn about the centre, from right to up.
    /// </summary>
    public void Draw(Texture texture, Rect part, Vector2 centre, Vector2 size, Colour32 tint, float degrees = 0)
    {
        (float sine, float cosine) = degrees == 0 ? (0, 1) : MathF.SinCos(degrees * (MathF.PI / 180));
        Vector2 right = new Vector2(cosine, sine) * (size.X / 2), up = new Vector2(-sine, cosine) * (size.Y / 2);
        Span<Vertex> quad = Next(texture);
        quad[0] = new Vertex(new Vector3(centre - right - up, 0), tint, part.Min);
        quad[1] = new Vertex(new Vector3(centre - right + up, 0), tint, new Vector2(part.X, part.Y + part.Height));
        quad[2] = new Vertex(new Vector3(centre + right + up, 0), tint, part.Max);
        quad[3] = new Vertex(new Vector3(centre + right - up, 0), tint, new Vector2(part.X + part.Width, part.Y));
    }

    /// <summary>Room for the corners of another quad: lower left, upper left, upper right, lower right.</summary>
    public Span<Vertex> Next(Texture texture)
    {
        if (texture != _texture || _count == MostQuads * 4)
        {
            Flush();
            _texture = texture;
        }

        if (_count == _vertices.Length) Array.Resize(ref _vertices, _count * 2);
        _count += 4;
        return _vertices.AsSpan(_count - 4, 4);
    }

    /// <summary>Draws what has gathered. Whoever draws by other means afterwards calls this first.</summary>
    public unsafe void Flush()
    {
        if (_count == 0) return;
        GL gl = _device.Gl;
        _device.Blending = _blending;
        _shader.Use();
        _shader.Set("_ViewProjection", in _projection);
        _shader.Set("_MainTex", _texture!, 0);
        gl.BindVertexArray(_layout.Id);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _corners.Id);
        gl.BufferData<Vertex>(BufferTargetARB.ArrayBuffer, _vertices.AsSpan(0, _count), BufferUsageARB.StreamDraw);
        gl.DrawElements(PrimitiveType.Triangles, (uint)(_count / 4 * 6), DrawElementsType.UnsignedShort, null);
        gl.BindVertexArray(0);
        _device.Counts.DrawCalls++;
        _count = 0;
    }

    public void Dispose()
    {
        _shader.Dispose();
        _layout.Dispose();
        _corners.Dispose();
        _indices.Dispose();
    }

    private static unsafe void Describe(GL gl, uint place, int parts, VertexAttribPointerType type, string field)
    {
        nint offset = System.Runtime.InteropServices.Marshal.OffsetOf<Vertex>(field);
        gl.EnableVertexAttribArray(place);
        gl.VertexAttribPointer(place, parts, type, type == VertexAttribPointerType.UnsignedByte, (uint)Unsafe.SizeOf<Vertex>(), (void*)offset);
    }

    private static ReadOnlySpan<ushort> TwoTrianglesEach()
    {
        var indices = new ushort[MostQuads * 6];
        for (int quad = 0; quad < MostQuads; quad++)
        {
            for (int i = 0; i < 6; i++) indices[quad * 6 + i] = (ushort)(quad * 4 + (i < 3 ? i : (i - 1) % 4));
        }

        return indices;
    }
}
