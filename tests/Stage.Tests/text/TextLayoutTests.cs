/*
 * Checks the layout of texts without drawing them: order of scripts, line ends, pages, dots, line
 * heights, alignment, fitting sizes and fonts named in tags. Most tests go through Arrange, which
 * shapes a text with a shared family and lays it out in a box, and LinesOf, which turns the result
 * back into strings. TextBlock, which keeps a text between calls, is tested for changes made
 * during its own layout and on several threads. Heights count upwards from the top edge at 0, so
 * lines lie at negative places.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using Stage.Assets;
using Stage.Text;
using Xunit;

namespace Stage.Tests.Text;

public class TextLayoutTests : EngineTest
{
    /// <summary>
    /// Tests take the Arabic font as number 1 and the Thai one as number 2, so the order matters.
    /// The fonts are loaded once for the class, and the test with several threads reads them from
    /// all of them.
    /// </summary>
    private static readonly FontFamily _family = new() { Fonts = [Load("NotoSans"), Load("NotoSansArabic"), Load("NotoSansThai"), Load("NotoSansKR")] };

    private static Font Load(string name) => Font.Load(Path.Combine(AppContext.BaseDirectory, "content/fonts", name, $"{name}-Regular.ttf"));

    /// <summary>
    /// A width or height of 0 sets no limit on that side. The test of the dots relies on it: its
    /// text is cut by the width alone.
    /// </summary>
    private static TextLayout Arrange(string text, TextFormat format, float width = 0, float height = 0) =>
        new(new ShapedText(text, _family), format, new Vector2(width, height));

    /// <summary>The characters of each line, as they stand from left to right.</summary>
    private static string[] LinesOf(string text, TextLayout layout, bool byPosition = false) =>
    [
        .. layout.Lines.Where(line => line.IsShown).Select(line =>
        {
            IEnumerable<TextCharacter> characters = layout.Characters.Skip(line.First).Take(line.Count).Where(character => character.IsVisible);
            if (byPosition) characters = characters.OrderBy(character => character.Position.X);
            // A letter made of several glyphs has one index and is written once. Dots bear the
            // index of the character whose place they take, so a visible line break can only be
            // dots.
            return string.Concat(characters.Select(character => character.Index).Distinct().Select(index => text[index] == '\n' ? '…' : text[index]));
        }),
    ];

    [Fact]
    public void Words_that_run_to_the_left_stand_turned_round_among_the_others()
    {
        const string text = "abc مرحبا 123 def";
        TextLayout layout = Arrange(text, new TextFormat());
        // The number comes after the Arabic word in the text and so stands to its left, though its
        // own digits still run from left to right.
        Assert.Equal(["abc123ابحرمdef"], LinesOf(text, layout, byPosition: true));
        // Characters are kept in the order of the text, spaces included. Only their positions tell
        // how they stand on the line.
        Assert.Equal([.. Enumerable.Range(0, text.Length)], layout.Characters.Select(character => character.Index).Distinct());
    }

    /// <summary>
    /// The second string sets the width, the third gives the lines without their spaces. Thai has
    /// no spaces and still breaks between words, a word too long for a line breaks anywhere, and a
    /// &lt;nobr&gt; part moves down whole. An opening bracket may not end a line, nor may a closing
    /// one begin it.
    /// </summary>
    [Theory]
    [InlineData("one two three", "one two ", "onetwo|three")]
    [InlineData("ภาษาไทย", "ภาษาไท", "ภาษา|ไทย")]
    [InlineData("unbreakable", "unbrea", "unbrea|kable")]
    [InlineData("a\nb", "aaaaaa", "a|b")]
    [InlineData("one <nobr>two <b>or</b> three</nobr> four", "one two or thr", "one|twoorthree|four")]
    [InlineData("他说：「好。」", "他说：「好。", "他说：|「好。」")]
    public void Lines_end_between_words(string text, string widest, string lines)
    {
        var format = new TextFormat();
        // The spare unit keeps rounding from pushing the last letter of the measured text to the
        // next line.
        float width = TextLayout.Measure(new ShapedText(widest, _family), format).X + 1;
        Assert.Equal(lines.Split('|'), LinesOf(RichText.Read(text, hasTags: true).Plain, Arrange(text, format, width)));
    }

    [Fact]
    public void Ten_lines_in_a_box_for_four_have_three_pages()
    {
        const string ten = "0\n1\n2\n3\n4\n5\n6\n7\n8\n9";
        var paged = new TextFormat { Overflow = TextOverflow.Page, Page = 3 };
        float height = TextLayout.Measure(new ShapedText("0\n1\n2\n3", _family), paged).Y;
        TextLayout layout = Arrange(ten, paged, 200, height);
        // Four lines to a page make pages of 4, 4 and 2. Each line takes two characters, a digit
        // and its break, so the fifth, the first without room, begins at 8.
        Assert.Equal((3, 3, true, 8), (layout.PageCount, layout.Page, layout.IsTruncated, layout.FirstOverflowing));
        Assert.Equal(["8", "9"], LinesOf(ten, layout));
        // Nine characters are five lines, one more than a page holds. The seven used at the end of
        // the test are four lines and fit exactly.
        Assert.Equal(2, Arrange(ten[..9], paged, 200, height).PageCount);
        Assert.Equal(["0", "1", "2", "3…"], LinesOf(ten, Arrange(ten, new TextFormat { Overflow = TextOverflow.Ellipsis }, 200, height)));
        Assert.False(Arrange(ten[..7], paged, 200, height).IsOverflowing);
    }

    [Theory]
    [InlineData("<size=40>Large <size=10><b>and small.</b> Gone", "Large <size=10><b>and small", 10, true)]
    [InlineData("<size=10>small </size>large. gone", "<size=10>small </size>large", 40, false)]
    public void Dots_look_like_the_letter_before_them_and_take_the_place_of_a_full_stop(string text, string left, float size, bool isBold)
    {
        var format = new TextFormat { Size = 40, Overflow = TextOverflow.Ellipsis, Wraps = false };
        // The box is as wide as the text up to the "G" of "Gone", so the rest of that word doesn't
        // fit and the dots have to find room further back.
        string whole = text[..text.IndexOf("one", StringComparison.OrdinalIgnoreCase)];
        TextLayout layout = Arrange(text, format, TextLayout.Measure(new ShapedText(whole, _family), format).X);
        TextCharacter dots = layout.Characters.Last(character => character.IsVisible);
        // The plain length of what is left is the index of the full stop, 15 for "Large and
        // small", and there the dots stand. Size and boldness come from the letter before it.
        Assert.Equal((size, isBold, RichText.Read(left, hasTags: true).Plain.Length), (dots.Size, dots.Style.Bold, dots.Index));
        Assert.True(dots.Position.X + dots.Advance <= layout.Lines[0].Left + layout.Lines[0].Width + 0.01f);
    }

    [Fact]
    public void Lines_keep_a_height_of_their_own_with_letters_from_any_font()
    {
        // Whatever name a tag asks for, the Arabic font is given.
        FontFamily.Requested = _ => new FontFamily { Fonts = [_family.Fonts[1]] };
        TextLayout layout = Arrange("one\n<font=\"other\">مرحبا</font>\nthree", new TextFormat { Size = 24, LineHeight = 1.5f });
        FontFamily.Requested = null;
        // 24 × 1.5 is 36 for both steps, so the measures of the Arabic font in the middle line
        // have no say.
        Assert.Equal([36, 36], layout.Lines.Zip(layout.Lines.Skip(1), (above, line) => MathF.Round(above.Baseline - line.Baseline, 2)));
    }

    [Fact]
    public void Lines_of_different_sizes_touch_but_dont_overlap()
    {
        TextLayout layout = Arrange("large\n<size=10>small\n</size>large\nمرحبا", new TextFormat { Size = 40 });
        for (int i = 1; i < 4; i++)
        {
            (TextLine above, TextLine line) = (layout.Lines[i - 1], layout.Lines[i]);
            // Descent is negative, so this is the lower edge of one line against the upper edge of
            // the next.
            Assert.Equal(above.Baseline + above.Descent, line.Baseline + line.Ascent, 0.01f);
        }

        Assert.Equal(layout.Lines[1].Ascent * 4, layout.Lines[3].Ascent, 0.01f);
    }

    [Theory]
    [InlineData(TextAlignment.TopLeft, 0, 0)]
    [InlineData(TextAlignment.MiddleCenter, 0.5f, 0.5f)]
    [InlineData(TextAlignment.BottomRight, 1, 1)]
    public void A_text_lies_where_its_alignment_says(TextAlignment alignment, float fromLeft, float fromTop)
    {
        TextLayout layout = Arrange("word", new TextFormat { Alignment = alignment }, 300, 200);
        // What the text leaves free of the box. The alignment puts none, half or all of it to the
        // left and above.
        Vector2 room = new Vector2(300, 200) - layout.Bounds.Size;
        Assert.Equal(room.X * fromLeft, layout.Bounds.X, 0.01f);
        Assert.Equal(room.Y * fromTop, -layout.Bounds.Max.Y, 0.01f);
    }

    [Fact]
    public void A_text_finds_the_largest_size_that_fits()
    {
        var format = new TextFormat { LargestFit = 80, SmallestFit = 10, Alignment = TextAlignment.TopJustified };
        TextLayout layout = Arrange("several words in a box", format, 200, 100);
        Assert.InRange(layout.Size, 20, 60);
        Assert.True(layout.Bounds.Height <= 100.01f && !layout.IsOverflowing);
        // One unit more no longer fits, so the size found is the largest to within one.
        Assert.True(Arrange("several words in a box", new TextFormat { Size = layout.Size + 1 }, 200, 100).IsOverflowing);
        Assert.Equal(200, layout.Lines[0].Width, 0.1f);
    }

    [Fact]
    public void A_tag_gives_letters_another_font()
    {
        var thai = new FontFamily { Fonts = [_family.Fonts[2]] };
        FontFamily.Requested = path => path == "sign" ? thai : null;
        TextLayout layout = Arrange("""a<font="sign">ก<size=30>x</font>y<font="gone">z""", new TextFormat { Size = 20 });
        // </font> also ends the <size=30> opened inside it, so "y" is back at 20. A font that
        // isn't found leaves "z" in the one it had and costs a message.
        Assert.Equal(
            [("Noto Sans", 20), ("Noto Sans Thai", 20), ("Noto Sans Thai", 30), ("Noto Sans", 20), ("Noto Sans", 20)],
            layout.Characters.Select(character => (character.Font!.Name, (int)character.Size)));
        Assert.Equal(["There is no font 'gone'."], TakeLog());
    }

    [Fact]
    public void What_gives_a_font_may_change_the_text_that_asks_for_it()
    {
        var block = new TextBlock();
        var format = new TextFormat { Size = 20, Overflow = TextOverflow.Ellipsis };
        block.Set("before", _family, hasTags: true);
        block.Arrange(format, new Vector2(50, 20));
        // The handler runs while the block is still at work on the text set below, and sets and
        // arranges another text in the same block.
        FontFamily.Requested = _ =>
        {
            block.Set("changed", _family, hasTags: true);
            Assert.Equal(7, block.Arrange(new TextFormat(), default).Characters.Count);
            return _family;
        };
        block.Set("a <font=\"other\">text that is far too long</font>", _family, hasTags: true);
        TextLayout layout = block.Arrange(format, default);
        FontFamily.Requested = null;
        // The text set last wins: the outer call has to return the layout of "changed" and not go
        // on with letters that are gone.
        Assert.Equal("changed", block.Plain);
        Assert.Equal(["changed"], LinesOf(block.Plain, layout));
    }

    [Fact]
    public void Texts_that_change_on_several_threads_keep_their_own_letters()
    {
        string[] texts = ["one two three", new string('x', 300), "abc مرحبا 123 def", string.Concat(Enumerable.Repeat("many words ", 400))];
        var format = new TextFormat { Size = 20 };
        // Laid out one after another beforehand, as the measure for what the threads get.
        TextCharacter[][] expected = [.. texts.Select(text => Arrange(text, format, 200).Characters.ToArray())];
        System.Threading.Tasks.Parallel.For(0, 4, thread =>
        {
            using var block = new TextBlock();
            // Each block goes through all four texts ten times from a different start, so short
            // and very long texts follow each other in it while other blocks work on other ones.
            for (int i = thread; i < thread + 40; i++)
            {
                block.Set(texts[i % 4], _family, hasTags: true);
                Assert.Equal(expected[i % 4].Select(Seen), block.Arrange(format, new Vector2(200, 0)).Characters.Select(Seen));
            }
        });

        static (int, ushort, Vector2, Font?) Seen(TextCharacter character) => (character.Index, character.Glyph, character.Position, character.Font);
    }

    [Fact]
    public void Hostile_texts_are_laid_out_all_the_same()
    {
        // The lone half of a surrogate pair counts as one character, which makes three with "a"
        // and "b". None of the hundred thousand tags may count or overflow the stack.
        string sizes = string.Concat(Enumerable.Repeat("<size=9999>", 100_000)) + "a\ud800b";
        TextLayout layout = Arrange(sizes, new TextFormat(), 100, 100);
        Assert.Equal(TextFormat.LargestSize, layout.Characters[0].Size);
        Assert.Equal(3, layout.Characters.Count);
        // An empty text still has one page, but no characters.
        Assert.Equal((1, 0), (Arrange("", new TextFormat(), 100, 100).PageCount, Arrange("", new TextFormat()).Characters.Count));
        Assert.DoesNotContain(new TextLayout(new ShapedText("no fonts", null), new TextFormat(), default).Characters, character => character.IsVisible);
    }

    [Fact]
    public void Families_and_their_fonts_are_assets()
    {
        AssetHandle<FontFamily> load = Engine.Assets.Load<FontFamily>("fonts/default");
        // A failed load gives null, and throwing its error then shows the cause in the test's
        // result.
        FontFamily family = load.Wait() ?? throw load.Error!;
        Assert.Equal(["Noto Sans Thai", "Noto Sans", "Noto Sans KR"], "ไa한".Select(unit => family.Find(unit, bold: false, out _)!.Name));
        Assert.Equal((true, false), (IsStroked('ไ'), IsStroked('a')));

        bool IsStroked(char unit) => family.Find(unit, bold: true, out bool isDrawnBold) is not null && isDrawnBold;
    }
}
