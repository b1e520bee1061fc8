/*
 * Checks the width, shape and tint of pictures between letters, read from the vertices of the
 * text's mesh. The test first measures "ab" alone, then adds two parts of an atlas and one that
 * doesn't exist, and runs the engine before it looks at the mesh.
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

public class TextSpriteTests : ContentTest
{
    [Fact]
    public void Pictures_stand_between_letters_and_keep_their_shape()
    {
        Directory.CreateDirectory(Path.Combine(Folder, "content/sprites"));
        new Picture(8, 4).SavePng(Path.Combine(Folder, "content/sprites/all.png"));
        // "half" is the right half of "wide", so the two differ in shape and in where their UV
        // begins.
        Write("sprites/icons.json", """
            { "data": "SpriteAtlas", "fields": { "texture": "sprites/all", "parts": { "wide": { "rect": [0, 0, 8, 4] }, "half": { "rect": [4, 0, 4, 4] } } } }
            """);
        Font font = Font.Load(Path.Combine(AppContext.BaseDirectory, "content/fonts/NotoSans/NotoSans-Regular.ttf"));
        var canvas = new SceneObject("Canvas").Add<Canvas>();
        var text = new SceneObject("Text", rectangle: true).Add<MeshTextUI>();
        text.Transform.Parent = canvas.Transform;
        (text.Font, text.FontSize, text.Wraps, text.Text) = (new FontFamily { Fonts = [font] }, 20, false, "ab");
        // Measured without pictures, so that the sum below shows what they add.
        float letters = text.PreferredWidth;

        text.Text = "a<sprite=\"icons\" name=\"wide\"><alpha=#80><sprite=\"icons\" name=\"half\"></alpha>b<sprite=\"icons\" name=\"none\">";
        // At size 20 the part of 8 by 4 is 40 wide and the one of 4 by 4 is 20. The missing one
        // adds nothing.
        Assert.Equal(letters + 40 + 20, text.PreferredWidth, 0.01f);
        Engine.Run(2);

        // All letters come first, for those who move them; then the pictures.
        Assert.Equal([true, false, false, true, false], text.Info.Characters.Select(character => character.IsVisible));
        Assert.Equal(8, text.Info.Letters.Positions.Length);
        GraphicVertex[] pictures = text.Mesh.Vertices[8..].ToArray();
        Assert.Equal(8, pictures.Length);
        Assert.All(pictures, corner => Assert.Equal("all", corner.Page!.Name));
        // Corners 0 and 2 lie opposite each other, so their difference is the size of the picture.
        Assert.Equal(new Vector3(40, 20, 0), pictures[2].Position - pictures[0].Position, (a, b) => Vector3.Distance(a, b) < 0.01f);
        // Vertex 4 is the first corner of "half", which begins at 4 of 8 pixels. The tag's alpha
        // #80 is 128.
        Assert.Equal((new Vector2(0.5f, 0), new Colour32(255, 255, 255, 128)), (pictures[4].UV, pictures[4].Colour));
        Assert.Contains("'none'", Assert.Single(TakeLog()), StringComparison.Ordinal);
    }
}
