using System;
using System.Linq;
using Lyrra.Source.Hub.Behaviours;
using Stage;
using Stage.Drawing;
using Stage.Tests;
using Xunit;

namespace Lyrra.Desktop.Tests;

[Collection("Engine")]
public class LaunchPictureTests
{
    /// <summary>Players see no step between them. After a change of the scene, the workshop's "draw" makes the pictures anew.</summary>
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1600, 900)]
    [InlineData(1920, 1080)]
    [InlineData(2560, 1440)]
    public void The_first_scene_looks_like_the_picture_before_it(int width, int height) => WindowHost.Draw(width, height, (engine, display) =>
    {
        engine.Scenes.Load(HubBoot.BootSceneName);
        engine.Run(frames: 1);
        Picture scene = display.Capture();
        display.Device.Target = display.Target;
        Host.Launch.Draw(display.Device.Gl, width, height);
        // The edges of some letters depend on the system's font library.
        Assert.InRange(scene.Pixels.Zip(display.Capture().Pixels, Pixels.Differ).Count(static step => step > 12), 0, width / 10);
    }, components: [typeof(HubBoot).Assembly]);
}
