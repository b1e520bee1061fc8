/*
 * Checks what RichText.Read makes of tags: the plain text that is left, and the pieces that carry
 * a style for the characters from their start onwards. The tests look up the style of a character
 * through StyleAt and then compare its boldness, size or tint.
 */
using System.Linq;
using Stage.Text;
using Xunit;

namespace Stage.Tests.Text;

public class RichTextTests
{
    /// <summary>
    /// A closing tag also ends those opened inside it: in the second case &lt;/i&gt; ends the
    /// &lt;b&gt;, so "c" isn't bold. Unknown tags stay in the text, a sprite leaves one character,
    /// and both \r\n and a lone \r become \n.
    /// </summary>
    [Theory]
    [InlineData("a<b>b</b>c", "abc", "b")]
    [InlineData("<i>a<b>b</i>c</b>", "abc", "b")]
    [InlineData("a<unknown>b</unknown>", "a<unknown>b</unknown>", "")]
    [InlineData("1 < 2<br>3 > 2", "1 < 2\n3 > 2", "")]
    [InlineData("<noparse><b>x</b></noparse><b>y", "<b>x</b>y", "y")]
    [InlineData("a<sprite=\"icons\" name=\"heart\"><b>b", "a\ufffcb", "b")]
    [InlineData("\r\n\rx", "\n\nx", "")]
    public void Tags_leave_the_text_and_style_their_pieces(string text, string plain, string bold)
    {
        RichText read = RichText.Read(text, hasTags: true);
        Assert.Equal(plain, read.Plain);
        Assert.Equal(bold, string.Concat(plain.Where((_, index) => StyleAt(read, index).Bold)));
    }

    /// <summary>
    /// All sizes are resolved against 20: 50% gives 10, and +4 goes on from the 30 before it.
    /// </summary>
    [Theory]
    [InlineData("<size=50%>x", 10)]
    [InlineData("<size=30><size=+4>x", 34)]
    [InlineData("<size=30>y</size>x", 20)]
    [InlineData("<size=99999>x", TextFormat.LargestSize)]
    public void Sizes_are_absolute_shares_or_steps(string text, float size)
    {
        RichText read = RichText.Read(text, hasTags: true);
        Assert.Equal(size, StyleAt(read, read.Plain.IndexOf('x')).SizeIn(20));
    }

    [Fact]
    public void Colours_and_alpha_go_with_the_text_s_own_alpha()
    {
        RichText read = RichText.Read("<color=#ff000080>a</color><#00ff00>b</color><alpha=#80>c<color=blue>d", hasTags: true);
        Colour32[] tints = [.. Enumerable.Range(0, 4).Select(index => StyleAt(read, index).Tint(new Colour32(255, 255, 255, 128)))];
        // Alphas multiply: 128 × 128 / 255 gives 64. The last letter has 128 again, because
        // <color=blue> replaces the <alpha=#80> before it.
        Assert.Equal([new(255, 0, 0, 64), new(0, 255, 0, 128), new(255, 255, 255, 64), new(0, 0, 255, 128)], tints);
    }

    /// <summary>
    /// The last piece that starts at or before the index holds it, which relies on pieces sorted by
    /// their start.
    /// </summary>
    private static TextStyle StyleAt(RichText text, int index) => text.Pieces.Last(piece => piece.Start <= index).Style;
}
