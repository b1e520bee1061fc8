using System.Numerics;

namespace Stage.Drawing;

/// <summary>The sky behind everything, and the light that comes from it.</summary>
internal sealed partial class SceneDrawing
{
    /// <summary>Pixels of a side of the small pictures by which the sky's light is measured.</summary>
    private const int SkySample = 4;

    /// <summary>Up, down, and to all sides.</summary>
    private static readonly Quaternion[] _skyViews =
    [
        Rotation.FromEuler(-90, 0, 0), Rotation.FromEuler(90, 0, 0),
        Quaternion.Identity, Rotation.FromEuler(0, 90, 0), Rotation.FromEuler(0, 180, 0), Rotation.FromEuler(0, 270, 0),
    ];

    private readonly RenderTarget _skySamples = new(SkySample * _skyViews.Length, SkySample) { Name = "Sky" };
    private (Material? Sky, Shader? Shader, string Keywords, int Version) _measuredSky;
    private (Colour Sky, Colour Equator, Colour Ground) _skyLight;

    /// <summary>Fills the picture as it is seen from the present viewpoint.</summary>
    private void DrawSky(Material sky)
    {
        if (!Matrix4x4.Invert(_viewpoint.ViewProjection, out Matrix4x4 toWorld)) return;
        _painter.Begin(_viewpoint);
        _painter.Use(new Paint(sky) { IsFlat = true });
        System.Span<Vertex> corners = _painter.AddQuad();
        for (int i = 0; i < corners.Length; i++)
        {
            var uv = new Vector2(i / 2, i is 1 or 2 ? 1 : 0);
            Vector4 corner = Vector4.Transform(new Vector4(uv * 2 - Vector2.One, 0, 1), toWorld);
            corners[i] = new Vertex(corner.AsVector3() / corner.W, Colour.White, uv);
        }

        _painter.Flush();
    }

    private (Colour Sky, Colour Equator, Colour Ground) AmbientLight(RenderSettings settings)
    {
        if (settings.AmbientMode == AmbientMode.Flat) return (settings.AmbientLight, settings.AmbientLight, settings.AmbientLight);
        return settings is { AmbientMode: AmbientMode.Skybox, Sky: { IsAlive: true } sky }
            ? LightOf(sky)
            : (settings.AmbientSky, settings.AmbientEquator, settings.AmbientGround);
    }

    /// <summary>Looks at the sky anew where its material has changed: that waits for the graphics card.</summary>
    private (Colour Sky, Colour Equator, Colour Ground) LightOf(Material sky)
    {
        var present = (sky, sky.Shader, sky.KeywordList, sky.Values.Version);
        if (_measuredSky == present) return _skyLight;
        _measuredSky = present;
        RenderTarget? before = device.Target;
        device.Target = _skySamples;
        device.Clear(Colour.Black);
        Matrix4x4 projection = Projection.Perspective(Vector2.One, 0.1f, 10);
        for (int i = 0; i < _skyViews.Length; i++)
        {
            device.SetArea(new Rect(i * SkySample, 0, SkySample, SkySample));
            _viewpoint.Set(Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(_skyViews[i])) * projection);
            DrawSky(sky);
        }

        Picture seen = _skySamples.Read();
        device.Target = before;
        return _skyLight = (Average(seen, 0, 1), Average(seen, 2, 4), Average(seen, 1, 1));
    }

    private static Colour Average(Picture picture, int firstView, int views)
    {
        Vector4 sum = default;
        for (int x = firstView * SkySample; x < (firstView + views) * SkySample; x++)
        {
            for (int y = 0; y < SkySample; y++) sum += ((Colour)picture[x, y]).ToVector4();
        }

        return Colour.FromVector4(sum / (views * SkySample * SkySample));
    }
}
