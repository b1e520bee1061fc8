/*
 * Checks how a text without a font of its own falls back on the family "fonts/default", once where
 * that family is missing and once where some of its font files are damaged. Both tests end on the
 * log, so the number of messages counts as much as the layout does.
 */
using System;
using System.IO;
using Stage.Text;
using Xunit;

namespace Stage.Tests.Text;

public class DefaultFontTests : ContentTest
{
    [Fact]
    public void A_missing_one_is_looked_for_once()
    {
        MeshText text = Engine.Scenes.Create("text", rectangle: true).Add<MeshTextUI>();
        foreach (string words in (string[])["one", "two"])
        {
            // The second text needs the default font again. Had the search been repeated, the log
            // below would hold the message twice.
            text.Text = words;
            Assert.Equal(3, text.Info.Characters.Count);
        }

        Assert.Equal(["There is no font 'fonts/default'."], TakeLog());
    }

    [Fact]
    public void Damaged_fonts_are_named_once_and_left_out()
    {
        byte[] font = File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "content/fonts/NotoSans/NotoSans-Regular.ttf"));
        // "empty" stands in both lists, yet two messages are expected in the end: one for "cut"
        // and one for "empty".
        Write("fonts/default.json", """{ "data": "FontFamily", "fields": { "fonts": ["cut", "empty", "whole"], "boldFonts": ["empty"] } }""");
        File.WriteAllBytes(Path.Combine(Folder, "content/cut.ttf"), font[..(font.Length / 4)]);
        File.WriteAllBytes(Path.Combine(Folder, "content/empty.ttf"), []);
        File.WriteAllBytes(Path.Combine(Folder, "content/whole.ttf"), font);
        MeshText text = Engine.Scenes.Create("text", rectangle: true).Add<MeshTextUI>();
        text.Text = "<b>o</b>ne";
        Assert.All(text.Info.Characters, static letter => Assert.True(letter.IsVisible));
        FontFamily family = Engine.Assets.LoadBuiltIn<FontFamily>("fonts/default")!;
        // Of three fonts "whole" alone remains, and the list of bold ones, which named nothing but
        // "empty", has none left.
        Assert.Equal((false, 1, 0), (family.HasFirst, family.Fonts.Count, family.BoldFonts.Count));
        Assert.Equal(2, TakeLog().Count);
    }
}
