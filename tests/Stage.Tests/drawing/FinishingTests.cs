/*
 * Draws into a small window and checks what happens to a camera's picture once its shapes are
 * there: image hooks, command buffers and the passes of draw features. Hooks and passes are the
 * small classes at the end, which tint, fail or write down their calls. The colours and the list
 * of calls then show the order in which the steps ran.
 */
using System;
using System.Collections.Generic;
using System.Numerics;
using Stage.Drawing;
using Xunit;

namespace Stage.Tests;

/// <summary>The steps that come after the shapes of a camera's picture.</summary>
[Collection("Engine")]
public class FinishingTests
{
    private static readonly Colour _red = new(1, 0, 0), _half = new(0.5f, 0.5f, 0.5f);

    [Fact]
    public void Image_hooks_work_one_after_the_other_on_the_picture_of_their_camera() => WindowHost.Draw(100, 100, (engine, display) =>
    {
        Camera left = MakeCamera(engine, Colour.White), right = MakeCamera(engine, Colour.White);
        (left.Viewport, right.Viewport) = (new Rect(0, 0, 0.5f, 1), new Rect(0.5f, 0, 0.5f, 1));
        // Tints multiply along the chain: white by half grey by red is (0.5, 0, 0). The failing
        // hook between them must hand the picture on unchanged, or the red one would have nothing
        // to tint.
        left.SceneObject.Add<Tint>().Colour = _half;
        left.SceneObject.Add<Tint>().Fails = true;
        left.SceneObject.Add<Tint>().Colour = _red;
        left.SceneObject.Add<Tint>().Enabled = false;
        // Two frames give the two errors that are expected at the end: a failing hook is reported
        // in each frame and stays in the chain.
        engine.Run(frames: 2);
        Picture seen = display.Capture();
        seen.AssertPixel(25, 50, new Colour(0.5f, 0, 0));
        seen.AssertPixel(75, 50, Colour.White);
        // Hooks get a picture of the size of their camera's viewport, half of the window here.
        Assert.Equal(new Vector2(50, 100), left.SceneObject.Get<Tint>()!.Seen);
    }, errors => Assert.Equal(2, errors.Count));

    [Fact]
    public void Commands_grab_the_picture_and_show_it_to_shaders() => WindowHost.Draw(80, 40, (engine, display) =>
    {
        Camera camera = MakeCamera(engine, _red);
        var commands = new CommandBuffer("Grab");
        // Negative sizes divide the camera's size: 80 by 40 becomes 20 by 10.
        commands.TakeTarget("_Small", -4, -4);
        commands.Copy(TargetRef.Active, "_Small");
        commands.SetGlobal("_Grabbed", (TargetRef)"_Small");
        // The global texture set before still leads to this target after the release, and it is
        // read below.
        commands.ReleaseTarget("_Small");
        // This comes after the grab, so the grabbed copy is red while the window ends up grey.
        commands.Copy(Texture.White, TargetRef.Active, new Material(Shader.Find("Sprite")) { Colour = _half });
        camera.Add(commands);
        // The commands are recorded once and played in each frame. As the camera clears to red
        // first, the third grab is as red as the first.
        engine.Run(frames: 3);
        var grabbed = (RenderTarget)ShaderGlobals.GetTexture("_Grabbed")!;
        Assert.Equal((20, 10), (grabbed.Width, grabbed.Height));
        grabbed.Read().AssertPixel(10, 5, _red);
        display.Capture().AssertPixel(40, 20, _half);
        camera.Remove(commands);
        engine.Run(frames: 1);
        display.Capture().AssertPixel(40, 20, _red);
    });

    [Fact]
    public void Features_add_passes_before_and_after_the_hooks() => WindowHost.Draw(40, 40, (engine, display) =>
    {
        List<string> calls = [];
        MakeCamera(engine, Colour.White).SceneObject.Add<Tint>().Calls = calls;
        // This camera has no hook, and the feature skips its purpose, so it must add nothing to
        // the calls.
        MakeCamera(engine, Colour.White).Purpose = CameraKind.Preview;
        DrawFeature.All.Add(new Passes(calls));
        engine.Run(frames: 1);
        // Passes run by rising event, whatever the order they were added in. The hook comes
        // between 500 and 1000, and cleaning waits until the last pass has drawn.
        Assert.Equal(["500 Game", "hook", "1000 Game", "1001 Game", "clean", "clean", "clean"], calls);
        display.Capture().AssertPixel(20, 20, Colour.White);
    });

    private static Camera MakeCamera(Engine engine, Colour background)
    {
        var camera = engine.Scenes.Create("camera").Add<Camera>();
        (camera.Clear, camera.Background) = (CameraClear.Colour, background);
        return camera;
    }

    private sealed class Tint : Behaviour, IImageHook
    {
        public Colour Colour = Colour.White;
        public bool Fails;
        public List<string>? Calls;
        public Vector2 Seen;

        public void WhenPictureDrawn(RenderTarget source, RenderTarget destination)
        {
            // Throwing before anything is written leaves the destination without a picture, which
            // is the case that the chain has to bridge.
            if (Fails) throw new InvalidOperationException("It can't.");
            Seen = new Vector2(source.Width, source.Height);
            destination.Copy(source, new Material(Shader.Find("Sprite")) { Colour = Colour });
            Calls?.Add("hook");
        }
    }

    private sealed class Passes(List<string> calls) : DrawFeature
    {
        public override void AddPasses(PassRequest request)
        {
            if (request.Camera.Purpose != CameraKind.Game) return;
            // The highest moment is added first, so that a list left unsorted would show in the
            // calls.
            foreach (int moment in (int[])[1001, DrawPass.Last, DrawPass.AfterTransparent]) request.Add(new Pass(calls) { Event = moment });
        }
    }

    private sealed class Pass(List<string> calls) : DrawPass
    {
        public override void Draw(Camera camera) => calls.Add($"{Event} {camera.Purpose}");

        public override void CleanUp(Camera camera) => calls.Add("clean");
    }
}
