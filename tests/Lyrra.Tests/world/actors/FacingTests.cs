/*
 * Checks where actors turn, mirror and look, and how an animator-driven actor plays and talks. The
 * constructor writes an animator controller and sets up a main camera, which decides what left and
 * right mean; tests turn that camera before placing targets. MakeAt and MakeActor supply the
 * objects, and Toggles counts activations to catch flickering. Targets go in through the C#
 * property or the script key facing_target.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Animation;
using Stage.Drawing;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Presentation.Actors;

public sealed class FacingTests : ContentTest
{
    private readonly Camera _camera;

    public FacingTests()
    {
        // The parameter talking has no type while wave and bow are triggers, which is what
        // separates a state from an animation that can be played.
        Write("moves.json", """
            { "data": "AnimatorController", "fields": {
              "parameters": [ { "name": "talking" }, { "name": "wave", "type": "Trigger" }, { "name": "bow", "type": "Trigger" } ] } }
            """);
        _camera = Engine.Scenes.Create("camera").Add<Camera>();
        _camera.SceneObject.Tag = "MainCamera";
        // The pitch of 20 is there to be ignored: flat actors should take over only the yaw of 90.
        _camera.Transform.EulerAngles = new Vector3(20, 90, 0);
    }

    [Fact]
    public void Flat_actors_face_the_camera_and_are_mirrored_towards_their_target()
    {
        ActorControllerAnimator actor = MakeActor();
        Engine.Run(frames: 1);
        Assert.Equal(90, actor.Transform.EulerAngles.Y, 0.01f);
        // The camera looks along +x, so that −z is to its right.
        SceneObject ahead = MakeAt(0, 1, -3), behind = MakeAt(5, 0, 3), here = MakeAt(0, 0, 0);
        (object? Target, float Width)[] cases =
        [
            (ahead, 1), (behind, -1), (here, -1), ("camera", -1), ("right", 1), ("LEFT", -1), (ahead, 1), (null, -1), ("Right", 1), ("", 1), (12L, 1), (behind, -1), ("right", 1), (ahead, 1), ("left", -1),
        ];
        // The cases run in order on one actor and build on each other. A target on the actor's own
        // spot, and the camera here, keep the last width of -1. After LEFT and then ahead, null
        // drops the object and falls back to the word, giving -1. An empty string or a number
        // changes nothing.
        foreach ((object? target, float width) in cases)
        {
            ((ISettable)actor.ScriptGet("facing_target")!).Set(target);
            // The target is part of the compared pair just so that a failure names the case.
            Assert.Equal((target, width), (target, actor.axis!.LocalScale.X));
        }

        // A target that is gone leaves the word, and what goes on moving is followed.
        ((ISettable)actor.ScriptGet("facing_target")!).Set("right");
        actor.FacingTarget = behind;
        // A scene object goes in and its transform comes out.
        Assert.Same(behind.Transform, actor.ScriptGet("facing_target").UnwrapGettable());
        // From z 3 to z -1 the target crosses to the camera's right, so the width turns from -1 to
        // 1 on the next frame without a new assignment.
        behind.Transform.Position = new Vector3(0, 0, -1);
        Engine.Run(frames: 1);
        Assert.Equal(1, actor.axis!.LocalScale.X);
        behind.Transform.Position = new Vector3(0, 0, 1);
        Engine.Run(frames: 1);
        Assert.Equal(-1, actor.axis.LocalScale.X);
        behind.DestroyNow();
        Engine.Run(frames: 1);
        // With the object destroyed, the word right that was set before it counts again, and both
        // width and property show it.
        Assert.Equal((1, "right"), (actor.axis.LocalScale.X, actor.FacingTarget));
    }

    [Fact]
    public void Modelled_actors_turn_to_their_target_without_tilting()
    {
        ActorControllerAnimator actor = MakeActor();
        actor.is2D = false;
        actor.FacingTarget = MakeAt(-2, 7, 0);
        // The target lies along -x, which is a yaw of 270, and 7 units up, which must not tilt the
        // actor. No frame is run, so the setter itself turns it.
        Assert.Equal(new Vector3(0, 270, 0), actor.Transform.EulerAngles, (a, b) => Vector3.Distance(a, b) < 0.01f);
        actor.FacingTarget = "Camera";
        Assert.Same(_camera.Transform, actor.FacingTarget);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Actors_that_stand_right_are_left_alone(bool isFlat)
    {
        ActorControllerAnimator actor = MakeActor();
        actor.is2D = isFlat;
        actor.FacingTarget = MakeAt(3, 0, -4);
        // Two frames let the actor settle before the flag is cleared; any write to the transform
        // in the ten after that would set it again.
        Engine.Run(frames: 2);
        actor.Transform.HasChanged = false;
        Engine.Run(frames: 10);
        Assert.False(actor.Transform.HasChanged);

        // From straight above, or on the spot, there is no direction.
        Quaternion before = actor.Transform.Rotation;
        // A camera pitched by 90 looks straight down and has no horizontal direction, and a target
        // at the actor's own position has none either. The rotation has to stay as it was in both
        // modes.
        _camera.Transform.EulerAngles = new Vector3(90, 0, 0);
        actor.FacingTarget = MakeAt(0, 0, 0);
        Engine.Run(frames: 2);
        Assert.Equal(before, actor.Transform.Rotation);
    }

    [Fact]
    public void The_picture_nearest_to_the_target_shows_without_flickering()
    {
        // With the camera looking along +z, a target's angle is 0 straight ahead and negative to
        // the left.
        _camera.Transform.EulerAngles = Vector3.Zero;
        var actor = Engine.Scenes.Create("actor").Add<ActorController2d>();
        SceneObject left = MakeAt(0, 0, 0), front = MakeAt(0, 0, 0), back = MakeAt(0, 0, 0);
        // Added to the back picture because that one is listed under both 180 and -180, where
        // showing it for one key and hiding it for the other could flicker.
        Toggles toggles = back.Add<Toggles>();
        var faces = new Dictionary<float, SceneObject?> { [-90] = left, [0] = front, [45] = null, [180] = back, [-180] = back };
        ((ISettable)actor.ScriptGet("face_directions")!).Set(faces);
        // The nearest angle wins: (-5, 0, 1) lies at about -79 degrees, 11 from -90, so left
        // shows. (1, 0, -5) and (-1, 0, -5) lie at about 169 and -169, and both show back. The
        // entry without a picture at 45 must not disturb this.
        foreach ((Vector3 at, SceneObject expected) in ((Vector3, SceneObject)[])
            [(new(0, 0, 0), front), (new(0, 0, 5), front), (new(-5, 0, 1), left), (new(1, 0, -5), back), (new(-1, 0, -5), back)])
        {
            actor.FacingTarget = MakeAt(at.X, at.Y, at.Z);
            Assert.Equal((at, expected), (at, new[] { left, front, back }.Single(face => face.IsActive)));
        }
        int count = toggles.Count;
        Engine.Run(frames: 10);
        Assert.Equal(count, toggles.Count);

        // The same pictures again, one of them hidden meanwhile.
        back.SetActive(false);
        ((ISettable)actor.ScriptGet("face_directions")!).Set(actor.ScriptGet("face_directions").UnwrapGettable());
        // Setting the pictures shows the right one again although the direction is the same as
        // before.
        Assert.True(back.IsActive);
        actor.FacingTarget = "left";
        // This actor was given no Axis child, so the mirroring is on its own transform.
        Assert.Equal(-1, actor.Transform.LocalScale.X);
    }

    [Fact]
    public void Animators_play_for_their_actor()
    {
        ActorControllerAnimator actor = MakeActor();
        // Only triggers are listed; talking is left out.
        Assert.Equal(["wave", "bow"], (string[])actor.ScriptGet("get_all_animations")!);
        // Set before the first frame, since the default is played when the actor starts.
        actor.defaultAnimation = "bow";
        Engine.Run(frames: 1);
        Assert.Equal((true, true, false), (actor.animator!.GetBool("bow"), actor.animator.KeepsStateWhileDisabled, actor.animator.GetBool("talking")));
        ((ISettable)actor.ScriptGet("is_talking")!).Set(true);
        Assert.True(actor.animator.GetBool("talking"));
        ((ISettable)actor.ScriptGet("is_talking")!).Set(false);
        Assert.False(actor.animator.GetBool("talking"));

        // Keys that aren't the actor's are those of its object.
        Assert.Equal(("actor", false), (actor.ScriptGet("name").UnwrapGettable(), actor.ScriptTryGet("nothing", out _)));
        Assert.Same(actor.SceneObject, actor.ScriptGet("game_object").UnwrapGettable());

        actor.animator = null;
        actor.PlayAnimation("wave");
        actor.IsTalking = true;
        // One message for two calls: playing without an animator is reported, talking without one
        // is silent.
        Assert.Equal("No animator set actor could not play animation wave", Assert.Single(TakeLog()));
    }

    private SceneObject MakeAt(float x, float y, float z)
    {
        SceneObject made = Engine.Scenes.Create("target");
        made.Transform.Position = new Vector3(x, y, z);
        return made;
    }

    private ActorControllerAnimator MakeActor()
    {
        SceneObject actor = Engine.Scenes.Create("actor");
        SceneObject axis = Engine.Scenes.Create("Axis");
        axis.Transform.Parent = actor.Transform;
        axis.Add<Animator>().Controller = Engine.Assets.Load<AnimatorController>("moves").Wait();
        // The controller is added last, when the Axis child and its Animator are in place; tests
        // use its axis and animator without assigning them.
        return actor.Add<ActorControllerAnimator>();
    }

    /// <summary>Counts how often its object is switched on.</summary>
    public sealed class Toggles : ScriptBehaviour
    {
        public int Count { get; private set; }

        /// <summary>
        /// Also runs when the component is first enabled, so tests compare two counts instead of
        /// expecting zero.
        /// </summary>
        protected override void WhenEnabled() => Count++;
    }
}
