using System.Collections.Generic;
using System.Numerics;
using CV.Praxel;
using Stage;
using Stage.Animation;
using Stage.Tests;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class EngineHelperTests : EngineTest
{
    [Fact]
    public void A_clip_is_shown_at_a_time_and_played_to_its_end()
    {
        var door = new SceneObject("door");
        ClipPlayer player = door.Add<ClipPlayer>();
        var clip = new AnimationClip { Name = "open", WrapMode = WrapMode.Once };
        clip.Add("localPosition.x", new Curve([new(0, 0), new(1, 10)]));
        player.Add(clip);
        ColorUtils.SampleAtTime(player, "open", 0.5f);
        ColorUtils.SampleAtTime(player, "close", 0.9f);
        Assert.Equal((5, false, 0), (door.Transform.LocalPosition.X, player["open"]!.Enabled, player["open"]!.Time));

        var calls = new List<string>();
        PipNotificationWidget owner = new SceneObject("owner").Add<PipNotificationWidget>(), other = new SceneObject("other").Add<PipNotificationWidget>();
        ColorUtils.PlayAnimationThen(owner, player, "close", () => calls.Add("missing"));
        ColorUtils.PlayAnimationThen(owner, player, "open", () => calls.Add("open"), timeOffset: -0.5f);
        ColorUtils.PlayAnimationThen(other, player, "open", () => calls.Add("gone"));
        other.SceneObject.DestroyNow();
        Engine.Run(frames: 28);
        Assert.Equal(["missing"], calls);
        Engine.Run(frames: 40);
        Assert.Equal(["missing", "open"], calls);
    }

    [Fact]
    public void A_click_goes_on_to_what_lies_behind()
    {
        new SceneObject("events").Add<EventSystem>();
        Transform canvas = new SceneObject("canvas", rectangle: true).Add<Canvas>().Transform;
        var clicked = new List<string>();
        SceneObject[] sheets = new SceneObject[3];
        for (int i = 0; i < sheets.Length; i++)
        {
            SceneObject sheet = sheets[i] = new SceneObject($"{i}", rectangle: true);
            sheet.Transform.SetParent(canvas, keepWorld: false);
            sheet.Add<Image>();
            sheet.Add<Button>().OnClick.Add(() => clicked.Add(sheet.Name));
        }

        Engine.Run(frames: 1);
        var data = new PointerData { Position = new Vector2(640, 360) };
        foreach (SceneObject? from in new[] { sheets[2], sheets[1], sheets[0], canvas.SceneObject, null })
            GuiHelper.ExecuteNextEventHandler<IClickHandler>(data, from, static (handler, data) => handler.OnPointerClick(data));
        Assert.Equal(["1", "0"], clicked);
    }

    [Fact]
    public void Fonts_stay_when_their_scene_goes()
    {
        var scene = new SceneObject("scene");
        var fonts = new SceneObject("fonts").Add<FontLocker>();
        fonts.Transform.SetParent(scene.Transform);
        Engine.Run(frames: 1);
        Engine.Scenes.Unload(scene.Scene!);
        Engine.Run(frames: 2);
        Assert.Equal((false, true), (scene.IsAlive, fonts.IsAlive));
    }
}
