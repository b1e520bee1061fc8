/*
 * Writes small content files into a folder and loads them through the engine's assets, to check
 * how pictures, sprites, atlases, shaders and materials refer to each other by key. Keys are paths
 * without ending, and one picture serves as texture, sprite and part of an atlas. The second test
 * breaks a picture and a shader and looks for their names in the errors.
 */
using System;
using System.IO;
using System.Linq;
using System.Numerics;
using Stage.Drawing;
using Xunit;

namespace Stage.Tests;

public class DrawingFileTests : ContentTest
{
    [Fact]
    public void Pictures_sprites_atlases_and_materials_come_from_files()
    {
        Directory.CreateDirectory(Path.Combine(Folder, "content/icons"));
        // As cameras write the ending.
        new Picture(8, 4).SavePng(Path.Combine(Folder, "content/icons/all.PNG"));
        Write("stripes.texture", """{ "picture": "icons/all", "wrap": "Repeat" }""");
        // The rect is in pixels: 4 of 8 across gives a UV that starts at 0.5 and is 0.5 wide.
        Write("heart.json", """{ "data": "Sprite", "fields": { "texture": "icons/all", "rect": [4, 0, 4, 4], "border": [1, 0, 1, 0] } }""");
        Write("atlas.json", """
            { "data": "SpriteAtlas", "fields": { "texture": "icons/all", "parts": { "left": { "rect": [0, 0, 4, 4], "pivot": [0, 0] } } } }
            """);
        Write("shaders/Corvane/Glow.glsl", "#property float _Power 2\n#queue 3100\n");
        Write("glow.json", """
            { "data": "Material", "fields": {
                "shader": "Corvane/Glow", "keywords": ["SOFT"], "numbers": { "_Power": 3 }, "colours": { "_Color": "#ff0000" },
                "textures": { "_MainTex": "stripes" }, "places": { "_MainTex": [2, 1, 0.5, 0] } } }
            """);

        Texture all = Load<Texture>("icons/all");
        Assert.Equal(("all", 8, 4), (all.Name, all.Width, all.Height));
        // A picture without a description of its own loads as a sprite that covers it whole and
        // shares the loaded texture.
        Assert.Equal(("all", new Rect(0, 0, 8, 4), all), Load<Sprite>("icons/all") is var whole ? (whole.Name, whole.Rect, whole.Texture) : default);
        Assert.Equal(("heart", new Rect(0.5f, 0, 0.5f, 1)), Load<Sprite>("heart") is var heart ? (heart.Name, heart.UV) : default);
        Sprite left = Load<SpriteAtlas>("atlas").Find("left")!;
        Assert.Equal((all, Vector2.Zero), (left.Texture, left.Pivot));
        Assert.Null(Load<SpriteAtlas>("atlas").Find("right"));

        var glow = Load<Material>("glow");
        Assert.Same(Shader.Find("Corvane/Glow"), glow.Shader);
        // The queue comes from the shader, the 3 from the material in place of the shader's 2, and
        // the wrap from the texture's description.
        Assert.Equal((3100, 3, TextureWrap.Repeat), (glow.Queue, glow.GetFloat("_Power"), glow.MainTexture!.Wrap));
        // The first two numbers of a place are the scale, the last two the offset.
        Assert.Equal((new Vector2(2, 1), new Vector2(0.5f, 0)), (glow.MainTextureScale, glow.MainTextureOffset));
        // Has goes by what the shader declares: _Color is set in the material's file but isn't a
        // property of the shader.
        Assert.True(glow.HasKeyword("SOFT") && glow.Has("_Power") && !glow.Has("_Color"));
    }

    [Fact]
    public void A_broken_picture_or_shader_fails_by_its_name()
    {
        new Picture(64, 64).SavePng(Path.Combine(Directory.CreateDirectory(Path.Combine(Folder, "content")).FullName, "half.png"));
        string half = Path.Combine(Folder, "content/half.png");
        // The first 33 bytes of a PNG are its mark and header, so 60 bytes still tell the size but
        // break off in what follows.
        File.WriteAllBytes(half, [.. File.ReadAllBytes(half).Take(60)]);
        // The empty first line puts the bad one second, which shows that the message counts lines
        // from 1.
        Write("shaders/Bad.glsl", "\n#property colour _Tint 1 1 1 1\n");

        // Wait gives null for a failed load. Had it succeeded, the empty text would fail the
        // check.
        Assert.Contains("half.png", Engine.Assets.Load<Texture>("half") is var load && load.Wait() is null ? load.Error!.Message : "", StringComparison.Ordinal);
        Assert.Null(Shader.Find("Bad"));
        Assert.Contains("The shader Bad can't be read: line 2", Assert.Single(TakeLog()), StringComparison.Ordinal);
        Assert.Null(Shader.Find("Nowhere"));
    }

    private T Load<T>(string key) where T : class
    {
        var load = Engine.Assets.Load<T>(key);
        return load.Wait() ?? throw load.Error!;
    }
}
