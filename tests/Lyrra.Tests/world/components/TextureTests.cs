using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Engine;
using CV.Praxel;
using Lyrra.Tests.Presentation.Actors;
using Stage;
using Stage.Drawing;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class TextureTests : DollTest
{
    [Fact]
    public void The_texture_that_was_set_last_stays()
    {
        SpriteRenderer shown = Make<SpriteRenderer>();
        var replacing = shown.SceneObject.Add<ReplaceTexture>();
        int held = AddressablesManager.HeldCount;
        replacing.SetTexture("cloth/body");
        RunUntil(() => Texture() == "body");
        Hold("hat");
        replacing.SetTexture("cloth/hat");
        replacing.SetTexture("cloth/coat");
        Assert.Equal("body", Texture());
        RunUntil(() => Texture() == "coat");
        LetGo("hat");
        Engine.Run(frames: 3);
        Assert.Equal(("coat", held + 1), (Texture(), AddressablesManager.HeldCount));
        replacing.SetTexture("cloth/torn");
        RunUntil(() => Texture() is null);
        shown.SceneObject.DestroyNow();
        Assert.Equal(held, AddressablesManager.HeldCount);

        string? Texture() => shown.Material!.MainTexture?.Name.Split('.')[0];
    }

    [Fact]
    public void A_texture_that_moves_by_jerks_goes_on_when_it_is_shown_again()
    {
        SpriteRenderer shown = Make<SpriteRenderer>();
        var scrolling = shown.SceneObject.Add<IntermittentUVScroll>();
        var seen = new HashSet<Vector2>();
        Assert.True(Moves() > 5);
        shown.SceneObject.SetActive(false);
        // The last jerk goes to its end.
        Engine.Run(frames: 15);
        Assert.Equal(1, Moves());
        shown.SceneObject.SetActive(true);
        Assert.True(Moves() > 5);

        int Moves()
        {
            seen.Clear();
            for (int i = 0; i < 180; i++)
            {
                Engine.Run(frames: 1);
                seen.Add(scrolling.mat!.MainTextureOffset);
            }

            // A jerk cut short by hiding isn't wrapped before the next one begins.
            Assert.All(seen, offset => Assert.True(offset.X == 0 && offset.Y is >= 0 and < 3));
            return seen.Count;
        }
    }

    [Fact]
    public void A_jerk_moves_evenly()
    {
        var scrolling = Make<SpriteRenderer>().SceneObject.Add<IntermittentUVScroll>();
        (scrolling.waitTimeMin, scrolling.waitTimeMax, scrolling.scrollTimeMin, scrolling.scrollTimeMax) = (0, 0, 1, 1);
        float[] offsets = [.. new[] { 10, 20, 20 }.Select(frames =>
        {
            Engine.Run(frames);
            return scrolling.mat!.MainTextureOffset.Y;
        })];
        Assert.NotEqual(offsets[0], offsets[1]);
        Assert.Equal(offsets[1] - offsets[0], offsets[2] - offsets[1], 0.001f);
    }

    [Fact]
    public void Renderers_and_images_show_what_their_components_say()
    {
        SpriteRenderer shown = Make<SpriteRenderer>();
        shown.SharedMaterials = [new Material(Shader.Find("Sprite")), new Material(Shader.Find("Sprite"))];
        var queue = shown.SceneObject.Add<OverrideRenderQueue>();
        (queue.RenderQueue, queue.Offset) = (OverrideRenderQueue.RenderQueueOverride.Geometry, 10);
        var sheet = shown.SceneObject.Add<SpriteSheetSprite>();
        sheet.Atlas = new SpriteAtlas([new Sprite { Name = "sun" }, new Sprite { Name = "moon" }]);
        var name = (ISettable)sheet.ScriptGet("sprite_name")!;
        Assert.Same(name, sheet.ScriptGet("sprite_name"));
        name.Set("moon");
        Assert.Equal("moon", shown.Sprite?.Name);
        name.Set("mars");
        Assert.Null(shown.Sprite);
        Assert.True(sheet.ScriptTryGet("enabled", out _));

        var image = Make<RawImage>();
        image.SceneObject.Add<CVRawImageScroller>().uvAnimationRate = new Vector2(1, -2);
        Engine.Run(frames: 31);
        Assert.Equal([2010, 2010], shown.Materials.Select(material => material!.Queue));
        Assert.Equal(0.5f, image.UVRect.X, 0.02f);
        Assert.Equal(-1, image.UVRect.Y, 0.04f);
        Assert.Equal(Vector2.One, image.UVRect.Size);
    }

    private T Make<T>() where T : Component, new() => Engine.Scenes.Create("it", rectangle: true).Add<T>();
}
