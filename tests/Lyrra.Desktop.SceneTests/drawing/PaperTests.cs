using System;
using System.Numerics;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Particles;
using Stage.Tests;
using Xunit;

namespace Lyrra.Desktop.Tests;

[Collection("Engine")]
public class PaperTests
{
    /// <summary>The opaque insides of sheets come first, and light is worked out at corners: nobody may see that.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Sheets_in_layers_look_as_if_each_was_drawn_whole(bool hasLamp) => WindowHost.Draw(480, 320, (engine, display) =>
    {
        Camera camera = new SceneObject("Camera").Add<Camera>();
        (camera.Clear, camera.Background, camera.FieldOfView) = (CameraClear.Colour, new Colour(0.8f, 0.3f, 0.8f), 30);
        camera.Transform.Position = new Vector3(0, 0, -10);
        if (hasLamp) new SceneObject("Lamp").Add<Light>().Transform.Position = new Vector3(1, 1, -1);
        var template = engine.Assets.LoadBuiltIn<SceneObject>("marrowfen/cast/glass")!;
        Material paper = template.Transform.Find("dial")!.Find("Plate")!.SceneObject.Get<SpriteRenderer>()!.SharedMaterial!;
        for (int i = 0; i < 12; i++)
        {
            SpriteRenderer sheet = template.Transform.Find("dial")!.Find("Plate")!.SceneObject.Copy().Get<SpriteRenderer>()!;
            (sheet.Transform.Position, sheet.Transform.LocalScale) = (new Vector3(i % 4 - 1.6f, i / 4 * 0.8f - 0.8f, 3 - i * 0.2f), new Vector3(1 + i % 3));
            (sheet.FlipsX, sheet.FlipsY, sheet.SortingOrder) = (i % 2 == 0, i % 3 == 0, i);
            if (i % 5 == 1) sheet.Transform.Rotation = Rotation.FromEuler(0, 0, 20 * i);
            sheet.Colour = i switch { 4 => new Colour(1, 1, 1, 0.5f), 7 => new Colour(0.5f, 0.8f, 1), _ => Colour.White };
        }

        // The sparks fly between the layers.
        var sparks = new SceneObject("Sparks").Add<ParticleSystem>();
        sparks.SceneObject.Add<ParticleRenderer>().SortingOrder = 6;
        (sparks.StartSize, sparks.StartSpeed) = (0.2f, 2);
        engine.Run(frames: 60);
        (Time.Scale, display.DrawsEachFrame) = (0, true);
        string text = engine.Assets.ReadBuiltInText("shaders/Paper")!;
        (Picture layered, int calls) = Draw(paper.Shader!);
        (Picture whole, int fewer) = Draw(new Shader("Whole", text.Replace("#outline", "// ").Replace("#ifndef SHONE", "#if 0").Replace("#ifdef SHONE", "#if 1")));
        layered.Keep($"paper-{hasLamp}");
        whole.Keep($"paper-{hasLamp}-whole");
        Assert.True(calls > fewer + 5, $"{calls} {fewer}");
        for (int i = 0; i < whole.Pixels.Length; i++)
        {
            (Colour32 a, Colour32 b) = (layered.Pixels[i], whole.Pixels[i]);
            int difference = Math.Max(Math.Abs(a.R - b.R), Math.Max(Math.Abs(a.G - b.G), Math.Abs(a.B - b.B)));
            Assert.True(difference <= 2, $"At ({i % 480}, {i / 480}) {a} was drawn, and {b} without layers.");
        }

        (Picture, int) Draw(Shader shader)
        {
            paper.Shader = shader;
            engine.Run(frames: 1);
            return (display.Capture(), display.Device.Counts.DrawCalls);
        }
    }, components: [typeof(ActorControllerSpine).Assembly]);
}
