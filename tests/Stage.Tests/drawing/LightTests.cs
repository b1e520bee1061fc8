/*
 * Renders one square in a window of 40 by 20 and compares single pixels after each change to
 * lights, light maps, fog, sky or a projector. Most tests hold a table of steps, each a change and
 * the expected colour. The changes pile up on the same scene, so a step relies on those before it
 * and can't be moved alone. Every change needs a frame before the capture shows it.
 */
using System;
using System.Numerics;
using Stage.Drawing;
using Xunit;

namespace Stage.Tests;

/// <summary>What light, fog and sky do to a white square in the middle, which faces the camera from a distance of 10.</summary>
[Collection("Engine")]
public class LightTests
{
    private static readonly Colour _red = new(1, 0, 0), _blue = new(0, 0, 1);

    [Fact]
    public void Lights_shine_where_their_shape_and_their_layers_let_them() => WindowHost.Draw(40, 20, (engine, display) =>
    {
        SceneDrawingTests.MakeCamera();
        MakeSquare("Lit");
        // This is the floor of all steps: 0.1 is what remains wherever the light doesn't reach.
        RenderSettings.Current.AmbientLight = new Colour(0.1f, 0.1f, 0.1f);
        // Light adds to the ambient 0.1 by intensity and angle: 0.4 straight on gives 0.5, and
        // turned by 60 degrees, with a cosine of 0.5, it gives 0.2 + 0.1 = 0.3. Turned by 180
        // degrees it comes from behind and adds nothing. The point light shines although that turn
        // is still set, and at 21 away it is past its range of 20.
        var light = new SceneObject("Light").Add<Light>();
        (light.Colour, light.Range) = (_red, 20);
        (Action Change, float Red)[] steps =
        [
            (() => light.Shape = LightShape.Directional, 1),
            (() => light.Intensity = 0.4f, 0.5f),
            (() => light.Transform.Rotation = Rotation.FromEuler(0, 60, 0), 0.3f),
            (() => light.Transform.Rotation = Rotation.FromEuler(0, 180, 0), 0.1f),
            (() => (light.Shape, light.Intensity, light.Transform.Position) = (LightShape.Point, 1, new Vector3(0, 0, -5)), 0.48f),
            (() => light.Layers = LayerMask.Of("UI"), 0.1f),
            (() => light.Layers = LayerMask.Everything, 0.48f),
            (() => light.Transform.Position = new Vector3(0, 0, -21), 0.1f),
            (() => (light.Shape, light.Transform.Position, light.Transform.Rotation) = (LightShape.Spot, new Vector3(0, 0, -5), Quaternion.Identity), 0.48f),
            (() => light.Transform.Rotation = Rotation.FromEuler(0, 20, 0), 0.1f),
            (() => light.SpotAngle = 80, 0.48f),
            (() => light.Enabled = false, 0.1f),
        ];
        // The spot keeps the position of its step: turned by 20 degrees it misses the middle,
        // until an angle of 80, which is 40 to each side, takes the middle in again.
        for (int i = 0; i < steps.Length; i++)
        {
            steps[i].Change();
            engine.Run(1);
            display.Capture().AssertPixel(20, 10, new Colour(steps[i].Red, 0.1f, 0.1f));
        }
    });

    [Fact]
    public void A_light_map_takes_the_place_of_ambient_light() => WindowHost.Draw(40, 20, (engine, display) =>
    {
        SceneDrawingTests.MakeCamera();
        MeshRenderer square = MakeSquare("Lit");
        // Green is in neither half of the light map, so the pixel tells which of the two sources
        // was used.
        RenderSettings.Current.AmbientLight = new Colour(0, 1, 0);
        // Entry 0 is empty on purpose: it must act like index -1 and like index 2, which is past
        // the end, and leave the ambient light in place.
        LightMaps.Table = [null, new Texture(new Picture(2, 1) { [0, 0] = _red, [1, 0] = _blue })];
        (int Index, Vector4 Tiling, Colour Expected)[] steps =
        [
            (-1, new(1, 1, 0, 0), new Colour(0, 1, 0)),
            (1, new(0, 0, 0.1f, 0.5f), _red),
            (1, new(0, 0, 0.9f, 0.5f), _blue),
            (0, new(0, 0, 0.9f, 0.5f), new Colour(0, 1, 0)),
            (2, new(0, 0, 0.9f, 0.5f), new Colour(0, 1, 0)),
        ];
        // The first two numbers of the tiling scale and the last two shift. With a scale of 0 the
        // whole square reads one spot: 0.1 across is in the red half, 0.9 in the blue one.
        foreach ((int index, Vector4 tiling, Colour expected) in steps)
        {
            (square.LightMapIndex, square.LightMapTiling) = (index, tiling);
            engine.Run(1);
            display.Capture().AssertPixel(20, 10, expected);
        }
    });

