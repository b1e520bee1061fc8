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

    /// <summary>Shadows are blurred once for each size in which sheets and people stand there. That looks as if it was done anew in each picture.</summary>
    [Fact]
    public void Kept_shadows_look_like_fresh_ones() => WindowHost.Draw(960, 540, (engine, display) =>
    {
        Camera camera = new SceneObject("Camera").Add<Camera>();
        (camera.Clear, camera.Background, camera.FieldOfView) = (CameraClear.Colour, new Colour(1, 0.9f, 0.7f), 30);
        camera.Transform.Position = new Vector3(0, 0, -8);
        (RenderSettings.Current.AmbientMode, RenderSettings.Current.AmbientLight) = (AmbientMode.Flat, Colour.White);
        SceneObject pim = engine.Assets.LoadBuiltIn<SceneObject>("marrowfen/cast/pim")!.Copy();
        pim.Transform.Position = new Vector3(-1.2f, -1.6f, -1);
        var template = engine.Assets.LoadBuiltIn<SceneObject>("marrowfen/cast/glass")!;
        SpriteRenderer[] plates = new SpriteRenderer[6];
        for (int i = 0; i < plates.Length; i++)
        {
            SpriteRenderer plate = plates[i] = template.Transform.Find("dial")!.Find("Plate")!.SceneObject.Copy().Get<SpriteRenderer>()!;
            (plate.Transform.Position, plate.Transform.LocalScale) = (new Vector3(i % 3 - 0.5f, i / 3 * 1.3f - 0.8f, 0), new Vector3(0.7f + 0.6f * i));
            (plate.FlipsX, plate.FlipsY, plate.SortingOrder) = (i % 2 == 0, i % 3 == 0, i - 10);
            if (i == 4) plate.Transform.Rotation = Rotation.FromEuler(0, 0, 30);
        }

        engine.Run(frames: 30);
        (Time.Scale, display.DrawsEachFrame) = (0, true);
        engine.Run(frames: 1);
        Picture kept = display.Capture();
        string text = engine.Assets.ReadBuiltInText("shaders/Paper")!;
        foreach (Material? material in (Material?[])[plates[0].SharedMaterial, .. pim.GetBelow<MeshRenderer>()!.SharedMaterials])
            material!.Shader = new Shader("Fresh", text.Replace("#shadow", "// "));
        engine.Run(frames: 1);
        Picture fresh = display.Capture();
        kept.Keep("shadows");
        fresh.Keep("shadows-fresh");
        Assert.False(kept.Pixels.AsSpan().SequenceEqual(fresh.Pixels), "No shadow was kept.");
        int different = 0;
        for (int i = 0; i < kept.Pixels.Length; i++)
        {
            (Colour32 a, Colour32 b) = (kept.Pixels[i], fresh.Pixels[i]);
            int difference = Math.Max(Math.Abs(a.R - b.R), Math.Max(Math.Abs(a.G - b.G), Math.Abs(a.B - b.B)));
            Assert.True(difference <= 10, $"At ({i % 960}, {i / 960}) {a} was drawn, and {b} with a fresh shadow.");
            if (difference > 2) different++;
        }

        Assert.True(different < kept.Pixels.Length / 100, $"{different} pixels differ.");
    }, components: [typeof(ActorControllerSpine).Assembly]);
}
