using System.Collections.Generic;
using System.Linq;
using Lyrra.Content.Dialogue;
using Lyrra.Content.Stories;
using Xunit;

namespace Lyrra.Tests.Stories;

public class DialogueTests
{
    [Theory]
    [InlineData("""{ "a": ["One", "Eins"], "b": ["{n, plural, one {# jar} other {# jars}}", "{n, plural, one {# Glas} other {# Gläser}}"] }""", "")]
    [InlineData("""{ "a": ["One", "Eins"], "c": ["Three", "Drei"] }""", "de-DE: b is missing|de-DE: c is left over")]
    [InlineData("""{ "a": ["Won", "Eins"], "b": ["{n, plural, one {# jar} other {# jars}}", "{m} Gläser"] }""",
        "de-DE: a was made from other English words: Won|de-DE: b has other arguments than the English text")]
    [InlineData("""{ "a": ["One", "Eins {"], "b": ["{n, plural, one {# jar} other {# jars}}", "{n, plural, other {# Gläser}}"] }""",
        "de-DE: a can't be read: U_UNMATCHED_BRACES|de-DE: b lacks the plural's form one")]
    public void A_translation_that_does_not_fit_the_script_stops_the_build(string german, string mistakes)
    {
        var texts = new Dictionary<string, string> { ["a"] = "One", ["b"] = "{n, plural, one {# jar} other {# jars}}" };
        var files = new Dictionary<string, string> { ["de-DE"] = german };
        if (mistakes.Length == 0) Assert.Equal("Eins", Content.Dialogue.TextTables.Translate("s", texts, files)["de-DE"]["a"]);
        else Assert.Equal(mistakes.Split('|').Select(static mistake => $"s: error: {mistake}"), Assert.Throws<StoryException>(() => Content.Dialogue.TextTables.Translate("s", texts, files)).Message.Split('\n'));
    }
}
