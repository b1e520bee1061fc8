using System;
using System.Numerics;
using Stage.Drawing;
using Stage.Platform;
using Stage.UI;
using Xunit;

namespace Stage.Tests;

[Collection("Engine")]
public class RestTests
{
    /// <summary>
    /// All that a picture can show, and one change after the other: each is seen at once, wherever it shows, and then the picture rests again.
    /// </summary>
    [Theory]
    [InlineData(float.PositiveInfinity)]
    [InlineData(200)]
    public void A_picture_is_drawn_once_after_each_change_and_not_again(float mostScenePixels) => WindowHost.Draw(40, 20, (engine, display) =>
    {
        display.MostScenePixels = mostScenePixels;
        display.AssertSameWhenWhole(engine);
        var platform = (NullPlatform)engine.Platform;
        Camera camera = SceneDrawingTests.MakeCamera();
        var texture = new Texture(1, 1) { Editable = true };
        texture.SetPixels([255, 255, 255, 255]);
        Material sprites = new(Shader.Find("Sprite")), lit = new(Shader.Find("Lit"));
        SpriteRenderer square = SceneDrawingTests.MakeSquare(-10, 0, sprites);
        SceneDrawingTests.MakeSquare(10, 0, new Material(Shader.Find("Unlit"))).Material!.MainTexture = texture;
        MeshRenderer cube = new SceneObject("Cube").Add<MeshRenderer>();
        cube.SceneObject.Add<MeshFilter>().Shape = MeshShape.Cube;
        cube.SharedMaterial = lit;
        Light light = new SceneObject("Light").Add<Light>();
        light.Transform.Position = new Vector3(0, 0, -3);
        SceneObject canvas = engine.Scenes.Create("canvas", rectangle: true), element = engine.Scenes.Create("element", rectangle: true);
        canvas.Add<Canvas>();
        element.Transform.SetParent(canvas.Transform, keepWorld: false);
        (var image, var group) = (element.Add<Image>(), element.Add<CanvasGroup>());

        Action[] changes =
        [
            () => square.Transform.Position += Vector3.UnitX,
            () => square.Colour = new Colour(1, 0, 0),
            () => sprites.Colour = new Colour(0, 1, 0),
            () => sprites.SetKeyword("OTHER", true),
            () => sprites.Shader = Shader.Find("Unlit"),
            () => texture.SetPixels([0, 255, 255, 255]),
            () => texture.Wrap = TextureWrap.Repeat,
            () => cube.Transform.Rotation = Rotation.FromEuler(0, 30, 0),
            () => light.Intensity = 0.5f,
            () => RenderSettings.Current.AmbientLight = Colour.White,
            () => ShaderGlobals.SetColour("_Anything", new Colour(1, 0, 0)),
            () => camera.Background = new Colour(0, 0, 1),
            () => camera.Viewport = new Rect(0, 0, 0.5f, 1),
            () => camera.OrthographicSize = 8,
            () => image.Colour = new Colour(1, 0, 1),
            () => group.Alpha = 0.5f,
            () => canvas.SetActive(false),
            () => display.MostScenePixels = 300,
            () => RenderTarget.Screen!.Copy(Texture.White),
            () => platform.Resize(60, 20),
            () => platform.Send(new PlatformEvent(PlatformEventKind.Uncovered)),
        ];
        engine.Run(frames: 3);
        for (int i = 0; i < changes.Length; i++)
        {
            Assert.True(display.IsResting, $"Before {i}");
            changes[i]();
            engine.Run(frames: 1);
            Assert.False(display.IsResting, $"{i}");
            engine.Run(frames: 1);
        }
    });

    [Fact]
    public void What_only_drawing_can_tell_is_drawn_in_each_frame() => WindowHost.Draw(40, 20, (engine, display) =>
    {
        Camera camera = SceneDrawingTests.MakeCamera();
        SpriteRenderer square = SceneDrawingTests.MakeSquare(0, 0, new Material(Shader.Find("Sprite")));
        Material still = square.SharedMaterial!, moving = new(new Shader("Moving", """
            #ifdef VERTEX
            void main() { gl_Position = placeInPicture(vertexPosition); }
            #else
            void main() { pixel = vec4(fract(_Time.x)); }
            #endif
            """));
        var commands = new CommandBuffer();
        var feature = new NoPasses();
        IDisposable? step = null;
        (Action Begin, Action End)[] cases =
        [
            (() => square.SharedMaterial = moving, () => square.SharedMaterial = still),
            (() => camera.Add(commands), () => camera.Remove(commands)),
            (() => DrawFeature.All.Add(feature), () => DrawFeature.All.Remove(feature)),
            (() => camera.SceneObject.Add<Copying>(), () => camera.SceneObject.Get<Copying>()!.DestroyNow()),
            (() => camera.Target = new RenderTarget(4, 4), () => camera.Target = null),
            (() => step = engine.Steps.Add(FrameSlot.Draw, 0, static () => { }), () => step!.Dispose()),
        ];
        for (int i = 0; i < cases.Length; i++)
        {
            engine.Run(frames: 3);
            Assert.True(display.IsResting, $"Before {i}");
            cases[i].Begin();
            for (int frame = 0; frame < 3; frame++)
            {
                engine.Run(frames: 1);
                Assert.False(display.IsResting, $"{i}");
            }

            cases[i].End();
        }
    });

