/*
 * Checks single letters from shaping to the screen: where TextShaper puts them, how GlyphRun sets
 * them on the baseline, and whether a reused glyph page is clean. The drawing tests add a step to
 * the engine's Draw slot, run one frame and read the pixels of the captured picture. The shaping
 * test needs no window and compares the glyphs' indices and ids.
 */
using System;
using System.IO;
using System.Linq;
using System.Numerics;
using Stage.Drawing;
using Stage.Text;
using Xunit;

namespace Stage.Tests;

/// <summary>
/// xUnit doesn't run the classes of one collection side by side, so this class and
/// TextDrawingTests, which bears the same name, take turns.
/// </summary>
[Collection("Engine")]
public class GlyphRunTests
{
    private static string FontPath(string name) => Path.Combine(AppContext.BaseDirectory, "content/fonts", name);

    [Fact]
    public void Letters_stand_upright_on_the_baseline() => WindowHost.Draw(60, 60, (engine, display) =>
    {
        using Font font = Font.Load(FontPath("NotoSans/NotoSans-Regular.ttf"));
        using var pages = new GlyphPages(engine);
        using var batch = new QuadBatch(display.Device);
        var line = new GlyphRun("L", font, 60);
        // The step runs within engine.Run, so the batch is filled and flushed during a frame and
        // not here.
        engine.Steps.Add(FrameSlot.Draw, 0, () =>
        {
            batch.ViewProjection = Projection.Pixels(60, 60);
            line.Draw(batch, pages, new Vector2(10, 10), Colour.White);
            batch.Flush();
        });
        engine.Run(1);

        // The stem, the foot, and the empty corner between them.
        Picture seen = display.Capture();
        // Rows count from the bottom: the foot is found at row 12, just above the baseline at 10,
        // and row 8 below it is empty. A letter drawn upside down would fail here.
        seen.AssertPixel(18, 45, new Colour32(255, 255, 255));
        seen.AssertPixel(33, 12, new Colour32(255, 255, 255));
        seen.AssertPixel(33, 45, new Colour32(0, 0, 0));
        seen.AssertPixel(18, 8, new Colour32(0, 0, 0));
    });

    [Fact]
    public void Nothing_is_left_beside_the_letters_of_a_page_that_is_used_again() => WindowHost.Draw(64, 64, (engine, display) =>
    {
        using Font font = Font.Load(FontPath("NotoSans/NotoSans-Regular.ttf"));
        using var pages = new GlyphPages(engine);
        using var batch = new QuadBatch(display.Device);
        // Each of them takes a page.
        Texture first = Find("W", 1000);
        // Together with the first W these seven sizes fill eight pages. The H is then expected on
        // the page that has waited longest, the first one.
        for (int size = 1001; size < 1008; size++) Find("W", size);
        Assert.Same(first, Find("H", 700));
        engine.Steps.Add(FrameSlot.Draw, 0, () =>
        {
            batch.ViewProjection = Projection.Pixels(64, 64);
            batch.Draw(first, new Vector2(32), new Vector2(64), Colour.White);
            batch.Flush();
        });
        engine.Run(1);

        Picture seen = display.Capture();
        // The middle column runs beside the smaller H, in a place the W had covered, so anything
        // left of the W would show here.
        Assert.All(Enumerable.Range(0, 64), y => seen.AssertPixel(32, y, Colour.Black));

        Texture Find(string letter, float size)
        {
            // A new frame for each request lets the pages of earlier requests be used again, since
            // glyphs of the current frame keep theirs.
            engine.Run(1);
            Vector2 place = default;
            return pages.Find(font, TextShaper.Shape(letter, font)[0].Id, size, ref place).Page!;
        }
    });

    [Fact]
    public void Letters_of_one_word_keep_a_glyph_each_except_where_the_script_joins_them()
    {
        // "office" holds "ffi", which fonts often join into one glyph. Six separate indices show
        // that it stays apart here.
        Assert.Equal([0, 1, 2, 3, 4, 5], Shape("NotoSans/NotoSans-Regular.ttf", "office").Select(glyph => glyph.Index));

        // From left to right the last letter comes first, and a letter between two others isn't the one that stands alone.
        ShapedGlyph[] joined = Shape("NotoSansArabic/NotoSansArabic-Regular.ttf", "ععع");
        // Distinct allows a letter to consist of several glyphs and keeps the order in which the
        // indices first appear.
        Assert.Equal([2, 1, 0], joined.Select(glyph => glyph.Index).Distinct());
        Assert.NotEqual(Shape("NotoSansArabic/NotoSansArabic-Regular.ttf", "ع")[0].Id, joined.First(glyph => glyph.Index == 1).Id);
    }

    private static ShapedGlyph[] Shape(string font, string text)
    {
        using Font loaded = Font.Load(FontPath(font));
        return TextShaper.Shape(text, loaded);
    }
}
