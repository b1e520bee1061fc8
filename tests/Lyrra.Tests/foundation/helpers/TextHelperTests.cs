using System;
using System.Collections.Generic;
using System.Text;
using System.Text.RegularExpressions;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class TextHelperTests
{
    [Fact]
    public void Escapes_can_be_undone()
    {
        Assert.Equal(@"it\'s &quot;{x}&quot;", "it's \"{x}\"".EscapeString());
        Assert.Equal("it's \"{x}\"", "it's \"{x}\"".EscapeString().UnEscapeString());
        Assert.Equal(@"\{x\}", "{x}".EscapeBracesToSlashes());
        Assert.Equal("&lbrace;x&rbrace;", @"\{x\}".ConvertEscapedBracesToAmps());
        Assert.Equal("{x}", "&lbrace;x&rbrace;".ConvertEscapedBracesToSlashes().UnescapeSlashedBraces());
        Assert.Equal("• a", "&#x2022; a".ReplaceUnicodeBulletString());
        Assert.Null(((string?)null).EscapeString());
    }

    [Theory]
    [InlineData("abcdef", "abcxyz", 0, 10, 3)]
    [InlineData("abcdef", "abcdef", 2, 4, 2)]
    [InlineData("abc", "abc", 3, 9, 0)]
    [InlineData("abc", null, 0, 9, 0)]
    public void The_overlap_ends_at_an_index(string text, string? other, int start, int end, int length) =>
        Assert.Equal(length, text.Overlap(other, start, end));

    [Fact]
    public void Wildcards_match_whole_texts()
    {
        Assert.Equal(@"^a.*b.\.txt$", "a*b?.txt".WildToRegex());
        Assert.Matches(new Regex("a*b?.txt".WildToRegex()), "a--bc.txt");
        Assert.DoesNotMatch(new Regex("a*b?.txt".WildToRegex()), "a--bcxtxt");
    }

    [Fact]
    public void Messages_of_nested_errors_stand_on_lines_of_their_own()
    {
        Assert.Equal("outer\ninner\n", new InvalidOperationException("outer", new InvalidOperationException("inner")).GetMessages());
        Assert.Equal("", ((Exception?)null).GetMessages());
        Assert.Equal("outer", "outer\ninner\n".FirstLine());
        Assert.Equal("outer", "outer".FirstLine());
    }

    [Fact]
    public void Texts_are_joined_repeated_and_tested()
    {
        Assert.Equal("a,,b", new[] { "a", null, "b" }.Join(","));
        Assert.Throws<ArgumentNullException>(() => ((IEnumerable<string>)null!).Join(","));
        Assert.Equal("--", '-'.Repeat(2) + '-'.Repeat(-3));
        Assert.Equal("abab", new StringBuilder().Append("ab", 2).Append("ab", -1).ToString());
        Assert.Equal("ab\r", " a\tb\r\n".RemoveWhiteSpace());
        Assert.True("start".StartsWithAny("x", "st") && "start".EndsWithAny("x", "rt") && "start".ContainsAny("x", "ar"));
        Assert.False("start".StartsWithAny("x", "t") || "start".EndsWithAny("x", "r") || "start".ContainsAny("x", "AR"));

        List<string> messages = [];
        messages.AddFormat("{0}-{1}", 1.5, "a");
        messages.AddFormat("{0}", "");
        Assert.Equal(["1.5-a"], messages);
    }
}