    [Fact]
    public void What_has_no_normals_takes_light_from_every_side() => WindowHost.Draw(40, 20, (engine, display) =>
    {
        SceneDrawingTests.MakeCamera();
        // Unlike the square made in this class, this one has no normals.
        SceneDrawingTests.MakeSquare(0, 0, new Material(Shader.Find("Lit")));
        RenderSettings.Current.AmbientLight = Colour.Black;
        var light = new SceneObject("Light").Add<Light>();
        (light.Shape, light.Colour, light.Transform.Rotation) = (LightShape.Directional, _red, Rotation.FromEuler(0, 120, 0));
        // Turned by 120 degrees, the light comes from behind the square, where a surface with
        // normals would stay black. Here it counts in full, without loss by angle.
        engine.Run(1);
        display.Capture().AssertPixel(20, 10, _red);
    });

    /// <summary>
    /// At a distance of 10, linear fog from 5 to 15 leaves (15 - 10) / (15 - 5) = 0.5 of the white.
    /// With a density of 0.1 both exponential kinds leave 1/e = 0.3679, since 0.1 * 10 is 1 and its
    /// square is 1 too.
    /// </summary>
    [Theory]
    [InlineData(FogMode.Linear, 0.5f)]
    [InlineData(FogMode.Exponential, 0.3679f)]
    [InlineData(FogMode.ExponentialSquared, 0.3679f)]
    public void Fog_hides_what_is_far(FogMode mode, float clear) => WindowHost.Draw(40, 20, (engine, display) =>
    {
        Camera camera = SceneDrawingTests.MakeCamera();
        Material material = MakeSquare("Unlit").SharedMaterial!;
        RenderSettings settings = RenderSettings.Current;
        (settings.Fog, settings.FogMode, settings.FogColour, settings.FogStart, settings.FogEnd, settings.FogDensity) = (true, mode, _blue, 5, 15, 0.1f);
        // Depth is worked out differently in the two projections, but the fog must come out the
        // same.
        foreach (bool isOrthographic in (bool[])[true, false])
        {
            camera.IsOrthographic = isOrthographic;
            engine.Run(1);
            // What fog takes from the white it replaces with its own blue, so blue stays at 1.
            display.Capture().AssertPixel(20, 10, new Colour(clear, clear, 1));
        }

        // Light that is added to the picture goes out.
        material.Shader = Shader.Find("ParticleLight");
        engine.Run(1);
        // Mixing in the fog's blue would make the added light brighten the picture, so it only
        // fades, in all three channels alike.
        display.Capture().AssertPixel(20, 10, new Colour(clear, clear, clear));

        // Masks and the like are drawn with another shader.
        material.Shader = Shader.Find("Unlit");
        camera.Target = new RenderTarget(40, 20, 24);
        camera.Draw(Shader.Find("Unlit"));
        // Fog is still on in the settings, but a draw with a given shader leaves it out: the
        // square is pure white.
        camera.Target.Read().AssertPixel(20, 10, Colour.White);
    });

