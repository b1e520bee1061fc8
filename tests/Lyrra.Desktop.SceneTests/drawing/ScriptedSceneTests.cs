using System.Numerics;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Tests;
using Stage.Text;
using Xunit;

namespace Lyrra.Desktop.Tests;

[Collection("Engine")]
public class ScriptedSceneTests
{
    /// <summary>The wanderer is on the right and green after three seconds, on the left and violet after nine.</summary>
    [Fact]
    public void A_script_alone_moves_the_village() => WindowHost.Draw(640, 360, (engine, display) =>
    {
        engine.Scenes.Load("demo/scripted");
        engine.Run(frames: 5);
        SceneObject wanderer = engine.Scenes.Find("wanderer")!, keeper = engine.Scenes.Find("keeper")!;
        MeshText caption = engine.Scenes.Find("caption")!.Get<MeshText>()!;
        Time.Scale = 10;

        Picture early = SeeAt(3);
        Colour32 green = At(early, wanderer), blue = At(early, keeper);
        Assert.True(green.G > green.B + 20 && blue.B > blue.R + 20, $"{green} {blue}");
        Assert.Equal((2, 4), (caption.PageToDisplay, caption.PageCount));
        Assert.True(early[20, 355].G > early[20, 355].B, "grass below");
        Assert.True(early[20, 355].G < early[320, 358].R, "fog above");

        Vector3 before = Camera.Main!.Transform.Position;
        Picture late = SeeAt(9);
        Colour32 violet = At(late, wanderer);
        Assert.True(violet.B > violet.G + 5, $"{violet}");
        Assert.Equal(4, caption.PageToDisplay);
        Assert.NotEqual(before, Camera.Main.Transform.Position);

        Picture SeeAt(float time)
        {
            while (Time.Now < time) engine.Run(frames: 1);
            return display.Capture();
        }
    }, components: [typeof(CVTiltShift).Assembly, typeof(Options).Assembly]);

    private static Colour32 At(Picture picture, SceneObject figure)
    {
        Vector3 place = Camera.Main!.WorldToScreen(figure.Transform.Position);
        return picture[(int)place.X, (int)place.Y];
    }
}