    [Fact]
    public void Only_the_former_and_the_new_place_of_what_has_changed_are_drawn() => WindowHost.Draw(80, 40, (engine, display) =>
    {
        Camera camera = SceneDrawingTests.MakeCamera();
        var material = new Material(Shader.Find("Sprite"));
        SpriteRenderer left = SceneDrawingTests.MakeSquare(-14, 0, material), right = SceneDrawingTests.MakeSquare(14, 0, material);
        engine.Run(frames: 3);
        display.AssertSameWhenWhole(engine);
        // A unit has two pixels, and each square 16. Around them there are two more.
        foreach ((Action change, float width, float height) in (ReadOnlySpan<(Action, float, float)>)
        [
            (() => left.Colour = new Colour(1, 0, 0), 20, 20),
            (() => left.Transform.Position += Vector3.UnitX, 22, 20),
            (() => right.Transform.Position += 2 * Vector3.UnitY, 20, 24),
            (() => left.Enabled = false, 20, 20),
            (() => left.Enabled = true, 20, 20),
            (() => (left.Colour, right.Colour) = (Colour.White, new Colour(0, 0, 1)), 74, 24),
            (() => right.Transform.Position = new Vector3(100, 0, 0), 20, 20),
            (() => camera.Background = new Colour(0, 1, 0), 80, 40),
        ])
        {
            change();
            engine.Run(frames: 1);
            Assert.Equal(width * height, display.Device.Counts.Pixels, 0.1f);
        }

        // Where nobody sees it, a change is none.
        right.Colour = Colour.White;
        engine.Run(frames: 1);
        Assert.True(display.IsResting);
    });

    [Fact]
    public void Scenes_that_are_too_large_are_drawn_smaller_unless_somebody_counts_in_their_pixels() => WindowHost.Draw(40, 20, (engine, display) =>
    {
        Camera camera = SceneDrawingTests.MakeCamera();
        SceneDrawingTests.MakeSquare(3.3f, 0, new Material(Shader.Find("Sprite"))).Transform.EulerAngles = new Vector3(0, 0, 30);
        SceneObject canvas = engine.Scenes.Create("canvas", rectangle: true), element = engine.Scenes.Create("element", rectangle: true);
        canvas.Add<Canvas>();
        element.Transform.SetParent(canvas.Transform, keepWorld: false);
        ((RectTransform)element.Transform).SizeDelta = new Vector2(4, 4);
        element.Add<Image>().Colour = new Colour(1, 0, 0);
        var commands = new CommandBuffer();
        var feature = new NoPasses();
        Camera? other = null;
        (bool IsSmaller, Action Begin, Action End)[] cases =
        [
            (true, static () => { }, static () => { }),
            (false, () => camera.Add(commands), () => camera.Remove(commands)),
            (false, () => DrawFeature.All.Add(feature), () => DrawFeature.All.Remove(feature)),
            (false, () => camera.SceneObject.Add<Copying>(), () => camera.SceneObject.Get<Copying>()!.DestroyNow()),
            (false, () => (other = new SceneObject("Other").Add<Camera>()).Clear = CameraClear.Nothing, () => other!.SceneObject.DestroyNow()),
            (true, () => camera.Viewport = new Rect(0, 0.3f, 1, 0.7f), () => camera.Viewport = new Rect(0, 0, 1, 1)),
        ];
        for (int i = 0; i < cases.Length; i++)
        {
            cases[i].Begin();
            Picture all = Draw(float.PositiveInfinity), some = Draw(200);
            cases[i].End();
            Assert.True(all.Pixels.AsSpan().SequenceEqual(some.Pixels) != cases[i].IsSmaller, $"{i}");
            // Nothing jumps where the one follows the other.
            Assert.Equal(MiddleOf(all), MiddleOf(some), 0.15f);
            // Canvases keep their edges.
            for (int x = 16; x < 24; x++) Assert.Equal((i, x, x is >= 18 and < 22), (i, x, some[x, 10] == new Colour32(255, 0, 0)));
        }

        // Of 800 pixels, it would hardly spare any.
        Assert.Equal(Draw(float.PositiveInfinity).Pixels, Draw(700).Pixels);

        static float MiddleOf(Picture picture)
        {
            (float sum, float moment) = (0, 0);
            for (int i = 0; i < picture.Pixels.Length; i++) (sum, moment) = (sum + picture.Pixels[i].G, moment + picture.Pixels[i].G * (i % picture.Width));
            return moment / sum;
        }

        Picture Draw(float mostPixels)
        {
            display.MostScenePixels = mostPixels;
            engine.Run(frames: 1);
            return display.Capture();
        }
    });

    [Fact]
    public void A_picture_that_rests_can_be_drawn_again() => WindowHost.Draw(40, 20, (engine, display) =>
    {
        Camera camera = SceneDrawingTests.MakeCamera();
        engine.Run(frames: 3);
        Assert.True(display.IsResting);
        camera.Background = new Colour(0, 1, 0);
        display.DrawAgain();
        display.Capture().AssertPixel(20, 10, new Colour32(0, 255, 0));
    });

    private sealed class NoPasses : DrawFeature
    {
        public override void AddPasses(PassRequest request)
        {
        }
    }

    private sealed class Copying : ScriptBehaviour, IImageHook
    {
        public void WhenPictureDrawn(RenderTarget source, RenderTarget destination) => destination.Copy(source);
    }
}
