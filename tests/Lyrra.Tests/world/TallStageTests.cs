using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Platform;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Presentation;

[Collection("Engine")]
public sealed class TallStageTests
{
    private static readonly Colour _set = new(0, 1, 0), _ground = new(0, 0, 1);

    [Fact]
    public void The_stage_has_the_upper_part_of_a_tall_window_and_a_ground_below_it() => WindowHost.Draw(40, 100, (engine, display) =>
    {
        Camera camera = engine.Scenes.Create("camera").Add<Camera>();
        (camera.Clear, camera.Background) = (CameraClear.Colour, _set);
        var stage = camera.SceneObject.Add<TallStage>();
        (stage.Enabled, stage.ground) = (false, _ground);
        foreach ((int width, bool isOn, Colour below) in ((int, bool, Colour)[])[(40, true, _ground), (200, true, _set), (40, true, _ground), (40, false, _set)])
        {
            stage.Enabled = isOn;
            ((NullPlatform)engine.Platform).Resize(width, 100);
            engine.Run(frames: 1);
            Picture picture = display.Capture();
            picture.AssertPixel(20, 33, below);
            picture.AssertPixel(20, 37, _set);
        }
    });
}
