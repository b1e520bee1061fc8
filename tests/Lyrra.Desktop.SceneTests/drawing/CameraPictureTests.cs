using System;
using System.Numerics;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Tests;
using Xunit;

namespace Lyrra.Desktop.Tests;

[Collection("Engine")]
public class CameraPictureTests
{
    private static readonly Colour _red = new(1, 0, 0), _green = new(0, 1, 0), _blue = new(0, 0, 1), _white = new(1, 1, 1);

    /// <summary>Two red cards on blue ground: the left one on the layer of the heroes, the right one with its upper half cut out.</summary>
    [Fact]
    public void A_group_stands_out_from_the_picture() => WindowHost.Draw(80, 40, (engine, _) =>
    {
        SceneLayers.SetNames();
        Camera camera = MakeCamera(engine, _blue);
        MakeCard(engine, -1, SceneLayers.Heroes);
        Material cut = MakeCard(engine, 1, layer: 0).Material!;
        var halfClear = new Picture(1, 2);
        (halfClear.Pixels[0], halfClear.Pixels[1]) = (new Colour32(255, 255, 255), new Colour32(255, 255, 255, 0));
        cut.MainTexture = new Texture(halfClear) { Filter = TextureFilter.Nearest };
        var masked = camera.SceneObject.Add<MaskedPostProcess>();
        (masked.MaskShader, masked.PostProcessShader) = (Shader.Find("Corvane/Silhouette"), Shader.Find("Corvane/StandOut"));
        (masked.DesaturateStrength, masked.OutlineWidth, masked.OutlineColor) = (1, 2, _green);
        engine.Run(frames: 2);
        // Without layers there is nothing to do, and the mask isn't drawn either.
        Check(_red, _red, _blue, _blue);

        Set("mask", "Everything");
        engine.Run(frames: 1);
        var grey = new Colour(0.3f, 0.3f, 0.3f);
        Check(_red, grey, _blue, _green);
        Set("vignette_power", 4L);
        engine.Run(frames: 1);
        Picture dark = RenderTarget.Screen!.Read();
        Assert.True(dark[1, 1].B < 10 && dark[40, 20].B > 200);

        EndEpisode();
        engine.Run(frames: 1);
        Check(_red, _red, _blue, _blue);
        masked.DestroyNow();
        engine.Run(frames: 1);
        Assert.Empty(camera.Transform.Children);

        void Set(string key, object value) => ((ISettable)masked.ScriptGet(key)!).Set(value);

        void Check(Colour hero, Colour other, Colour ground, Colour besides)
        {
            Picture picture = RenderTarget.Screen!.Read();
            picture.AssertPixel(20, 20, hero);
            picture.AssertPixel(60, 15, other);
            picture.AssertPixel(40, 35, ground);
            picture.AssertPixel(60, 21, besides);
        }
    });

    [Fact]
    public void A_frozen_picture_is_that_of_one_camera_until_it_is_let_go() => WindowHost.Draw(80, 40, (engine, _) =>
    {
        Camera preview = MakeCamera(engine, _white, tag: ""), main = MakeCamera(engine, _red), above = MakeCamera(engine, _red, tag: "");
        (preview.Purpose, preview.Depth, preview.Target) = (CameraKind.Preview, -1, new RenderTarget(4, 4));
        (above.Depth, above.Viewport) = (1, new Rect(0.5f, 0, 0.5f, 1));
        var grabber = engine.Scenes.Create("grabber").Add<CVFrameGrabber>();
        engine.Run(frames: 1);
        (string Way, Action Begin, Action End)[] ways =
        [
            ("script", () => Call(true), () => Call(false)),
            ("sticky", () => CVStickyFrameFeature.isRunning = true, () => CVStickyFrameFeature.isRunning = false),
            ("episode", () => Call(true), EndEpisode),
            ("sticky in an episode", () => CVStickyFrameFeature.isRunning = true, EndEpisode),
            ("grabber", () => Call(true), () => grabber.SceneObject.DestroyNow()),
        ];
        foreach ((string way, Action begin, Action end) in ways)
        {
            Show(_red);
            begin();
            engine.Run(frames: 1);
            Show(_green);
            Check(way, _red, _green);
            end();
            engine.Run(frames: 1);
            Check(way, _green, _green);
        }

        engine.Run(frames: 2);
        Assert.Empty(DrawFeature.All);

        void Call(bool on)
        {
            ((IScriptInvokable)grabber.ScriptGet("frame_grab")!).Invoke(on);
            Assert.Equal(on, grabber.ScriptGet("frame_captured"));
        }

        void Show(Colour colour)
        {
            main.Background = above.Background = colour;
            engine.Run(frames: 2);
        }

        static void Check(string way, Colour left, Colour right)
        {
            Picture picture = RenderTarget.Screen!.Read();
            Assert.Equal((way, (Colour32)left, (Colour32)right), (way, picture[20, 20], picture[60, 20]));
        }
    });

    [Fact]
    public void A_watched_picture_stays_a_moment_longer() => WindowHost.Draw(80, 40, (engine, _) =>
    {
        Camera camera = MakeCamera(engine, _red);
        camera.SceneObject.Add<CVFrameWatcher>();
        CVStickyFrameFeature.isRunning = true;
        engine.Run(frames: 1);
        camera.Background = _green;
        engine.Run(frames: 3);
        CVStickyFrameFeature.isRunning = false;
        engine.Run(frames: 29);
        RenderTarget.Screen!.Read().AssertPixel(40, 20, _red);
        engine.Run(frames: 1);
        RenderTarget.Screen!.Read().AssertPixel(40, 20, _green);
    });

    private static void EndEpisode() => new UXManager(null).DestroyUXFor(new Simulation());

    private static Camera MakeCamera(Engine engine, Colour background, string tag = "MainCamera")
    {
        var camera = engine.Scenes.Create("camera").Add<Camera>();
        (camera.SceneObject.Tag, camera.Transform.Position) = (tag, new Vector3(0, 0, -5));
        (camera.Clear, camera.Background, camera.IsOrthographic, camera.OrthographicSize) = (CameraClear.Colour, background, true, 1);
        return camera;
    }

    private static Renderer MakeCard(Engine engine, float x, int layer)
    {
        SceneObject card = engine.Scenes.Create("card");
        (card.Layer, card.Transform.Position) = (layer, new Vector3(x, 0, 0));
        card.Add<MeshFilter>().Shape = MeshShape.Quad;
        var renderer = card.Add<MeshRenderer>();
        renderer.SharedMaterial = new Material(Shader.Find("Sprite")) { Colour = _red };
        return renderer;
    }
}
