using System;
using System.Numerics;
using CV.Praxel;
using Stage;
using Stage.Animation;
using Stage.Drawing;
using Stage.Tests;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>With STAGE_PICTURES, the pictures that it looks at are also written to that folder.</summary>
[Collection("Engine")]
public class StageTests
{
    /// <summary>Two people come, walk, wave and talk; one of them changes colour and is gone for a moment; at night a light passes by.</summary>
    [Fact]
    public void The_cast_of_a_story_plays() => WindowHost.Draw(640, 360, (engine, display) =>
    {
        engine.Scenes.Load("demo/stage");
        SceneObject keeper = Wait("Villager(Clone)"), stranger = Wait("Stranger(Clone)");
        Assert.True(keeper.Transform.Position.X < -4, "The first picture shows them where they come from.");
        Time.Scale = 10;
        Look(2);
        float walked = keeper.Transform.Position.X;
        Assert.InRange(walked, -4, -1.5f);

        Picture before = Look(8.5), coloured = Look(10.5);
        Assert.True(At(before, stranger) is { R: > 150 } && At(coloured, stranger).R < 120, $"{At(before, stranger)} {At(coloured, stranger)}");
        Look(12.8);
        ClipPlayer clips = keeper.GetBelow<ClipPlayer>()!;
        Assert.Equal((false, true), (stranger.IsActive, clips.IsPlaying("talk")));
        Picture night = Look(17.5);
        Assert.True(stranger.IsActive);
        Assert.True(Brightness(night) < Brightness(before) / 2 && Brightness(Look(23)) > Brightness(night) * 2, $"{Brightness(before)} {Brightness(night)}");

        // A finger on someone.
        Time.Scale = 1;
        Assert.False(clips.IsPlaying("greet"));
        Vector3 place = Camera.Main!.WorldToScreen(keeper.Transform.Position + new Vector3(0, 0.7f, 0));
        engine.Platform.Click(new Vector2(place.X, place.Y), () => engine.Run(frames: 1));
        engine.Run(frames: 2);
        Assert.True(clips.IsPlaying("greet"));

        Picture Look(double time)
        {
            while (Time.Now < time) engine.Run(frames: 1);
            Picture seen = display.Capture();
            seen.Keep($"{time}");
            return seen;
        }

        SceneObject Wait(string name)
        {
            for (int i = 0; i < 100 && engine.Scenes.Find(name) is null; i++) engine.Run(frames: 1);
            return engine.Scenes.Find(name) ?? throw new InvalidOperationException($"{name} doesn't come");
        }
    }, components: [typeof(CVLight).Assembly, typeof(Options).Assembly]);

    /// <summary>Of the sky.</summary>
    private static int Brightness(Picture seen) => seen[20, 340] is var colour ? colour.R + colour.G + colour.B : 0;

    /// <summary>The coat of someone.</summary>
    private static Colour32 At(Picture seen, SceneObject who)
    {
        Vector3 place = Camera.Main!.WorldToScreen(who.Transform.Position + new Vector3(0, 0.7f, 0));
        return seen[(int)place.X, (int)place.Y];
    }
}
