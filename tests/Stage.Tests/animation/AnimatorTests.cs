/*
 * Plays small animator controllers on a "body" object and checks which state is current, what the
 * behaviours report and how high its child "arm" stands. The constructor writes the three clips
 * that the controllers name, then each test hands its parameters and layers to Play, sets
 * parameters and runs frames. The clips hold the arm at one constant height each, so the height
 * tells which clip plays and how strongly it is mixed in. A state stands at time 0 in the frame
 * that enters it, and each later frame adds 1/60 second. Clip events and the behaviours' calls end
 * up in the same list.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Stage.Animation;
using Xunit;

namespace Stage.Tests.Animation;

public class AnimatorTests : ContentTest
{
    private readonly Animator _animator;
    private readonly List<string> _calls = [];

    public AnimatorTests()
    {
        SceneObject body = Engine.Scenes.Create("body");
        Engine.Scenes.Create("arm").Transform.SetParent(body.Transform);
        body.Add<Steps>().Calls = _calls;
        _animator = body.Add<Animator>();
        // Behaviours are made from the controller's text by their type name, so the list can't be
        // handed to them and goes through a static property. The runner builds this class anew for
        // each test, which also drops the calls of the test before.
        Note.Calls = _calls;
        (string, float, string)[] clips = [("low", 0, "Loop"), ("high", 10, "Loop"), ("once", 4, "Once")];
        // One key at time 0 makes the height constant: 0 for "low", 10 for "high" and 4 for
        // "once". "high" lasts 2 seconds and the others 1, so blended lengths can be told apart,
        // and the event at 0.5 seconds names the clip that sent it.
        foreach ((string name, float height, string wrap) in clips)
        {
            Write($"{name}.json", $$"""
                { "data": "AnimationClip", "fields": { "length": {{(name == "high" ? 2 : 1)}}, "wrapMode": "{{wrap}}",
                    "curves": { "arm:localPosition.y": { "keys": [[0, {{height}}]] } },
                    "events": [ { "time": 0.5, "method": "Step", "text": "{{name}}" } ] } }
                """);
        }
    }

    private Vector3 Arm => _animator.Transform.Find("arm")!.LocalPosition;

    private string State => _animator.Layers[0].State.Name;

    [Fact]
    public void A_trigger_drives_one_transition_by_name_and_by_hash()
    {
        Play("""
            "parameters": [ { "name": "go", "type": "Trigger" } ],
            "layers": [ { "states": {
                "A": { "clip": "low", "to": [ { "state": "B", "when": ["go"], "duration": 0.5 } ] },
                "B": { "clip": "high", "to": [ { "state": "A", "when": ["go"] } ] } } } ]
            """);
        Engine.Run(frames: 1);
        // A trigger that is reset before the next frame opens nothing.
        _animator.SetTrigger("go");
        _animator.ResetTrigger("go");
        Engine.Run(frames: 1);
        Assert.False(_animator.Layers[0].IsInTransition);

        _animator.SetTrigger("go");
        // The first frame starts the change and the other 15 take 0.25 of its 0.5 seconds, so the
        // arm is halfway between 0 and 10. The old state stays the current one until the change is
        // over.
        Engine.Run(frames: 16);
        Assert.Equal((true, "A", 5), (_animator.Layers[0].IsInTransition, State, MathF.Round(Arm.Y, 3)));
        // B also has a way out on "go". Staying in B for so long shows that the first change used
        // the trigger up.
        Engine.Run(frames: 60);
        Assert.Equal((false, "B", 10), (_animator.Layers[0].IsInTransition, State, Arm.Y));

        // A trigger can be set like a Bool and by its hash. The way back to A has no duration, so
        // a single frame completes it, and the trigger reads false afterwards.
        _animator.SetBool(Animator.Hash("go"), true);
        Engine.Run(frames: 1);
        Assert.Equal(("A", 0, false), (State, Arm.Y, _animator.GetBool("go")));
        // The layer has no name in the text and is called "Base Layer", which starts the full path
        // of its states.
        Assert.Equal(Animator.Hash("Base Layer.A"), _animator.Layers[0].State.PathHash);
        Assert.True(_animator.Layers[0].State.Is("A") && _animator.Layers[0].State.Is("Base Layer.A"));
    }

    [Fact]
    public void The_new_state_is_entered_first_and_current_when_the_old_one_is_left()
    {
        Play("""
            "parameters": [ { "name": "on", "type": "Bool" } ],
            "layers": [ { "states": {
                "A": { "clip": "low", "behaviours": [ { "$type": "Note", "text": "a" } ],
                    "to": [ { "state": "B", "when": ["on"], "duration": 0.1 } ] },
                "B": { "clip": "low", "behaviours": [ { "$type": "Note", "text": "b" } ] } } } ]
            """);
        Engine.Run(frames: 1);
        _animator.SetBool("on", true);
        // One frame to start and six for the 0.1 seconds, so ten are enough to complete the change
        // and call WhenLeft.
        Engine.Run(frames: 10);
        Assert.Equal(["+a in A", "+b in A", "-a in B"], _calls);
        Assert.Equal(["a", "b"], _animator.GetBehaviours<Note>().Select(note => note.Text));
        // A copied animator gets behaviours of its own, so what they keep in fields, such as the
        // state in Holder, isn't shared between copies.
        Animator other = _animator.SceneObject.Copy().Get<Animator>()!;
        Assert.NotSame(_animator.GetBehaviours<Note>().First(), other.GetBehaviours<Note>().First());
    }

    /// <summary>
    /// Speeds outside 0 to 1 count as the nearest clip. At 0.25 the mix is three quarters "low" and
    /// one quarter "high": height 0.25 * 10 = 2.5 and length 0.75 * 1 + 0.25 * 2 = 1.25 seconds.
    /// The clips stand in the text in falling order, which must not matter.
    /// </summary>
    [Theory]
    [InlineData(-1, 0, 1)]
    [InlineData(0.25f, 2.5f, 1.25f)]
    [InlineData(3, 10, 2)]
    public void Clips_mix_along_a_parameter_and_keep_step(float speed, float height, float length)
    {
        Play("""
            "parameters": [ { "name": "speed", "type": "Float" } ],
            "layers": [ { "states": {
                "Move": { "blend": "speed", "clips": [ { "at": 1, "clip": "high" }, { "at": 0, "clip": "low" } ] } } } ]
            """);
        _animator.SetFloat("speed", speed);
        // Runs 0.6 of the blended length after the entering frame. For 1.25 seconds that is 45
        // frames or 0.75 seconds, and 0.75 / 1.25 = 0.6.
        Engine.Run(frames: 1 + (int)(60 * length * 0.6f));
        StateInfo state = _animator.Layers[0].State;
        Assert.Equal((height, length, 0.6f), (Arm.Y, state.Length, MathF.Round(state.NormalizedTime, 3)));
        // The events of both clips lie before 0.6 of their length, yet one call is expected: the
        // clip with the larger share speaks for the blend.
        Assert.Equal([speed > 1 ? "high" : "low"], _calls);
    }

    [Fact]
    public void Ways_open_at_their_time_and_from_any_state()
    {
        Play("""
            "parameters": [ { "name": "again", "type": "Trigger" }, { "name": "stay", "type": "Bool" } ],
            "layers": [ { "start": "A", "states": {
                "C": { "clip": "high" },
                "A": { "clip": "once", "to": [ { "state": "B" } ] },
                "B": { "clip": "low", "to": [ { "state": "C", "when": ["!stay"], "exitTime": 0.5 } ] } },
                "fromAny": [ { "state": "A", "when": ["again"] }, { "state": "C", "when": ["stay"] } ] } ]
            """);
        string Watch(int frames)
        {
            Engine.Run(frames: frames);
            return State;
        }

        // "start" wins over C, which is listed first. A has neither condition nor exit time and is
        // left at its end, after 1 second, so frame 61 shows B. B may be left from half its length
        // on, which is 30 frames later, because "stay" is false.
        Assert.Equal("AABBC", Watch(1) + Watch(59) + Watch(1) + Watch(29) + Watch(1));
        _animator.SetTrigger("again");
        Assert.Equal("A", Watch(20));
        // A trigger leads from any state back into the same one and starts it anew, hence the time
        // of 0.
        _animator.SetTrigger("again");
        Engine.Run(frames: 1);
        Assert.Equal(0, _animator.Layers[0].State.NormalizedTime);
        _animator.SetBool("stay", true);
        Assert.Equal("C", Watch(1));
        // "stay" remains true, but a Bool doesn't start C again while C is current: 30 frames are
        // 0.5 of 2 seconds, so the time is 0.25 and not 0.
        Engine.Run(frames: 30);
        Assert.Equal(0.25f, _animator.Layers[0].State.NormalizedTime, 3);
    }

    [Fact]
    public void Layers_cover_by_weight_and_states_without_clips_uncover()
    {
        Play("""
            "parameters": [ { "name": "rest", "type": "Int" } ],
            "layers": [ { "states": { "Low": { "clip": "low" } } },
                        { "name": "Top", "weight": 0.5, "states": {
                            "High": { "clip": "high", "to": [ { "state": "None", "when": ["rest == 2"] } ] }, "None": {} } } ]
            """);
        Engine.Run(frames: 1);
        // Half of the upper layer's 10 over the lower layer's 0 gives 5.
        Assert.Equal((5, "Top"), (Arm.Y, _animator.Layers[1].Name));
        _animator.Layers[1].Weight = 1;
        Engine.Run(frames: 1);
        Assert.Equal(10, Arm.Y);
        // "None" has no clip, so even at full weight its layer lets the lower one through and the
        // arm returns to 0.
        _animator.SetInt("rest", 2);
        Engine.Run(frames: 1);
        Assert.Equal(0, Arm.Y);
    }

    [Fact]
    public void Switching_off_begins_anew_unless_the_state_is_kept()
    {
        Play("""
            "parameters": [ { "name": "on", "type": "Bool" }, { "name": "size", "type": "Float", "default": 3 } ],
            "layers": [ { "states": { "A": { "to": [ { "state": "B", "when": ["on"] } ] }, "B": {} } } ]
            """);
        // The round that keeps comes first. The second round thus starts in B with a size of 5,
        // and has to fall back to the first state and to the default of 3 when the animator is
        // switched on again.
        foreach (bool keeps in (bool[])[true, false])
        {
            _animator.KeepsStateWhileDisabled = keeps;
            _animator.SetBool("on", true);
            _animator.SetFloat("size", 5);
            Engine.Run(frames: 3);
            _animator.Enabled = false;
            _animator.Enabled = true;
            Engine.Run(frames: 1);
            Assert.Equal(keeps ? ("B", 5) : ("A", 3), (State, _animator.GetFloat("size")));
        }

        // A destroyed animator can still be called: setting does nothing, and reading gives zeros
        // and empty lists.
        Animator dead = _animator;
        _animator.SceneObject.DestroyNow();
        dead.SetFloat("size", 4);
        Assert.Equal((0, 0, 0), (dead.GetFloat("size"), dead.Layers.Count, dead.Parameters.Count));
    }

    [Fact]
    public void Mistakes_are_said_once_and_the_rest_plays()
    {
        Play("""
            "parameters": [ { "name": "on", "type": "Bool" }, { "name": "on", "type": "Float", "default": 1 } ],
            "layers": [ { "start": "a", "states": {
                "A": { "clip": "low", "to": [ { "state": "Nowhere" }, { "state": "B", "when": ["off"] },
                    { "state": "B", "when": ["on at 3"] }, { "state": "B", "when": ["on"] } ] },
                "B": { "clip": "high" } } } ]
            """);
        // The messages are there as soon as the controller is set, before any frame runs. A faulty
        // way is left out while the sound one beside it stays, and the unknown start falls back to
        // the first state. TakeLog also empties the log, so the later check sees new messages
        // alone.
        Assert.Equal(
            ["Animator controller 'body', parameters: 'on' is there 2 times, and the first counts.",
             "Animator controller 'body', Base Layer.A: there is no state 'Nowhere'.",
             "Animator controller 'body', Base Layer.A: there is no parameter 'off'.",
             "Animator controller 'body', Base Layer.A: 'on at 3' is no condition.",
             "Animator controller 'body', Base Layer: there is no state 'a'."], TakeLog());
        Engine.Run(frames: 1);
        Assert.Equal("A", State);
        // Two settings and one reading of an unknown parameter together give a single message.
        _animator.SetTrigger("jump");
        _animator.SetTrigger("jump");
        Assert.False(_animator.GetBool("jump"));
        Assert.Equal(["The animator of 'body' has no parameter 'jump'."], TakeLog());
        _animator.SetBool("on", true);
        Engine.Run(frames: 2);
        Assert.Equal("B", State);
    }

    [Fact]
    public void Two_states_that_hold_the_same_parameter_hand_it_on()
    {
        Play("""
            "parameters": [ { "name": "next", "type": "Trigger" }, { "name": "busy", "type": "Bool" } ],
            "layers": [ { "states": {
                "A": { "behaviours": [ { "$type": "Holder", "name": "busy" } ], "to": [ { "state": "B", "when": ["next"], "duration": 0.1 } ] },
                "B": { "behaviours": [ { "$type": "Holder", "name": "busy" } ], "to": [ { "state": "C", "when": ["next"] } ] },
                "C": {} } } ]
            """);
        Engine.Run(frames: 1);
        // B is entered before A is left, so "busy" is set twice and then A's Holder gets its turn
        // to clear it. It must not do so, as B holds it too.
        _animator.SetTrigger("next");
        Engine.Run(frames: 10);
        Assert.Equal(("B", true), (State, _animator.GetBool("busy")));
        _animator.SetTrigger("next");
        Engine.Run(frames: 1);
        Assert.Equal(("C", false), (State, _animator.GetBool("busy")));
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 4)]
    public void A_behaviour_can_switch_its_animator_off_or_replace_its_controller(bool replaces, float height)
    {
        Write("other.json", """{ "data": "AnimatorController", "fields": { "layers": [ { "states": { "O": { "clip": "once" } } } ] } }""");
        // "on" is true from the start, so A is left within the four frames, while the upper layer
        // is still in the middle of its own change of 1 second. The break thus comes from inside
        // the animator's own step, with work on both layers open.
        Play("""
            "parameters": [ { "name": "on", "type": "Bool", "default": 1 } ],
            "layers": [ { "states": {
                "A": { "clip": "low", "behaviours": [ { "$type": "Breaker" } ], "to": [ { "state": "B", "when": ["on"], "duration": 0.01 } ] },
                "B": { "clip": "high", "to": [ { "state": "A", "when": ["on"] } ] } } },
              { "name": "Top", "states": { "A": { "to": [ { "state": "B", "when": ["on"], "duration": 1 } ] }, "B": {} } } ]
            """);
        Breaker.Break = animator =>
        {
            if (replaces) animator.Controller = Engine.Assets.Load<AnimatorController>("other").Wait();
            else animator.Enabled = false;
        };
        Engine.Run(frames: 4);
        // Switched off, the arm stays at 0 and never gets B's 10. With the new controller it
        // stands at the 4 of "once", and the animator stays on.
        Assert.Equal((replaces, height), (_animator.Enabled, Arm.Y));
    }

    [Fact]
    public void Playing_allocates_nothing()
    {
        Play("""
            "parameters": [ { "name": "on", "type": "Bool" } ],
            "layers": [ { "states": { "A": { "clip": "low", "to": [ { "state": "A", "when": ["on"], "exitTime": 0.5 } ] } },
                "fromAny": [ { "state": "A", "when": ["on"] } ] } ]
            """);
        // The first 20 frames take the one-time allocations. The measured five end at 24/60 = 0.4
        // seconds, before the clip's event at 0.5, whose call would add to the list. Both ways are
        // there to be tested but stay shut, as "on" is false.
        Engine.Run(frames: 20);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Engine.Run(frames: 5);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>
    /// Puts the fields into a controller file, loads it and sets it on the animator. The text must
    /// be the inside of a JSON object, without its outer braces.
    /// </summary>
    private void Play(string fields)
    {
        Write("body.json", $$"""{ "data": "AnimatorController", "fields": { {{fields}} } }""");
        _animator.Controller = Engine.Assets.Load<AnimatorController>("body").Wait();
    }

    private sealed class Steps : ScriptBehaviour
    {
        [Authored(false)]
        public List<string> Calls = null!;

        /// <summary>
        /// Called by the clips' events through its name, so it has to match the "method" written in
        /// the constructor.
        /// </summary>
        private void Step(string clip) => Calls.Add(clip);
    }

    /// <summary>Sets a parameter for as long as one of those that do so is current.</summary>
    private sealed class Holder : StateBehaviour
    {
        public string Name = "";

        /// <summary>
        /// The state this behaviour was last entered with, kept so that the other holders' WhenLeft
        /// can compare it with the current one.
        /// </summary>
        private StateInfo _state;

        public override void WhenEntered(Animator animator, StateInfo state, int layer)
        {
            _state = state;
            animator.SetBool(Name, true);
        }

        public override void WhenLeft(Animator animator, StateInfo state, int layer)
        {
            int now = animator.Layers[layer].State.PathHash;
            // WhenLeft comes when the next state is already current. From A to B, B's holder has
            // the current path, so the parameter stays true; from B to C no holder has it, and it
            // becomes false.
            if (animator.GetBehaviours<Holder>().All(holder => holder._state.PathHash != now)) animator.SetBool(Name, false);
        }
    }

    private sealed class Breaker : StateBehaviour
    {
        /// <summary>
        /// Static because the controller's text creates the behaviour. It has to be set before a
        /// state with a Breaker is left.
        /// </summary>
        public static Action<Animator>? Break { get; set; }

        public override void WhenLeft(Animator animator, StateInfo state, int layer) => Break!(animator);
    }

    private sealed class Note : StateBehaviour
    {
        public static List<string> Calls { get; set; } = [];

        public string Text = "";

        public override void WhenEntered(Animator animator, StateInfo state, int layer) =>
            Calls.Add($"+{Text} in {animator.Layers[layer].State.Name}");

        public override void WhenLeft(Animator animator, StateInfo state, int layer) =>
            Calls.Add($"-{Text} in {animator.Layers[layer].State.Name}");
    }
}
