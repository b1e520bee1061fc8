/*
 * Lets rigid bodies fall, be pushed, spin and hang on joints in a running engine, and checks where
 * they end up. AddBox makes the colliders, the tests add bodies and forces, and Run moves the time
 * on, since a force shows in velocity and spin only after a step. Ranges and tolerances leave room
 * for the rounding and give of the simulation.
 */
using System;
using System.Numerics;
using Stage.Physics;
using Xunit;

namespace Stage.Tests.Physics;

public class BodyTests : EngineTest
{
    private const int Limbs = 9, Ground = 10;

    [Fact]
    public void Free_bodies_fall_until_something_holds_them()
    {
        // The ball's layer meets only layers 9 and 10, so it falls through the box for taps on
        // layer 0, which lies in its way at y = 2.
        Layers.SetCollisions(Limbs, 1 << Limbs | 1 << Ground);
        AddBox("ground", new(0, -0.5f, 0), new(20, 1, 20), Ground);
        AddBox("box for taps", new(0, 2, 0), new(4, 0.2f, 4), 0);
        RigidBody ball = AddBox("ball", new(0, 5, 0), Vector3.One, Limbs).SceneObject.Add<RigidBody>();
        ball.IsKinematic = true;
        Run(1);
        Assert.Equal((new Vector3(0, 5, 0), false), (ball.Position, Engine.Physics.Bodies.IsRunning));

        ball.IsKinematic = false;
        Run(0.5f);
        Assert.InRange(ball.Position.Y, 3.6f, 3.9f);
        // The ground's top is at -0.5 + 0.5 = 0, so a box of size 1 rests with its centre at 0.5.
        Run(3);
        Assert.InRange(ball.Position.Y, 0.45f, 0.55f);

        // Code may put it elsewhere, also while it rests.
        ball.Position = new Vector3(3, 2, 0);
        Run(2);
        Assert.InRange(ball.Position.Y, 0.45f, 0.55f);
        Assert.InRange(ball.Position.X, 2.9f, 3.1f);

        ball.DetectsCollisions = false;
        Run(1);
        Assert.True(ball.Position.Y < -2);
        ball.SceneObject.DestroyNow();
        Assert.False(Engine.Physics.Bodies.IsRunning);
    }

    /// <summary>A fixed step of 0.02 s gives a body of 1 kg a fiftieth of the force as its speed.</summary>
    [Theory]
    [InlineData(0.5f, 0, 50)]
    [InlineData(1, 0, 0)]
    [InlineData(0, 0, 0)]
    [InlineData(0.5f, 0.5f, 35.36f)]
    public void Explosions_push_less_the_farther_away_they_are(float distance, float upwards, float sideways)
    {
        RigidBody body = Engine.Scenes.Create("body").Add<RigidBody>();
        body.Position = new Vector3(distance, 0, 0);
        // The push fades with distance: 100 × (1 - 0.5) = 50 at half the radius. Upwards 0.5 tilts
        // it to 45 degrees, leaving 50 × 0.707 = 35.36 sideways; at distance 0 it has no direction
        // sideways.
        body.AddExplosionForce(100, Vector3.Zero, 1, upwards);
        Run(Time.FixedStep);
        Assert.Equal(sideways / 50, body.Velocity.X, 0.02f);
        Assert.Equal(upwards > 0, body.Velocity.Y > 0);
    }

    [Fact]
    public void A_force_beside_the_centre_also_turns_and_no_torque_spins_without_end()
    {
        // The centre is 1 above the origin, so a force at the origin turns the body about Z.
        // Uncapped, the torque would give a 1 kg unit box 200 × 0.02 × 6 = 24 rad/s; the range
        // expects a cap near 7.
        RigidBody centred = AddBody(0), beside = AddBody(3), spun = AddBody(6);
        centred.AddForce(new(10, 0, 0), centred.Position + new Vector3(0, 1, 0));
        beside.AddForce(new(10, 0, 0), beside.Position);
        spun.AddTorque(new(200, 0, 0));
        Run(Time.FixedStep);
        Assert.Equal(0, centred.Spin.Length(), 0.01f);
        Assert.True(beside.Spin.Z > 0.5f);
        Assert.InRange(spun.Spin.Length(), 6, 7.01f);

        // The body's centre lies above its object's origin.
        RigidBody AddBody(float x)
        {
            BoxCollider box = AddBox("body", new(x, 0, 0), Vector3.One, 0);
            box.Centre = new Vector3(0, 1, 0);
            return box.SceneObject.Add<RigidBody>();
        }
    }

    [Fact]
    public void Limbs_hang_on_their_joints_within_their_limits()
    {
        RigidBody shoulder = AddBox("shoulder", new(0, 5, 0), new(0.2f), 0).SceneObject.Add<RigidBody>();
        shoulder.IsKinematic = true;
        RigidBody arm = AddLimb(shoulder, 4.9f), hand = AddLimb(arm, 4.4f);
        arm.AddForce(new(150, 0, 0), new(0, 4.5f, 0));
        float widest = 0, gap = 0;
        for (int i = 0; i < 200; i++)
        {
            Run(Time.FixedStep);
            gap = MathF.Max(gap, Vector3.Distance(arm.Transform.ToWorldPoint(new(0, -0.5f, 0)), hand.Position));
            // Rounding can take Up.Y just past 1, where Acos gives NaN; the clamp prevents that.
            widest = MathF.Max(widest, MathF.Acos(Math.Clamp(arm.Transform.Up.Y, -1, 1)) * 180 / MathF.PI);
        }

        Assert.InRange(widest, 20, 45);
        Assert.InRange(gap, 0, 0.02f);
        Assert.Equal(new Vector3(0, 5, 0), shoulder.Position);

        RigidBody AddLimb(RigidBody above, float y)
        {
            SceneObject limb = Engine.Scenes.Create("limb");
            limb.Transform.Position = new Vector3(0, y, 0);
            // Nothing but the parent tells the joint which body it hangs on.
            limb.Transform.Parent = above.Transform;
            BoxCollider box = limb.Add<BoxCollider>();
            (box.Centre, box.Size) = (new(0, -0.25f, 0), new(0.1f, 0.5f, 0.1f));
            limb.Add<CharacterJoint>().Swing = 40;
            return limb.Get<RigidBody>()!;
        }
    }

    private BoxCollider AddBox(string name, Vector3 place, Vector3 size, int layer)
    {
        SceneObject added = Engine.Scenes.Create(name);
        (added.Transform.Position, added.Layer) = (place, layer);
        BoxCollider box = added.Add<BoxCollider>();
        box.Size = size;
        return box;
    }

    private void Run(float seconds)
    {
        // Stops 1 ms early, so that rounding in Time.Now doesn't add a frame. A fixed step of 0.02
        // s takes two frames, or 0.033 s.
        for (float end = Time.Now + seconds - 0.001f; Time.Now < end;) Engine.Run(frames: 1);
    }
}
