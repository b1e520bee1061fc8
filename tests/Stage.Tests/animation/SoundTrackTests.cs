using System;
using Stage.Animation;
using Stage.Tests.Sound;
using Xunit;

namespace Stage.Tests.Animation;

public class SoundTrackTests : SoundTest
{
    [Fact]
    public void Sounds_begin_at_their_times()
    {
        Write("cut.json", """
            { "data": "Timeline", "fields": { "tracks": [ { "$type": "SoundTrack", "events": [ { "time": 0.5, "event": "beep" } ] } ] } }
            """);
        Start(
            """ "beep": { "tone": { "notes": [480], "length": 0.25, "attack": 0, "release": 0 } } """,
            """ "beep": [ { "play": "beep" } ] """);
        var player = Object.Add<TimelinePlayer>();
        player.Timeline = Engine.Assets.Load<Timeline>("cut").Wait();
        Engine.Run(frames: 3);
        player.Play();
        Engine.Run(frames: 60);
        float[] heard = Listen();
        int start = Array.FindIndex(heard, sample => sample != 0), end = Array.FindLastIndex(heard, sample => sample != 0);
        Assert.InRange(start, 33 * Frame, 35 * Frame);
        Assert.InRange(end - start, 0.24f * 48_000, 0.26f * 48_000);
    }
}
