using System;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class StringViewTests
{
    [Fact]
    public void A_view_acts_like_the_text_it_shows()
    {
        StringView ell = new("hello", 1, 3), padded = "  a b ";
        char[] comma = [','];
        string Pieces(string text, StringSplitOptions options = StringSplitOptions.None) =>
            string.Join('|', new StringView($"<{text}>", 1, text.Length).Split(comma, 9, options));

        Rows.AreEqual(
            ("lo", new StringView("hello", 3, 10).ToString()),
            ("he", new StringView("hello", -2, 2).ToString()),
            (true, new StringView("hello", 2, -1) == StringView.Empty),
            (true, default(StringView) == StringView.Empty),
            ("e l l", ell),
            ("l", ell.Substring(1, 1).ToString()),
            ("ll", ell.RemovePrefix(1).ToString()),
            ("", ell.RemoveSuffix(3).ToString()),
            ("a b", padded.Trim().ToString()),
            ("e", ell.Trim(['l', 'h']).ToString()),
            ("ell", ell.Trim(null).ToString()),
            (1, ell.IndexOf('l')),
            (-1, ell.IndexOf('h')),
            (2, ell.LastIndexOf('l')),
            (1, ell.LastIndexOf('l', 1)),
            (-1, StringView.Empty.LastIndexOf('l')),
            (1, ell.IndexOf("LL", true)),
            (-1, ell.IndexOf("lo")),
            (0, ell.LastIndexOf("")),
            (true, ell.StartsWith("el")),
            (-1, new StringView("ab").CompareTo("abc")),
            (1, new StringView("abc").CompareTo("ab")),
            (true, ell == "ell" && ell.GetHashCode() == new StringView("ell").GetHashCode()),
            ("a||b", Pieces("a,,b")),
            ("a|b", Pieces("a,,b", StringSplitOptions.RemoveEmptyEntries)),
            ("a|", Pieces("a,")),
            (1, StringView.Empty.Split(comma).Length),
            (0, StringView.Empty.Split(comma, 1, StringSplitOptions.RemoveEmptyEntries).Length),
            ("a b", new StringView("a b").Split(null)[0].ToString()));
        Rows.Fail(
            ("ArgumentOutOfRangeException", () => _ = ell[3]),
            ("ArgumentOutOfRangeException", () => ell.Substring(2, 2)),
            ("ArgumentOutOfRangeException", () => ell.IndexOf('l', 2, 2)),
            ("ArgumentOutOfRangeException", () => ell.LastIndexOf('l', 3, 1)),
            ("NullReferenceException", () => ell.CompareTo((object?)null)),
            ("InvalidCastException", () => ell.CompareTo((object)"ell")));
    }
}
