/*
 * Checks render targets within a small window: cameras drawing into them, copies between targets
 * and textures, the pool behind Take and GiveBack, and the limits on sizes. Read brings a target's
 * pixels back for comparing. A target from Take belongs to its taker until GiveBack, after which
 * the next Take of that size may return the same object.
 */
using Stage.Drawing;
using Xunit;

namespace Stage.Tests;

/// <summary>
/// xUnit doesn't run classes of one collection at the same time, which matters as the pool and the
/// active target are static.
/// </summary>
[Collection("Engine")]
public class RenderTargetTests
{
    private static readonly Colour _red = new(1, 0, 0), _blue = new(0, 0, 1);

    [Fact]
    public void A_camera_that_is_off_draws_into_its_target_when_it_is_asked() => WindowHost.Draw(16, 16, (engine, display) =>
    {
        Camera camera = SceneDrawingTests.MakeCamera();
        SceneDrawingTests.MakeSquare(0, 0, new Material(Shader.Find("Unlit")) { Colour = _red });
        (camera.Enabled, camera.Background, camera.Target) = (false, _blue, new RenderTarget(20, 20, 16));
        // The frame passes the camera by because it is off. Only the call to Draw below fills the
        // target, and the window stays black.
        engine.Run(1);
        camera.Draw();
        Picture seen = camera.Target.Read();
        seen.AssertPixel(10, 10, _red);
        seen.AssertPixel(1, 10, _blue);
        display.Capture().AssertPixel(8, 8, Colour.Black);

        // In a part of the target, with another shader and the colour of its own material.
        (camera.Viewport, camera.Background) = (new Rect(0.5f, 0, 0.5f, 1), Colour.Black);
        camera.Draw(new Shader("Half", """
            #property color _Color 1 1 1 1
            #ifdef VERTEX
            void main() { gl_Position = _ViewProjection * _ObjectToWorld * vec4(vertexPosition, 1); }
            #else
            void main() { pixel = _Color / 2; }
            #endif
            """));
        seen = camera.Target.Read();
        // Clearing keeps to the viewport, so the left half still has the blue of the first draw.
        seen.AssertPixel(1, 10, _blue);
        // The given shader halves the red that comes from the square's own material.
        seen.AssertPixel(15, 10, new Colour(0.5f, 0, 0));
        seen.AssertPixel(15, 1, Colour.Black);

        (camera.Far, camera.Background) = (0, _red);
        // A far plane at 0 leaves no depth to draw in, but the call must still go through: the
        // pixel turns from half red to full red.
        camera.Draw();
        camera.Target.Read().AssertPixel(15, 10, _red);
    });

    [Fact]
    public void Pictures_are_copied_between_targets_through_materials_and_into_textures() => WindowHost.Draw(8, 8, (_, _) =>
    {
        var source = new Texture(new Picture(1, 2) { [0, 0] = _red, [0, 1] = Colour.White }) { Filter = TextureFilter.Nearest };
        RenderTarget target = RenderTarget.Take(4, 4), other = RenderTarget.Take(4, 4);
        // The first target hasn't been given back, so the second request must get another one.
        Assert.NotSame(target, other);
        target.Copy(source);
        // Source and destination are the same target here, and the result must be as if the source
        // had been read first. Red has no green to lose, while white becomes (1, 0.5, 1).
        target.Copy(target, new Material(Shader.Find("Unlit")) { Colour = new Colour(1, 0.5f, 1) });
        Picture seen = target.Read();
        seen.AssertPixel(2, 0, _red);
        seen.AssertPixel(2, 3, new Colour(1, 0.5f, 1));

        var kept = new Texture(6, 6, TextureFormat.Rgb24) { Filter = TextureFilter.Nearest };
        // Only 3 by 3 pixels of the 4 by 4 fit from (3, 3) on, so the rest is cut off.
        target.CopyTo(kept, 3, 3);
        other.Copy(kept);
        // Pixel 2 of 4 reads at 2.5 / 4 * 6 = 3.75, which is pixel 3 of the texture and so the
        // target's red lower left corner.
        other.Read().AssertPixel(2, 2, _red);
        target.GiveBack();
        Assert.Same(target, RenderTarget.Take(4, 4));
        // Copying and reading must leave the screen as the active target.
        Assert.Same(RenderTarget.Screen, RenderTarget.Active);
    });

    [Fact]
    public void A_part_of_a_texture_is_replaced_and_the_picture_it_was_made_of_stays() => WindowHost.Draw(8, 8, (_, _) =>
    {
        var picture = new Picture(2, 1) { [0, 0] = _red, [1, 0] = _red };
        var texture = new Texture(picture) { Filter = TextureFilter.Nearest, Editable = true };
        RenderTarget target = RenderTarget.Take(2, 1);
        // The texture is used once before the change, so the new pixels have to reach a texture
        // already in use.
        target.Copy(texture);
        texture.SetPixels(1, 0, 1, 1, [0, 0, 255, 255]);
        target.Copy(texture);
        Picture seen = target.Read();
        seen.AssertPixel(0, 0, _red);
        seen.AssertPixel(1, 0, _blue);
        // The change stays in the texture and doesn't write through to the picture.
        picture.AssertPixel(1, 0, _red);
        target.GiveBack();
    });

    [Fact]
    public void Sizes_that_cant_be_are_the_nearest_that_can() => WindowHost.Draw(8, 8, (_, display) =>
    {
        RenderTarget line = RenderTarget.Take(-3, 100_000);
        Assert.Equal((1, 8192), (line.Width, line.Height));
        // A texture without any pixels must not make the copy fail.
        line.Copy(new Texture(0, 0));
        line.GiveBack();
        // Sizes are limited to between 1 and 8192 before the pool is searched, so 0 finds the
        // target that was taken with -3.
        Assert.Same(line, RenderTarget.Take(0, 100_000));
        // The device must be able to hold the largest size that Take hands out.
        Assert.InRange(display.Device.TextureLimit, line.Height, int.MaxValue);
        Assert.InRange(display.Device.ShaderLevel, 330, 999);
    });
}
