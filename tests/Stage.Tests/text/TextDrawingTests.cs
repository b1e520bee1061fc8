/*
 * Compares what text components put on the screen, pixel by pixel, through a window host that runs
 * the engine and captures the picture. Each test builds its text with Add, which makes a canvas
 * and stretches a text over it at an offset of broken pixels. Then it changes the text, runs some
 * frames so that the change reaches the screen, and captures. Some tests also look at the build
 * count or the runs of the mesh, where the cost of drawing matters and not only the look.
 */
using System;
using System.IO;
using System.Linq;
using System.Numerics;
using Stage.Drawing;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Stage.Tests.Text;

/// <summary>Texts on the pixels of a screen.</summary>
[Collection("Engine")]
public class TextDrawingTests
{
    [Fact]
    public void A_text_has_the_same_pixels_in_an_overlay_and_before_a_camera() => WindowHost.Draw(301, 120, (engine, display) =>
    {
        var camera = engine.Scenes.Create("camera").Add<Camera>();
        camera.Background = Colour.Black;
        // The camera stands far from the origin and is turned, so small errors in placing the
        // canvas before it would change pixels.
        camera.Transform.Position = new Vector3(1234, -567, 89);
        camera.Transform.Rotation = Rotation.FromEuler(20, 30, 0);
        Label label = Add(engine, "A <i>sharp</i> text", 24, out Canvas canvas);
        canvas.ScaleFactor = 0.72f;
        engine.Run(3);
        Picture overlay = display.Capture();
        (canvas.Mode, canvas.Camera) = (CanvasMode.Camera, camera);
        engine.Run(3);
        Picture seen = display.Capture();

        // Two empty pictures would be equal as well, so there must be bright pixels before the
        // comparison means anything.
        Assert.True(overlay.Pixels.Count(pixel => pixel.R > 200) > 50, "there is a text");
        Assert.Equal(overlay.Pixels, seen.Pixels);
        int built = label.BuildCount;
        for (int i = 0; i < 6; i++)
        {
            // The canvas goes along with the camera. The label has to follow without being built
            // anew, which the unchanged count below shows.
            camera.Transform.Position += new Vector3(17.3f, 3.1f, 0);
            engine.Run(1);
        }

        Assert.Equal(built, label.BuildCount);
    });

    [Fact]
    public void Lines_under_and_through_small_letters_fill_whole_pixels() => WindowHost.Draw(60, 40, (engine, display) =>
    {
        Label label = Add(engine, "", 11, out _);
        foreach (string tag in (string[])["u", "s"])
        {
            for (float size = 11; size <= 14; size++)
            {
                // Steps of a fifth of a pixel try the line at heights that don't fall on whole
                // rows.
                for (float y = 0; y < 1; y += 0.2f)
                {
                    (label.Text, label.FontSize) = ($"<{tag}>l      l</{tag}>", size);
                    label.RectTransform.AnchoredPosition = new Vector2(0.3f, -y);
                    engine.Run(3);
                    Picture seen = display.Capture();
                    // Column 18 passes through the gap between the two letters, so it meets
                    // nothing but the line. One single value of 255 means one full row, not two
                    // half-lit ones.
                    Assert.Equal([255], Enumerable.Range(0, 40).Select(row => seen[18, row].R).Where(red => red > 0));
                }
            }
        }
    });

    [Fact]
    public void Lines_come_with_their_letters() => WindowHost.Draw(60, 40, (engine, display) =>
    {
        var text = Add<MeshTextUI>(engine, "<u>l    </u> <s>l</s>", 20, out _);
        // The plain text has seven characters: "l" and four spaces underlined, a bare space, and
        // "l" struck through. From 1 to 5 the line grows under the spaces, the sixth character
        // adds nothing, and the seventh brings a letter with its line.
        int[] seen = [.. new[] { 0, 1, 5, 6, 7 }.Select(count =>
        {
            text.MaxVisibleCharacters = count;
            engine.Run(3);
            return display.Capture().Pixels.Count(static pixel => pixel.R > 0);
        })];
        Assert.True(seen[0] == 0 && seen[1] > 0 && seen[2] > seen[1] && seen[3] == seen[2] && seen[4] > seen[3], string.Join(", ", seen));
    });

