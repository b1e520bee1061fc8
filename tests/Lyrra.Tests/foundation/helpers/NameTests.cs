using System;
using System.Globalization;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class NameTests
{
    [Theory]
    [InlineData(null, 0)]
    [InlineData("", 0)]
    [InlineData("a", 97)]
    [InlineData("ab", 3105)]
    [InlineData("abc", 96354)]
    [InlineData("start_time", -1573145462)]
    [InlineData("CV.Core.LocalizedString", 944868792)]
    [InlineData("\uffff\uffff\uffff", 65076255)]
    public void The_deterministic_hash_is_the_one_that_stored_data_were_written_with(string? text, int hash) =>
        Assert.Equal(hash, text.GetDeterministicHashCode());

    [Theory]
    [InlineData(null, null)]
    [InlineData("", "")]
    [InlineData("   ", "")]
    [InlineData("StartTime", "start_time")]
    [InlineData("XMLParser", "xmlparser")]
    [InlineData("readXMLValue", "read_xmlvalue")]
    [InlineData("aBcD", "a_bc_d")]
    [InlineData(" Max Count ", "max_count")]
    [InlineData("Max_Count", "max_count")]
    [InlineData("Level2Hero", "level2_hero")]
    [InlineData("éÉA", "éé_a")]
    public void Script_keys_are_snake_case(string? name, string? key) => Assert.Equal(key, name.Scriptify());

    [Fact]
    public void Script_keys_do_not_depend_on_the_language_of_the_device()
    {
        CultureInfo culture = CultureInfo.CurrentCulture;
        CultureInfo.CurrentCulture = new CultureInfo("tr-TR");
        try
        {
            Assert.Equal("id_list", "IdLIST".Scriptify());
            Assert.Equal("Id", "id".UnScriptify());
            Assert.Equal("Item", "item".UCFirst());
        }
        finally
        {
            CultureInfo.CurrentCulture = culture;
        }
    }

    [Theory]
    [InlineData("start_time", false, "StartTime")]
    [InlineData("start_time", true, "Start Time")]
    [InlineData("a__b", false, "A_B")]
    [InlineData("level_2", true, "Level_2")]
    public void Script_keys_have_a_display_form(string key, bool spaces, string name) => Assert.Equal(name, key.UnScriptify(spaces));

    [Theory]
    [InlineData("box", 2, "boxes")]
    [InlineData("church", 2, "churches")]
    [InlineData("city", 0, "cities")]
    [InlineData("day", 5, "days")]
    [InlineData("ty", 3, "tys")]
    [InlineData("cat", -1, "cat")]
    [InlineData("cat", -2, "cats")]
    public void Words_get_their_english_plural(string word, int count, string expected) => Assert.Equal(expected, word.Pluralize(count));

    [Fact]
    public void A_missing_word_has_neither_a_plural_nor_a_first_letter()
    {
        Assert.Equal("str_", Assert.Throws<ArgumentNullException>(() => "".Pluralize(2)).ParamName);
        Assert.Equal("str_", Assert.Throws<ArgumentNullException>(() => "".UCFirst()).ParamName);
    }
}
