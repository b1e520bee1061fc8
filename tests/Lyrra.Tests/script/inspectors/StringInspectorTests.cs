using CV.Core;
using Xunit;
using static Lyrra.Tests.Script.Members;

namespace Lyrra.Tests.Script;

public class StringInspectorTests
{
    [Fact]
    public void Characters_are_read_in_a_circle()
    {
        Rows.AreEqual(
            ("\"a\"", Read("abc", 0)), ("\"c\"", Read("abc", -1)), ("\"a\"", Read("abc", 3L)), ("\"b\"", Read("abc", -5)),
            ("\"cba\"", Read("abc", new ScriptMath.Range(2, 0))), ("3", Read("abc", "length")), ("[\"a\", \"b\"]", Read("ab", "chars")),
            (false, "".ScriptTryGet(0, out _)), (false, "abc".ScriptTryGet(null, out _)), (false, "abc".ScriptTryGet("size", out _)));
    }

    [Theory]
    [InlineData("hello", "to_upper", "\"HELLO\"")]
    [InlineData("HeLLo", "to_lower", "\"hello\"")]
    [InlineData("hello", "capitalize", "\"Hello\"")]
    [InlineData("", "capitalize", "Value cannot be null. (Parameter 'str_')")]
    [InlineData("StartTime", "scriptify", "\"start_time\"")]
    [InlineData("start_time", "un_scriptify", "\"StartTime\"")]
    [InlineData("start_time", "un_scriptify", "\"Start Time\"", true)]
    [InlineData("city", "pluralize", "\"cities\"")]
    [InlineData("cat", "pluralize", "\"cat\"", 1)]
    [InlineData("hello", "contains", "true", "ell")]
    [InlineData("hello", "replace", "\"heLLo\"", "l", "L")]
    [InlineData("hello", "replace", "Unexpected Argument to ScriptFuncton Replace", "l")]
    [InlineData("hello", "remove", "\"heo\"", "l")]
    [InlineData("a,,b", "split", "[\"a\", \"\", \"b\"]", ",")]
    [InlineData("a, b", "split", "<null>", ", ")]
    [InlineData("hello", "slice", "\"llo\"", -3)]
    [InlineData("hello", "slice", "\"lle\"", 3, 1)]
    [InlineData("hello", "slice", "\"\"", 7, 9)]
    [InlineData(" x ", "trim", "\"x\"")]
    [InlineData("-x+", "trim", "\"x\"", "-", "+")]
    [InlineData("xx-x", "trim_end", "\"xx-\"", "x")]
    [InlineData("-+x", "trim_start", "\"x\"", "+-")]
    [InlineData(" x", "trim_start", "\" x\"", "")]
    [InlineData("5x", "trim_start", "\"5x\"", 5)]
    [InlineData("hello", "regex_match", "true", "l+o$")]
    [InlineData("hello", "regex_match", "false", "^l")]
    public void Functions_give_texts_and_answers(string text, string name, string outcome, params object?[] args) =>
        Assert.Equal(outcome, Call(text, name, args));

    [Fact]
    public void A_pattern_that_takes_too_long_fails() =>
        Assert.StartsWith("The Regex engine has timed out", Call(new string('a', 40) + "!", "regex_match", "^(a+)+$"));
}