    [Fact]
    public void A_text_of_endless_size_is_neither_drawn_nor_an_error() => WindowHost.Draw(40, 40, (engine, display) =>
    {
        // A scale of a thousand million takes the corners far beyond anything that can be drawn.
        // The frames must still run without an exception.
        Add(engine, "Text", 24, out _).Transform.LocalScale = new Vector3(1e9f);
        engine.Run(3);
        Assert.All(display.Capture().Pixels, pixel => Assert.Equal(0, pixel.R));
    });

    [Fact]
    public void Letters_that_lie_on_several_pages_look_like_those_of_one_and_are_drawn_at_once()
    {
        // Large letters leave no room for the second one on the page of the first.
        Picture[] seen = [Draw("", 1), Draw(string.Concat(Enumerable.Range('A', 60).Select(static letter => (char)letter)), 20)];
        Assert.True(seen[0].Pixels.Count(static pixel => pixel.G > 200) > 100, "there are letters");
        Assert.True(seen[0].Pixels.Count(static pixel => pixel is { R: > 200, G: < 50 }) > 100, "there are outlines");
        Assert.Equal(seen[0].Pixels, seen[1].Pixels);

        static Picture Draw(string between, int runs)
        {
            Picture picture = null!;
            WindowHost.Draw(300, 200, (engine, display) =>
            {
                var text = Add<MeshTextUI>(engine, "a", 20, out _);
                (text.OutlineWidth, text.OutlineColour) = (1, new Colour32(255, 0, 0));
                // This frame puts "a" on a page before the large glyphs come. "b" is asked for
                // only after them.
                engine.Run(1);
                foreach (char letter in between)
                {
                    Vector2 place = default;
                    // The letter's code serves as a glyph number here. Which glyphs these are
                    // doesn't matter, as long as they are different and large.
                    engine.UI.Glyphs.Find(text.Font!.Fonts[0], (ushort)letter, 400, ref place);
                }

                text.Text = string.Concat(Enumerable.Repeat("ab", 100));
                text.SceneObject.Add<Outline>().Distance = new Vector2(2);
                engine.Run(3);
                // Five times, for the outline on the object: two pages of outlines, then two of letters.
                Assert.Equal(runs, text.Mesh.Runs.Count);
                picture = display.Capture();
            });
            return picture;
        }
    }

    private static Label Add(Engine engine, string text, float size, out Canvas canvas) => Add<Label>(engine, text, size, out canvas);

    /// <summary>
    /// Makes a text that fills its own canvas but for an offset of 7.3 and 2.1 at the lower left,
    /// so that letters don't stand on whole pixels by chance. The canvas is handed out for tests
    /// that change its mode or scale.
    /// </summary>
    private static T Add<T>(Engine engine, string text, float size, out Canvas canvas) where T : TextGraphic, new()
    {
        canvas = engine.Scenes.Create("canvas", rectangle: true).Add<Canvas>();
        SceneObject element = engine.Scenes.Create("text", rectangle: true);
        // The anchors set below are shares of the parent's area, so the canvas has to be the
        // parent.
        element.Transform.SetParent(canvas.Transform);
        var rect = (RectTransform)element.Transform;
        (rect.AnchorMin, rect.AnchorMax, rect.OffsetMin, rect.OffsetMax) = (Vector2.Zero, Vector2.One, new Vector2(7.3f, 2.1f), Vector2.Zero);
        var label = element.Add<T>();
        Font font = Font.Load(Path.Combine(AppContext.BaseDirectory, "content/fonts/NotoSans/NotoSans-Regular.ttf"));
        (label.Font, label.Text, label.FontSize, label.Colour) = (new FontFamily { Fonts = [font] }, text, size, Colour.White);
        return label;
    }
}
