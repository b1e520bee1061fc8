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
    /// <summary>All that a picture can show, and one change after the other: each is seen at once, and then the picture rests again.</summary>
    [Fact]
    public void A_picture_is_drawn_once_after_each_change_and_not_again() => WindowHost.Draw(40, 20, (engine, display) =>
    {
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
