using System;
using Silk.NET.OpenGL;

namespace Stage.Drawing;

/// <summary>
/// Something that the graphics card holds. OpenGL lets go of it on the main thread only, so a forgotten one is handed to the device.
/// </summary>
internal sealed class GraphicsObject(GraphicsDevice device, uint id, Action<GL, uint> delete) : IDisposable
{
    public GraphicsDevice Device => device;

    public uint Id => id;

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        device.DeleteLater(id, delete);
    }

    ~GraphicsObject() => device.DeleteLater(id, delete);
}
