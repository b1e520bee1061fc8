using System;
using System.IO;
using System.Linq;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Tests;
using Xunit;

namespace Lyrra.Desktop.Tests;

[Collection("Engine")]
public class StageTests
{
    [Fact]
    public void Night_falls_and_a_light_passes_by() => WindowHost.Draw(640, 360, (engine, display) =>
    {
        engine.Scenes.Load("demo/stage");
        engine.Run(frames: 5);
        int day = Brightness("day");

        CVLightingManager.CurrentLightSet = "Night";
        int night = Brightness("night");
        Assert.True(night < day / 2, $"{day} {night}");

        var manager = new UXManager(null);
        var light = (ScriptableUXLight)manager.Context.ScriptInspect("fx_light", 0)!;
        light.Enabled.Set(true);
        light.Position.Set(new FVector3(0, 2, -1));
        light.Range.Set((FixedPointNumber)5);
        light.Intensity.Set((FixedPointNumber)2);
        Assert.True(Brightness("lamp") > night * 1.5, $"{night}");
        light.Enabled.Set(false);
        Assert.Equal(night, Brightness("night again"));

        // Of the ground in the middle.
        int Brightness(string name)
        {
            engine.Run(frames: 2);
            Picture seen = display.Capture();
            if (Environment.GetEnvironmentVariable("STAGE_PICTURES") is { } folder) seen.SavePng(Path.Combine(folder, name + ".png"));
            Colour32 colour = seen[320, 100];
            return colour.R + colour.G + colour.B;
        }
    }, components: [typeof(CVLight).Assembly]);
}
