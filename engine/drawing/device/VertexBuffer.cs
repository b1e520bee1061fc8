/*
 * Keeps vertices and triangle indices in two buffers, tied together by a vertex array that
 * remembers the attribute layout and the index buffer. The constructor records that layout once;
 * SetVertices and SetIndices then fill the buffers through Fill, and Draw only has to bind the
 * vertex array. Both must be filled before Draw, on the main thread.
 */
using System;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Stage.Drawing;

/// <summary>Vertices and triangles on the graphics card.</summary>
internal sealed class VertexBuffer : IDisposable
{
    /// <summary>By their numbers in the shaders.</summary>
    private static readonly (string Field, int Parts)[] _attributes =
    [
        (nameof(Vertex.Position), 3), (nameof(Vertex.Colour), 4), (nameof(Vertex.UV), 2), (nameof(Vertex.UV2), 2), (nameof(Vertex.Normal), 3),
    ];

    private readonly GraphicsObject _layout, _vertices, _indices;
    /// <summary>
    /// Counted in items, not bytes: the length at the last BufferData, up to which Fill may
    /// overwrite in place.
    /// </summary>
    private int _vertexRoom, _indexRoom;

    public unsafe VertexBuffer(GraphicsDevice device)
    {
        Device = device;
        GL gl = device.Gl;
        _layout = new GraphicsObject(device, gl.GenVertexArray(), static (gl, id) => gl.DeleteVertexArray(id));
        _vertices = new GraphicsObject(device, gl.GenBuffer(), static (gl, id) => gl.DeleteBuffer(id));
        _indices = new GraphicsObject(device, gl.GenBuffer(), static (gl, id) => gl.DeleteBuffer(id));
        gl.BindVertexArray(_layout.Id);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices.Id);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _indices.Id);
        // Each pointer captures the buffer bound to ArrayBuffer at that moment, so the vertices
        // must be bound before this loop.
        for (uint i = 0; i < _attributes.Length; i++)
        {
            (string field, int parts) = _attributes[i];
            // Colour bytes are normalised: 255 reaches the shader as 1.
            bool isColour = field == nameof(Vertex.Colour);
            VertexAttribPointerType type = isColour ? VertexAttribPointerType.UnsignedByte : VertexAttribPointerType.Float;
            gl.EnableVertexAttribArray(i);
            gl.VertexAttribPointer(i, parts, type, isColour, (uint)Unsafe.SizeOf<Vertex>(), (void*)Marshal.OffsetOf<Vertex>(field));
        }
    }

    public GraphicsDevice Device { get; }

    public void SetVertices(ReadOnlySpan<Vertex> vertices, bool changesOften)
    {
        Device.Gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices.Id);
        Fill(BufferTargetARB.ArrayBuffer, vertices, ref _vertexRoom, changesOften);
        Device.Counts.Uploads++;
    }

    public void SetIndices(ReadOnlySpan<int> indices, bool changesOften)
    {
        // The index binding belongs to the vertex array; with another array bound, Fill would
        // write into that one's indices.
        Device.Gl.BindVertexArray(_layout.Id);
        Fill(BufferTargetARB.ElementArrayBuffer, indices, ref _indexRoom, changesOften);
    }

    public unsafe void Draw(int firstIndex, int count)
    {
        Device.Gl.BindVertexArray(_layout.Id);
        // OpenGL takes a byte offset here: firstIndex 6 becomes 24.
        Device.Gl.DrawElements(PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt, (void*)(firstIndex * sizeof(int)));
        Device.Counts.DrawCalls++;
    }

    public void Dispose()
    {
        _layout.Dispose();
        _vertices.Dispose();
        _indices.Dispose();
    }

    /// <summary>
    /// Uploads items. Those that change often go into the same memory again, where there is room: new memory for each picture costs more
    /// than the copy.
    /// </summary>
    private unsafe void Fill<T>(BufferTargetARB buffer, ReadOnlySpan<T> items, ref int room, bool changesOften) where T : unmanaged
    {
        // With room for 400, 100 items reuse the memory and room stays 400; 500 allocate anew.
        // Empty input also goes this way, since a range of length zero can't be mapped.
        if (!changesOften || items.Length > room || items.IsEmpty)
        {
            room = items.Length;
            Device.Gl.BufferData(buffer, items, changesOften ? BufferUsageARB.StreamDraw : BufferUsageARB.StaticDraw);
            return;
        }

        // Invalidating drops the old contents, so the driver needn't wait for draws that still
        // read them.
        void* memory = Device.Gl.MapBufferRange(
            buffer, 0, (nuint)(items.Length * sizeof(T)), MapBufferAccessMask.WriteBit | MapBufferAccessMask.InvalidateBufferBit);
        items.CopyTo(new Span<T>(memory, items.Length));
        Device.Gl.UnmapBuffer(buffer);
    }
}