    [Fact]
    public void The_sky_fills_the_background_and_lights_what_faces_it() => WindowHost.Draw(40, 20, (engine, display) =>
    {
        Camera camera = SceneDrawingTests.MakeCamera();
        (camera.IsOrthographic, camera.Background) = (false, new Colour(0, 1, 0));
        MeshRenderer square = MakeSquare("Lit");
        RenderSettings settings = RenderSettings.Current;
        engine.Run(1);
        // This corner lies beside the square, and without a sky it shows the camera's own
        // background.
        display.Capture().AssertPixel(2, 18, camera.Background);

        settings.Sky = new Material(Shader.Find("Sky"));
        // Sky and horizon get the same red, so the checks don't depend on where one passes into
        // the other.
        foreach (string name in (string[])["_SkyColor", "_HorizonColor"]) settings.Sky.SetColour(name, _red);
        settings.Sky.SetColour("_GroundColor", _blue);
        settings.AmbientMode = AmbientMode.Skybox;
        // The square now faces up. Seen from above it must be red, the light of the sky, and not
        // the blue of the ground.
        square.Transform.Rotation = Rotation.FromEuler(90, 0, 0);
        camera.Transform.Position = new Vector3(0, 10, -0.01f);
        camera.Transform.Rotation = Rotation.FromEuler(89.9f, 0, 0);
        engine.Run(1);
        display.Capture().AssertPixel(20, 10, _red);

        (camera.Transform.Position, camera.Transform.Rotation) = (new Vector3(0, 0, 50), Quaternion.Identity);
        // The camera has moved past the square, so only sky is in view.
        engine.Run(1);
        Picture seen = display.Capture();
        seen.AssertPixel(2, 18, _red);
        // Rows count from the bottom, so row 1 looks below the horizon.
        Assert.True(seen[2, 1].B > 100, "The ground is blue.");

        // A camera that clears to a colour ignores the sky, even while one is set.
        camera.Clear = CameraClear.Colour;
        engine.Run(1);
        display.Capture().AssertPixel(2, 18, camera.Background);
    });

    [Fact]
    public void A_projector_throws_a_soft_spot_onto_the_solid_things_before_it() => WindowHost.Draw(40, 20, (engine, display) =>
    {
        SceneDrawingTests.MakeCamera();
        MeshRenderer square = MakeSquare("Unlit");
        // One pixel is one unit here, and the middle pixel has its centre at (0.5, 0.5), right
        // before the projector. The side pixel is 2 units away, where a spot of size 4 has ended,
        // but still on the square.
        var projector = new SceneObject("Projector").Add<Projector>();
        (projector.Size, projector.Range, projector.Transform.Position) = (new Vector2(4), 8, new Vector3(0.5f, 0.5f, -2));
        (Action Change, float AtMiddle, float AtSide)[] steps =
        [
            (() => { }, 0.4f, 1),
            (() => projector.Transform.Position = new Vector3(2.5f, 0.5f, -2), 1, 0.4f),
            (() => projector.Size = new Vector2(40), 0.4f, 0.4f),
            (() => projector.Transform.Position = new Vector3(0.5f, 0.5f, -8), 1, 1),
            (() => projector.Transform.Position = new Vector3(0.5f, 0.5f, 1), 1, 1),
            (() => (projector.Transform.Position, projector.Layers) = (new Vector3(0.5f, 0.5f, -2), LayerMask.Of("UI")), 1, 1),
            (() => (projector.Layers, square.SharedMaterial!.Queue) = (LayerMask.Everything, RenderQueue.Transparent), 1, 1),
            (() => (square.SharedMaterial!.Queue, projector.Size) = (RenderQueue.Solid, new Vector2(4)), 0.4f, 1),
            (() => projector.Enabled = false, 1, 1),
        ];
        // At -8 the square lies at the very end of the range of 8, and at 1 the projector has
        // passed it: both leave it white. So do a mask without its layer and a transparent queue,
        // even with a size of 40 that otherwise darkens both pixels.
        for (int i = 0; i < steps.Length; i++)
        {
            steps[i].Change();
            engine.Run(1);
            Picture seen = display.Capture();
            seen.AssertPixel(20, 10, new Colour(steps[i].AtMiddle, steps[i].AtMiddle, steps[i].AtMiddle));
            seen.AssertPixel(22, 10, new Colour(steps[i].AtSide, steps[i].AtSide, steps[i].AtSide));
        }
    });

    private static MeshRenderer MakeSquare(string shader)
    {
        var square = new SceneObject("Square").Add<MeshRenderer>();
        square.SceneObject.Add<MeshFilter>().Shape = MeshShape.Quad;
        // Each square has a material of its own, so tests can change its shader or queue through
        // SharedMaterial.
        square.SharedMaterial = new Material(Shader.Find(shader));
        square.Transform.LocalScale = new Vector3(6, 6, 1);
        return square;
    }
}
