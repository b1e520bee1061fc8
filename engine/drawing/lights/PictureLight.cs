using System;
using System.Collections.Generic;
using System.Numerics;
using Silk.NET.OpenGL;

namespace Stage.Drawing;

/// <summary>The light and the fog of a picture, as shaders/common.glsl declares them. They are uploaded where they have changed.</summary>
internal sealed class PictureLight : IDisposable
{
    /// <summary>
    /// The most lights in a picture. Of those that reach into it, the nearest ones shine. Directional ones go before all others.
    /// </summary>
    private const int MostLights = 16;

    /// <summary>The rows of the block before the lights: three of ambient light, three of fog.</summary>
    private const int FirstLight = 6;

    private readonly GraphicsDevice _device;
    private readonly GraphicsObject _block;
    private readonly Vector4[] _rows = new Vector4[FirstLight + 3 * MostLights];
    private readonly Vector4[] _uploaded = new Vector4[FirstLight + 3 * MostLights];
    private readonly List<(Light Light, float Distance)> _lights = [];

    public PictureLight(GraphicsDevice device)
    {
        _device = device;
        _block = new GraphicsObject(device, device.Gl.GenBuffer(), static (gl, id) => gl.DeleteBuffer(id));
        Upload();
        // Programs may be tried before a camera draws.
        device.Gl.BindBufferBase(BufferTargetARB.UniformBuffer, 0, _block.Id);
    }

    /// <summary>All that shaders know of it.</summary>
    public ReadOnlySpan<Vector4> Rows => _rows;

    /// <summary>Sets the light and the fog for everything that is drawn from now on.</summary>
    /// <param name="ambient">Of the sky, the horizon and the ground.</param>
    public void Set(
        IReadOnlyList<Light> lights, Camera camera, Viewpoint viewpoint, RenderSettings settings,
        (Colour Sky, Colour Equator, Colour Ground) ambient)
    {
        Array.Clear(_rows);
        _rows[0] = (ambient.Sky * settings.AmbientIntensity).ToVector4();
        _rows[1] = (ambient.Equator * settings.AmbientIntensity).ToVector4();
        _rows[2] = (ambient.Ground * settings.AmbientIntensity).ToVector4();
        _rows[3] = settings.FogColour.ToVector4();
        _rows[4] = FogCurve(settings);
        _rows[5] = camera.IsOrthographic ? new Vector4(0, camera.Far - camera.Near, camera.Near, 0) : Vector4.UnitX;
        Choose(lights, viewpoint);
        for (int i = 0; i < _lights.Count; i++) Describe(_lights[i].Light, _rows.AsSpan(FirstLight + i), MostLights);
        _device.Gl.BindBufferBase(BufferTargetARB.UniformBuffer, 0, _block.Id);
        if (!_rows.AsSpan().SequenceEqual(_uploaded)) Upload();
    }

    /// <summary>Which of the lights shine on a layer, a bit for each.</summary>
    /// <param name="renderer">Leaves out lights that don't reach this renderer, since each light costs its shader time.</param>
    public int ShiningOn(int layer, Renderer? renderer = null)
    {
        int bits = 0;
        for (int i = 0; i < _lights.Count; i++)
        {
            Light light = _lights[i].Light;
            if (!light.Layers.Contains(layer)) continue;
            if (renderer is null || light.Shape == LightShape.Directional
                || renderer.Bounds.SquaredDistance(light.Transform.Position) < light.Range * light.Range) bits |= 1 << i;
        }

        return bits;
    }

    public void Dispose() => _block.Dispose();

    /// <summary>
    /// The numbers of the curve that says how much is seen through the fog at a distance d: x · d + y; or exp(−(z · d)^w), where w isn't 0.
    /// </summary>
    private static Vector4 FogCurve(RenderSettings settings)
    {
        if (settings.FogMode != FogMode.Linear)
            return new Vector4(0, 0, settings.FogDensity, settings.FogMode == FogMode.ExponentialSquared ? 2 : 1);
        float length = settings.FogEnd - settings.FogStart;
        if (length == 0) length = 0.001f;
        return new Vector4(-1 / length, settings.FogEnd / length, 0, 0);
    }

    /// <summary>Writes a light's position, its colour and its direction, each into a list of its own.</summary>
    private static void Describe(Light light, Span<Vector4> rows, int listLength)
    {
        Transform source = light.Transform;
        bool isEverywhere = light.Shape == LightShape.Directional;
        Colour colour = light.Colour * light.Intensity;
        rows[0] = isEverywhere ? new Vector4(-source.Forward, 0) : new Vector4(source.Position, 1);
        rows[listLength] = new Vector4(colour.R, colour.G, colour.B, isEverywhere ? 0 : 1 / (light.Range * light.Range));
        rows[2 * listLength] = light.Shape == LightShape.Spot
            ? new Vector4(source.Forward, MathF.Min(MathF.Cos(light.SpotAngle * (MathF.PI / 360)), 0.9999f))
            : new Vector4(0, 0, 0, -2);
    }

    private void Choose(IReadOnlyList<Light> lights, Viewpoint viewpoint)
    {
        _lights.Clear();
        for (int i = 0; i < lights.Count; i++)
        {
            Light light = lights[i];
            if (light.Layers == default || light.Intensity == 0) continue;
            float distance = -1;
            if (light.Shape != LightShape.Directional)
            {
                Vector3 position = light.Transform.Position;
                if (!(light.Range > 0) || !viewpoint.Sees(new Bounds(position, new Vector3(light.Range * 2)))) continue;
                distance = Vector3.Distance(position, viewpoint.Position);
            }

            int index = _lights.Count;
            while (index > 0 && _lights[index - 1].Distance > distance) index--;
            if (index == MostLights) continue;
            if (_lights.Count == MostLights) _lights.RemoveAt(MostLights - 1);
            _lights.Insert(index, (light, distance));
        }
    }

    private void Upload()
    {
        _rows.CopyTo(_uploaded, 0);
        _device.Gl.BindBuffer(BufferTargetARB.UniformBuffer, _block.Id);
        _device.Gl.BufferData<Vector4>(BufferTargetARB.UniformBuffer, _rows, BufferUsageARB.DynamicDraw);
    }
}
