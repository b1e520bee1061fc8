/*
 * Checks how a shown object plays clips, answers scripts about them, drives an Animator and passes
 * on touches. The constructor shows one Figure and runs it until it idles; xUnit makes a new
 * instance for each test, so no test sees another's clips. Play and Run wrap the long argument
 * list and turn seconds into frames. Most asserts compare a clip's time or speed right after a
 * call, so an extra frame in between would change the numbers.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Script;
using Stage;
using Stage.Animation;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation.Models;

public sealed class ModelMotionTests : ModelTest
{
    /// <summary>
    /// In GetBlendTime this -1 asks for the blend time of the definition, while zero or more is
    /// taken as given.
    /// </summary>
    private static readonly FixedPointNumber _plays = Number(-1);

    private readonly ScriptableUXObject _shown;

    public ModelMotionTests()
    {
        Write("moods.json", """
            { "data": "AnimatorController", "fields": { "parameters": [{ "name": "happy", "type": "Bool" }, { "name": "jump", "type": "Trigger" }] } }
            """);
        // "greet" is a second name for the clip "wave". "none" has an entry, but the figure has no
        // such clip.
        var model = new ProtoModel
        {
            DefaultBlendTime = 0.5f,
            Animations = new()
            {
                ["greet"] = new() { Name = "wave", Blend = 0.25f, Events = new() { ["top"] = Number(1.5) } },
                ["none"] = new() { Name = "none" },
            },
        };
        _shown = Show(model, ("prefab_object", Figure()));
        Engine.Run(frames: 2);
    }

    private ClipPlayer Player => _shown.Model!.Get<ClipPlayer>()!;

    [Fact]
    public void A_hidden_clip_goes_on_where_it_was()
    {
        Play("greet");
        Run(1.3);
        float time = _shown.GetAnim("greet")!.Time;
        // 1.3 seconds are 78 frames, within the clip's two seconds, so it hasn't looped yet.
        Assert.Equal(1.3f, time, 1);
        _shown.Active.Set(false);
        // A whole second passes while hidden, and the clip's time must not move.
        Run(1);
        _shown.Active.Set(true);
        Assert.Equal(time, _shown.GetAnim("greet")!.Time, 5);
        Assert.True(Player.IsPlaying("wave"));

        // A clip that is asked for while the body is hidden begins when it is shown.
        _shown.Active.Set(false);
        Play("die");
        Run(1);
        _shown.Active.Set(true);
        Assert.Equal((0f, true), (_shown.GetAnim("die")!.Time, Player.IsPlaying("die")));
    }

    [Fact]
    public void Clips_give_way_as_their_definition_says()
    {
        // "greet" has its own 0.25, "die" has no entry and takes the default 0.5, and a given 0 or
        // 0.125 wins over both.
        Assert.Equal(
            [0.25f, 0.5f, 0f, 0.125f],
            [_shown.GetBlendTime("greet", _plays), _shown.GetBlendTime("die", _plays), _shown.GetBlendTime("greet", Number(0)),
             _shown.GetBlendTime("greet", Number(0.125))]);
        // A clip is known by its own name too, even without an entry; an entry without a clip
        // doesn't count.
        Assert.Equal((true, true, true, false), (_shown.HasAnimation("greet"), _shown.HasAnimation("wave"), _shown.IsIdling(), _shown.HasAnimation("none")));

        Play("greet");
        Run(0.5);
        // What counts as idling can be given: "greet" isn't idling by default, but is when it is
        // listed.
        Assert.Equal((false, true, false), (_shown.IsIdling(), _shown.IsIdling(["greet"]), _shown.UXComplete()));
        float time = _shown.GetAnim("greet")!.Time;
        // Asking for the clip that plays already changes nothing; only restart takes it back to 0.
        Play("greet");
        Assert.Equal(time, _shown.GetAnim("greet")!.Time);
        Play("greet", restart: true);
        Assert.Equal(0, _shown.GetAnim("greet")!.Time);

        // A pose stands still until the clip plays again, from its beginning.
        Play("greet", pose: 0.5);
        Run(0.2);
        // After 12 frames the pose is still at 0.5 with speed 0, and the idle clip hasn't taken
        // over.
        Assert.Equal((0.5f, 0f, false), (_shown.GetAnim("greet")!.Time, _shown.GetAnim("greet")!.Speed, Player.IsPlaying("idle")));
        Play("greet");
        Assert.Equal((0f, 1f), (_shown.GetAnim("greet")!.Time, _shown.GetAnim("greet")!.Speed));

        Play("die");
        // 126 frames go past the two seconds of "die", which plays once, so it is complete.
        Run(2.1);
        Assert.Equal((true, true, false), (_shown.LoopingDeath(), _shown.UXComplete(), _shown.IsIdling()));
    }

    [Fact]
    public void The_idle_clip_can_be_another_one()
    {
        // A name without a clip is refused and the old one stays. With "greet" set, asking for
        // "idle" plays "wave".
        _shown.IdleAnimName.Set("nothing");
        Assert.Equal("idle", _shown.IdleAnimName.Get());
        _shown.IdleAnimName.Set("greet");
        Play("idle");
        Assert.True(Player.IsPlaying("wave"));
        // The exact speed isn't fixed, so a range is checked. Once the rate is set, each state
        // must have exactly 0.5, without a frame in between.
        Assert.InRange(_shown.GetAnim("greet")!.Speed, 0.9f, 1.1f);
        _shown.Time!.Rate.Set(Number(0.5), this, 0, null, null);
        Assert.All(Player.States, state => Assert.Equal(0.5f, state.Speed));
    }

    [Fact]
    public void Scripts_read_the_animations_and_set_the_animator()
    {
        // An event that isn't listed still reads as a number, and the parameters are null while
        // there is no Animator.
        Scripts.Give(
            _shown,
            (Name("animations")["greet"]["name"], "\"wave\""),
            (Name("animations")["greet"]["length"], "2"),
            (Name("animations")["greet"]["looping"], "true"),
            (Name("animations")["greet"]["events"]["top"], "1.5"),
            (Name("animations")["greet"]["events"]["unknown"], "1.0"),
            (Name("is_idling").Call(), "true"),
            (Name("looping_death").Call(), "false"),
            (Name("anim_params"), "<null>"));
        Assert.Equal((Number(2), Number(0)), (_shown.GetAnimationDuration("greet"), _shown.GetAnimationDuration("none")));

        Animator animator = _shown.Model!.Add<Animator>();
        animator.Controller = Engine.Assets.Load<AnimatorController>("moods").Wait();
        var happy = (IValue)((IScriptInspectable)_shown.AnimParams.ScriptGet("bools")!).ScriptGet("happy")!;
        happy.Set(true);
        // The value goes through to the animator, and a parameter is found only under its own
        // type, so "happy" is no float.
        Assert.Equal((true, true, null), (happy.Get(), animator.GetBool("happy"), ((IScriptInspectable)_shown.AnimParams.ScriptGet("floats")!).ScriptGet("happy")));
        var jump = (IValue)((IScriptInspectable)_shown.AnimParams.ScriptGet("triggers")!).ScriptGet("jump")!;
        jump.Set(true);
        // A trigger always reads as false to scripts here, though the animator has it set.
        Assert.Equal((false, true), (jump.Get(), animator.GetBool("jump")));
    }

    [Fact]
    public void Fingers_are_told_to_scripts()
    {
        var heard = new List<string>();
        foreach (string name in (string[])["ux_pressed", "ux_tapped", "ux_touched"])
        {
            // Each line holds the event, the number of scopes and whether its "ux" is the shown
            // object, so "2 True" checks two of them at once.
            Manager.AddSubscription(
                new EventAction(Manager, (scopes, told) => heard.Add($"{told} {scopes.Length} {((NamedEvent)told).Param<object>("ux") == _shown}")),
                new NamedSubscription(name));
        }
        OnEngineEventComponent relay = _shown.GameObject!.GetEventDispatcher();
        relay.Press();
        relay.Tap();
        relay.Touch();
        Assert.Equal(3, heard.Count);
        Assert.All(heard, text => Assert.EndsWith("2 True", text));
    }

    /// <summary>
    /// A negative pose means playing. Any other pose is passed on with 0 in place of -1 as the
    /// second argument.
    /// </summary>
    private void Play(string name, double pose = -1, bool restart = false) =>
        _shown.PlayAnimation(name, pose < 0 ? _plays : Number(0), Number(pose), restart, Number(0));

    /// <summary>
    /// The engine is run at 60 frames a second. Rounding keeps a product just below a whole number
    /// from losing a frame.
    /// </summary>
    private void Run(double seconds) => Engine.Run(frames: (long)Math.Round(seconds * 60));
}
