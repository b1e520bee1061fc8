/*
 * Loads a clip and a prefab from JSON, plays the clip on a copy of the prefab and checks what was
 * read, how it moves the child and which curves are reported as unusable.
 */
using Stage.Animation;
using Xunit;

namespace Stage.Tests.Animation;

public class ClipFileTests : ContentTest
{
    [Fact]
    public void Clips_are_read_with_their_curves_and_events()
    {
        Write("walk.json", """
            { "data": "AnimationClip", "fields": { "wrapMode": "PingPong",
                "curves": { "leg:localPosition.x": { "keys": [[2, 4], [0, 0]] }, "leg:speed": { "keys": [[9, 1]] }, "leg:active.q": {} },
                "events": [ { "time": 2.5, "method": "End", "int": 3 }, { "method": "Begin" } ] } }
            """);
        Write("walker.prefab.json", """
            { "object": { "components": { "ClipPlayer": { "clips": ["walk"], "defaultClip": "walk" } },
                "children": [ { "name": "leg" } ] } }
            """);
        SceneObject walker = Engine.Assets.Load<SceneObject>("walker.prefab").Wait()!.Copy();
        ClipState state = walker.Get<ClipPlayer>()!["walk"]!;
        // No length is given, so it follows from the content: the event at 2.5 outlasts the key at
        // 2, while the key at 9 of the unusable curve doesn't count. "Begin" has no time, stands
        // at 0 and so comes first.
        Assert.Equal((2.5f, WrapMode.PingPong, "Begin"), (state.Length, state.WrapMode, state.Clip.Events[0].Method));
        Engine.Run(frames: 61);
        // One second is halfway from 0 to 4, though the keys are written in reverse order.
        Assert.Equal(2, walker.Transform.Find("leg")!.LocalPosition.X, 3);
        Assert.Equal(
            ["The clip 'walk' can't move 'leg:speed': there is no such property.",
             "The clip 'walk' can't move 'leg:active.q': there is no such property."], TakeLog());
        // Clamp is a second name for the value of Once, so it prints as "Once".
        Assert.Equal("Once Loop", $"{WrapMode.Clamp} {WrapMode.Loop}");
    }
}
