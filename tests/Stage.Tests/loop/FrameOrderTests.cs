/*
 * Checks the order in which the engine calls component hooks, routines, posted work and awaits
 * within a frame. They append to the static _calls, which is cleared before a frame runs and
 * compared afterwards. In the scripted test, Player's update picks its entry of _script by the
 * frame number while the test's loop walks the same table, so the two agree only if exactly one
 * frame runs per entry, starting with frame 1.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using System.Threading.Tasks;
using Xunit;

namespace Stage.Tests.Loop;

public class FrameOrderTests : EngineTest
{
    private static readonly List<string> _calls = [];

    /// <summary>
    /// xUnit makes a new instance for each test, so this empties what an earlier test left in the
    /// static list.
    /// </summary>
    public FrameOrderTests() => _calls.Clear();

    /// <summary>What happens in a frame, in the update of the first component, and every call that follows from it.</summary>
    private static readonly (string What, Action<Player> Do, string[] Calls)[] _script =
    [
        ("nothing", _ => { }, ["early.start", "a.start", "early.frame", "a.frame", "a.after"]),
        ("an object is made in an update", _ => Make("b"),
            ["early.frame", "b.wake", "b.enable", "a.frame", "a.after"]),
        ("it starts in the next frame", _ => { },
            ["b.start", "early.frame", "a.frame", "b.frame", "a.after", "b.after"]),
        ("an object is destroyed", _ => Engine.Current.Scenes.Find("b")!.Destroy(),
            ["early.frame", "a.frame", "b.frame", "a.after", "b.after", "b.disable", "b.destroy"]),
        ("an object is switched off and on", player =>
            {
                // Player updates before "a", so both calls come ahead of a's turn: switched on
                // again, it misses EachFrame in this frame but still gets AfterFrame.
                player.Other!.SetActive(false);
                player.Other!.SetActive(true);
            },
            ["early.frame", "a.disable", "a.enable", "a.after"]),
        ("it doesn't start again", _ => { }, ["early.frame", "a.frame", "a.after"]),
        ("a hook fails", player => player.Other!.Get<Recorder>()!.Fails = true, ["early.frame", "a.frame", "a.after"]),
        ("work is posted", _ => MainThread.Post(() => _calls.Add("posted")), ["early.frame", "a.frame", "a.after"]),
        ("posted work comes first", player => player.StartRoutine(Steps()),
            ["posted", "early.frame", "routine 1", "a.frame", "a.after"]),
        ("a routine goes on after the updates", player => player.CallAfter("Later", 0),
            ["early.frame", "a.frame", "routine 2", "a.after", "routine 3"]),
        ("so does a delayed call", _ => Await().Forget(),
            ["early.frame", "await 1", "a.frame", "later", "a.after"]),
        ("and an await", player => player.Other!.SetActive(false),
            ["early.frame", "a.disable", "await 2"]),
        ("what is switched on again updates from the next frame on", player => player.Other!.SetActive(true),
            ["early.frame", "a.enable", "a.after"]),
    ];

    [Fact]
    public void Each_frame_calls_everybody_in_order()
    {
        // Wake and enable run inside Make, before any frame, while start waits for the first one.
        // Though "a" is made first, Player's order of -1 puts early.start ahead of a.start.
        Make("a");
        Engine.Scenes.Create("player").Add<Player>().Other = Engine.Scenes.Find("a")!;
        Assert.Equal(["a.wake", "a.enable"], _calls);
        foreach ((string what, _, string[] calls) in _script)
        {
            _calls.Clear();
            Engine.Run(frames: 1);
            // Joined text alone can't tell ["a b"] from ["a", "b"], and entries such as "routine
            // 1" hold spaces, so the counts are compared too.
            Assert.True(_calls.Count == calls.Length && string.Join(" ", _calls) == string.Join(" ", calls),
                $"{what}: expected {string.Join(" ", calls)}, got {string.Join(" ", _calls)}");
        }

        Assert.Equal(["InvalidOperationException: a fails"], TakeLog());
    }

    [Fact]
    public void Lower_frame_orders_go_first_whenever_they_join()
    {
        // Time.Frame counts from 0, so the names become Late0, Recorder1, Player2, Late3,
        // Recorder4 and Player5. Clearing after each Add leaves only the calls of the sixth frame,
        // in which Player5 starts.
        foreach (Type type in (Type[])[typeof(Late), typeof(Recorder), typeof(Player), typeof(Late), typeof(Recorder), typeof(Player)])
        {
            Engine.Scenes.Create($"{type.Name}{Time.Frame}").Add(type);
            _calls.Clear();
            Engine.Run(frames: 1);
        }

        Assert.Equal(
            ["early.start", "early.frame", "early.frame", "Recorder1.frame", "Recorder4.frame", "Late0.frame", "Late3.frame"],
            _calls.FindAll(call => !call.EndsWith("after")));
        // Switching off and on puts Recorder1 behind Recorder4, which has the same order.
        Engine.Scenes.Find("Recorder1")!.Get<Recorder>()!.Enabled = false;
        Engine.Scenes.Find("Recorder1")!.Get<Recorder>()!.Enabled = true;
        _calls.Clear();
        Engine.Run(frames: 1);
        Assert.Equal(["Recorder4.frame", "Recorder1.frame"], _calls.FindAll(call => call.StartsWith("Rec") && call.EndsWith("frame")));
    }

    private static void Make(string name) => Engine.Current.Scenes.Create(name).Add<Recorder>();

    /// <summary>
    /// The first part runs inside StartRoutine, so it comes before a.frame. A null goes on after
    /// the next frame's updates, and EndOfFrame after the AfterFrame hooks of the same frame.
    /// </summary>
    private static IEnumerator Steps()
    {
        _calls.Add("routine 1");
        yield return null;
        _calls.Add("routine 2");
        yield return Wait.EndOfFrame;
        _calls.Add("routine 3");
    }

    private static async Task Await()
    {
        _calls.Add("await 1");
        await Frame.Next();
        _calls.Add("await 2");
    }

    [FrameOrder(-1)]
    private sealed class Player : ScriptBehaviour
    {
        public SceneObject? Other;

        protected override void WhenStarted() => _calls.Add("early.start");

        protected override void EachFrame()
        {
            _calls.Add("early.frame");
            // Frame 1 takes entry 0. Other stays null in the test of frame orders, so no script
            // runs there.
            if (Other is not null) _script[Time.Frame - 1].Do(this);
        }

        private void Later() => _calls.Add("later");
    }

    [FrameOrder(5)]
    private sealed class Late : Recorder;

    private class Recorder : ScriptBehaviour
    {
        public bool Fails;

        protected override void WhenWoken() => Note("wake");

        protected override void WhenEnabled() => Note("enable");

        protected override void WhenStarted() => Note("start");

        protected override void EachFrame()
        {
            Note("frame");
            if (!Fails) return;
            // Reset before the throw, so that one update fails and the log gets one line;
            // otherwise each later frame would add another.
            Fails = false;
            throw new InvalidOperationException($"{Name} fails");
        }

        protected override void AfterFrame() => Note("after");

        protected override void WhenDisabled() => Note("disable");

        protected override void WhenDestroyed() => Note("destroy");

        private void Note(string hook) => _calls.Add($"{Name}.{hook}");
    }
}
