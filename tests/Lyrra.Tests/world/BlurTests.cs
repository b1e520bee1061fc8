using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Presentation;

[Collection("Engine")]
public class BlurTests
{
    private static readonly Colour _red = new(1, 0, 0);

    [Fact]
    public void Dialogs_see_what_is_behind_them_blurred() => WindowHost.Draw(80, 40, (engine, _) =>
    {
        Camera camera = MakeCamera(engine);
        var blur = engine.Scenes.Create("blur").Add<BlurBehind>();
        blur.BlurShader = Shader.Find("Sprite");
        engine.Run(frames: 2);
        Check();
        blur.SceneObject.SetActive(false);
        Assert.Empty(camera.Commands);
        blur.SceneObject.SetActive(true);
        engine.Run(frames: 2);
        Check();

        void Check()
        {
            var grabbed = (RenderTarget)ShaderGlobals.GetTexture("_GrabBlurTexture")!;
            Assert.Equal((20, 10), (grabbed.Width, grabbed.Height));
            grabbed.Read().AssertPixel(10, 5, _red);
        }
    });

    [Fact]
    public void One_picture_can_be_kept() => WindowHost.Draw(80, 40, (engine, _) =>
    {
        MakeCamera(engine);
        SceneObject body = engine.Scenes.Create("snapshot");
        body.SetActive(false);
        body.Add<BlurSnapshot>().BlurShader = Shader.Find("Sprite");
        body.SetActive(true);
        engine.Scenes.Create("second").Add<BlurSnapshot>();
        engine.Run(frames: 1);
        BlurSnapshot.UpdateSnapshot();
        engine.Run(frames: 2);
        var shown = new RenderTarget(20, 10);
        shown.Copy(BlurSnapshot.Snapshot!);
        shown.Read().AssertPixel(10, 5, _red);
        body.DestroyNow();
        Assert.Null(BlurSnapshot.Snapshot);
    });

    private static Camera MakeCamera(Engine engine)
    {
        var camera = engine.Scenes.Create("camera").Add<Camera>();
        camera.SceneObject.Tag = "MainCamera";
        (camera.Clear, camera.Background) = (CameraClear.Colour, _red);
        return camera;
    }
}
