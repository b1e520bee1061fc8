using System.Collections.Generic;
using System.IO;
using System.Numerics;
using CV.Core;
using Stage;
using Stage.Drawing;
using Stage.Tests;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Script;

public class ImageInspectorTests : ContentTest
{
    public ImageInspectorTests()
    {
        new Picture(2, 2).SavePng(Path.Combine(Directory.CreateDirectory(Path.Combine(Folder, "content")).FullName, "sun.png"));
        Write("heart.json", """{ "data": "Sprite", "fields": { "texture": "sun" } }""");
    }

    [Fact]
    public void Images_and_scroll_views()
    {
        Image image = Create<Image>();
        EngineMember.Check(
            image,
            new("color", CVColor.red, () => image.Colour, new Colour(1, 0, 0), default(Colour)),
            new("fill_amount", 0.25, () => image.FillAmount, 0.25f, 0f),
            new("enabled", false, () => image.Enabled, false, false));

        RawImage raw = Create<RawImage>();
        EngineMember.Check(raw, new("color.a", 0.5, () => raw.Colour.A, 0.5f, 0f), new("texture", null, () => raw.Texture, null, null));

        ScrollView view = Create<ScrollView>();
        view.Content = Create<Image>().RectTransform;
        view.Content.SetParent(view.RectTransform, keepWorld: false);
        (view.RectTransform.SizeDelta, view.Content.SizeDelta) = (new Vector2(100, 100), new Vector2(300, 200));
        EngineMember.Check(
            view,
            new("xscroll_position", 1L, () => view.NormalizedPosition.X, 1f, 0f),
            new("yscroll_position", 0.25, () => view.NormalizedPosition.Y, 0.25f, 0f));
    }

    [Fact]
    public void The_last_sprite_that_is_written_stays_whichever_loads_last()
    {
        Image image = Create<Image>();
        object sprite = image.ScriptGet("sprite")!;
        ((ISettable)sprite).Set("heart");
        ((ISettable)sprite).Set("sun");
        Assert.Null(sprite.UnwrapGettable());
        Engine.Run(3);
        Assert.Equal("sun", sprite.UnwrapGettable());

        ((ISettable)sprite).Set("heart");
        ((ISettable)sprite).Set("sun");
        Engine.Run(3);
        Assert.Equal("sun", image.Sprite?.Name);
        (image.Enabled, image.Sprite) = (false, new Sprite { Name = "painted" });
        ((ISettable)sprite).Set("painted");
        Engine.Run(3);
        Assert.Equal("painted", image.Sprite?.Name);
        ((ISettable)sprite).Set("nowhere");
        Assert.Null(image.Sprite);
        Assert.EndsWith("There is no asset 'nowhere'.", TakeLog()[^1]);
    }

    [Fact]
    public void A_raw_image_is_switched_off_until_its_texture_is_there()
    {
        RawImage image = Create<RawImage>();
        ISettable texture = (ISettable)image.ScriptGet("texture")!;
        texture.Set("sun");
        Assert.False(image.Enabled);
        Engine.Run(3);
        Assert.Equal(("sun", true), (image.Texture?.Name, image.Enabled));
        texture.Set("heart");
        texture.Set("");
        Engine.Run(3);
        Assert.Equal(("sun", false), (image.Texture?.Name, image.Enabled));
        texture.Set("sun");
        Assert.True(image.Enabled);
        List<string> log = TakeLog();
        Assert.EndsWith("'heart' is a Sprite, not a Texture.", log[0]);
        Assert.Equal("Loading addressable heart failed.", log[1]);
    }

    private static T Create<T>() where T : Component => new SceneObject("image", rectangle: true).Add<T>();
}
