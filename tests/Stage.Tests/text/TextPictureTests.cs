/*
 * Checks one picture among the letters of a text, from the atlas on disk to the corners in
 * text.Info. The test writes a picture and an atlas, sets a text with one known and one unknown
 * sprite, and runs a frame before it reads the mesh.
 */
using System;
using System.IO;
using System.Linq;
using System.Numerics;
using Stage.Drawing;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Stage.Tests.Text;

public class TextPictureTests : ContentTest
{
    [Fact]
    public void Pictures_stand_among_the_letters_and_follow_them_in_the_mesh()
    {
        Directory.CreateDirectory(Path.Combine(Folder, "content"));
        new Picture(30, 10).SavePng(Path.Combine(Folder, "content/all.png"));
        // The part begins at 10 of 30 pixels, which gives the UV of 1/3 below. It is twice as wide
        // as high, so at size 20 it measures 40 by 20.
        Write("icons.json", """{ "data": "SpriteAtlas", "fields": { "texture": "all", "parts": { "wide": { "rect": [10, 0, 20, 10] } } } }""");
        using Font font = Font.Load(Path.Combine(AppContext.BaseDirectory, "content/fonts/NotoSans/NotoSans-Regular.ttf"));
        SceneObject canvas = Engine.Scenes.Create("canvas", rectangle: true), element = Engine.Scenes.Create("text", rectangle: true);
        canvas.Add<Canvas>();
        element.Transform.SetParent(canvas.Transform);
        var text = element.Add<MeshTextUI>();
        (text.Font, text.FontSize, text.Colour) = (new FontFamily { Fonts = [font] }, 20, new Colour(1, 0, 0, 0.5f));
        text.Text = """a<sprite="icons" name="wide">b<sprite="icons" name="gone">c""";
        Engine.Run(frames: 1);

        TextInfo info = text.Info;
        // The letters take vertices 0, 4 and 8, and the picture follows at 12 although it stands
        // second in the text.
        Assert.Equal([(true, 0), (true, 12), (true, 4), (false, 0), (true, 8)], info.Characters.Select(letter => (letter.IsVisible, letter.FirstVertex)));
        Vector3[] corners = info.Letters.Positions[12..];
        Assert.Equal((40, 20), (MathF.Round(corners[2].X - corners[0].X, 3), MathF.Round(corners[2].Y - corners[0].Y, 3)));
        // The picture takes the text's alpha, 0.5 or 128, but not its red.
        Assert.Equal((new Vector2(1 / 3f, 0), new Colour32(255, 255, 255, 128)), (info.Letters.UV[12], info.Letters.Colours[12]));
        Assert.Equal(text.Measure("abc").X + 40, text.PreferredWidth, 0.01f);
        // Positions 4 to 7 belong to "b", so 6 is its corner opposite the first.
        Assert.True(corners[0].X >= info.Letters.Positions[0].X && corners[2].X <= info.Letters.Positions[6].X, "it stands between the letters");
        Assert.Equal("There is no picture 'gone' in 'icons'.", TakeLog().Distinct().Single());
    }
}
