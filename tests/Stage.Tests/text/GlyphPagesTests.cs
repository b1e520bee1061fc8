/*
 * Checks that GlyphPages takes room back from glyphs of earlier frames, leaves those of the
 * current frame alone, and copes with glyphs too large for a page. Both tests ask through Find for
 * the same glyph of one font, so the size alone tells one request from the next.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Numerics;
using Stage.Drawing;
using Stage.Text;
using Xunit;

namespace Stage.Tests;

public class GlyphPagesTests : EngineTest
{
    private readonly Font _font = Font.Load(Path.Combine(AppContext.BaseDirectory, "content/fonts/NotoSans/NotoSans-Regular.ttf"));

    [Fact]
    public void Glyphs_of_earlier_frames_make_room_but_never_those_of_this_one()
    {
        using var pages = new GlyphPages(Engine);
        var textures = new HashSet<Texture>();
        for (int frame = 0; frame < 40; frame++)
        {
            Engine.Run(1);
            DrawnGlyph first = Find(pages, 300 + frame);
            for (int i = 0; i < 4; i++) textures.Add(Find(pages, 400 + frame * 4 + i).Page!);
            // Four larger glyphs were placed since the first request. An equal answer shows that
            // none of them took its place.
            Assert.Equal(first, Find(pages, 300 + frame));
        }

        // 160 large glyphs over 40 frames must share at most eight textures. At least two show
        // that more than one page was in use.
        Assert.InRange(textures.Count, 2, 8);
    }

    [Fact]
    public void A_glyph_larger_than_a_page_is_enlarged()
    {
        using var pages = new GlyphPages(Engine);
        // 6000 is 20 times 300, hence the factor below.
        DrawnGlyph large = Find(pages, 300), huge = Find(pages, 6000);
        Assert.Equal(large.Area.Height * 20, huge.Area.Height, tolerance: 60f);
    }

    public override void Dispose()
    {
        _font.Dispose();
        base.Dispose();
    }

    private DrawnGlyph Find(GlyphPages pages, float size)
    {
        Vector2 place = Vector2.Zero;
        return pages.Find(_font, 36, size, ref place);
    }
}
