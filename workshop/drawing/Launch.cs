/*
 * Loads the boot scene at seven screen heights, runs it for one frame, and stores the middle sixth
 * of each captured picture as a PNG named after the height. One hidden window lends its graphics
 * to all seven engines, so it has to outlive them.
 */
using System;
using System.IO;
using Lyrra.Source.Hub.Behaviours;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Stage.Platform;

namespace Lyrra.Workshop.Drawing;

/// <summary>
/// The picture in the window while the program starts: the middle of its first scene, for displays of all usual densities.
/// </summary>
internal static class Launch
{
    public static void Write(string content)
    {
        string folder = Directory.CreateDirectory(Path.Combine(content, "hub/launch")).FullName;
        using var window = new SdlPlatform(new WindowSettings { Title = "Launch picture", Hidden = true });
        foreach (int height in (int[])[720, 900, 1080, 1260, 1440, 1800, 2160])
        {
            using var engine = new Engine(new EngineSettings
            {
                Platform = new NullPlatform(width: height / 3, height: height) { Graphics = window.Graphics },
                Components = [typeof(HubBoot).Assembly],
                Application = new ApplicationSettings { DataFolder = Path.GetFullPath(Path.Combine(content, "..")) },
            });
            using var display = new Display(engine);
            engine.Scenes.Load(HubBoot.BootSceneName);
            engine.Run(frames: 1);
            Picture scene = display.Capture();
            var middle = new Picture(scene.Width, height / 6);
            // Whole rows lie one after another, so a single copy is enough. At height 720 the
            // scene is 240 wide and rows 300 to 419 are taken.
            scene.Pixels.AsSpan((height - middle.Height) / 2 * scene.Width, middle.Pixels.Length).CopyTo(middle.Pixels);
            middle.Store(Path.Combine(folder, $"{height}.png"));
        }
    }
}
