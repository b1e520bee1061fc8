using System;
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
        Assert.Equal(scene.Pixels, display.Capture().Pixels);
    }, components: [typeof(HubBoot).Assembly]);
}
