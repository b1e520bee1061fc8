using System.Linq;
using System.Numerics;
using Stage.Drawing;
using Xunit;

namespace Stage.Tests;

[Collection("Engine")]
public class SmoothEdgeTests
{
    /// <summary>Leaves the picture as it is.</summary>
    private sealed class Passing : Behaviour, IImageHook
    {
        public void WhenPictureDrawn(RenderTarget source, RenderTarget destination) => destination.Copy(source);
    }

    [Fact]
    public void Edges_are_smooth_wherever_the_picture_is_read() => WindowHost.Draw(64, 64, (engine, display) =>
    {
        display.Device.Samples = 4;
        Camera camera = SceneDrawingTests.MakeCamera();
        camera.Background = Colour.Black;
        SceneObject square = SceneDrawingTests.MakeSquare(0, 0, new Material(Shader.Find("Unlit")) { Colour = Colour.White }).SceneObject;
        square.Transform.EulerAngles = new Vector3(0, 0, 20);
        engine.Run(1);
        Picture seen = display.Capture();
        Assert.InRange(Greys(seen), 10, 1000);

        // Through a hook, a texture, and a target that a material shows.
        camera.SceneObject.Add<Passing>();
        engine.Run(1);
        Assert.Equal(seen.Pixels, display.Capture().Pixels);
        RenderTarget copy = RenderTarget.Take(64, 64), other = RenderTarget.Take(64, 64);
        display.Target.CopyTo(copy);
        Assert.Equal(seen.Pixels, copy.Read().Pixels);
        camera.Target = new RenderTarget(64, 64, 24);
        engine.Run(1);
        Assert.Equal(0, Greys(display.Capture()));
        other.Copy(camera.Target);
        Assert.Equal(seen.Pixels, other.Read().Pixels);
    }, components: [typeof(Passing).Assembly]);

    private static int Greys(Picture picture) => picture.Pixels.Count(pixel => pixel.R is > 40 and < 215);
}
