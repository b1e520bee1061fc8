using System.Linq;
using System.Numerics;
using Corvane.Kelvar;
using CV.Praxel;
using Stage;
using Stage.Animation;
using Stage.Physics;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Presentation.Actors;

public class RagdollTests : EngineTest
{
    [Fact]
    public void All_is_as_before_when_it_gets_up()
    {
        SceneObject figure = Engine.Scenes.Create("figure"), chest = Limb("chest", figure, 1, SceneLayers.Heroes), arm = Limb("arm", chest, 0.5f, SceneLayers.Ground);
        BoxCollider taps = figure.Add<BoxCollider>();
        (taps.Size, figure.Layer) = (new(2), 3);
        SceneObject hand = Child("right_weapon", arm), sword = Child("sword", hand), lost = Child("lost", hand);
        sword.Add<BoxCollider>();
        Animator animator = figure.Add<Animator>();
        NavigationAgent agent = figure.Add<NavigationAgent>();
        CVRagdoll ragdoll = figure.Add<CVRagdoll>();
        Engine.Run(frames: 2);
        Vector3 place = arm.Transform.LocalPosition;
        Check(isUp: true);

        ragdoll.ActivateRagdoll();
        Check(isUp: false);
        Assert.Equal([sword, lost], ragdoll.RightWeapons);
        Assert.Null(sword.Transform.Parent);
        Engine.Run(frames: 30);
        Assert.True(arm.Transform.Position.Y < 1.4f);
        Assert.True(figure.Transform.Position == Vector3.Zero);

        lost.DestroyNow();
        ragdoll.DeactivateRagdoll();
        Check(isUp: true);
        Assert.Empty(ragdoll.RightWeapons);
        Assert.Equal(hand.Transform, sword.Transform.Parent);
        Assert.Equal(Vector3.Zero, sword.Transform.LocalPosition);
        Assert.True(System.MathF.Abs(Quaternion.Dot(Rotation.FromEuler(new(0, 90, -90)), sword.Transform.Rotation)) > 0.9999f);
        Assert.Null(sword.Get<RigidBody>());
        Assert.Equal(place, arm.Transform.LocalPosition);

        // Whoever gets the body of one that lies, or gets up, stands at once.
        for (int frames = 0; frames < 2; frames++)
        {
            Engine.Run(frames: 60);
            ragdoll.ActivateRagdoll();
            Engine.Run(frames: 30);
            if (frames > 0) ragdoll.DeactivateRagdoll();
            Engine.Run(frames);
            Assert.NotEqual(place, arm.Transform.LocalPosition);
            ragdoll.Rest();
            Engine.Run(frames: 1);
            Check(isUp: true);
            Assert.Equal(place, arm.Transform.LocalPosition);
        }

        // A figure that is gone leaves nothing lying about.
        ragdoll.ActivateRagdoll();
        figure.Destroy();
        Engine.Run(frames: 1);
        Assert.False(sword.IsAlive);

        void Check(bool isUp)
        {
            Assert.Equal((isUp, isUp, !isUp), (animator.Enabled, agent.Enabled, ragdoll.IsRagdolled));
            Assert.Equal((true, 3), (taps.Enabled, figure.Layer));
            Assert.Equal(isUp ? [8, 9] : [29, 29], new[] { chest, arm }.Select(limb => limb.Layer));
            foreach (SceneObject limb in (SceneObject[])[chest, arm, sword]) Assert.Equal(!isUp, limb.Get<BoxCollider>()!.Enabled);
            foreach (SceneObject limb in (SceneObject[])[chest, arm]) Assert.Equal(isUp, limb.Get<RigidBody>()!.IsKinematic);
        }
    }

    [Fact]
    public void A_hit_pushes_the_nearest_limb_and_the_first_of_two()
    {
        SceneObject figure = Engine.Scenes.Create("figure"), left = Limb("left", figure, 0, 0), right = Limb("right", figure, 4, 0);
        CVRagdoll ragdoll = figure.Add<CVRagdoll>();
        ragdoll.AddForce(Vector3.Zero, Vector3.UnitX, 50);
        Assert.Null(ragdoll.GetNearestRigidbody(Vector3.Zero));
        Engine.Run(frames: 2);
        Assert.Equal(left.Get<RigidBody>(), ragdoll.GetNearestRigidbody(new(0, 2, 0)));
        Assert.Equal(right.Get<RigidBody>(), ragdoll.GetNearestRigidbody(new(0, 2.1f, 0)));
        ragdoll.ActivateRagdoll();
        ragdoll.AddForce(new(0, 2, 0), Vector3.UnitX, 50);
        Engine.Run(frames: 3);
        Assert.True(left.Get<RigidBody>()!.Velocity.X < -0.9f);
        Assert.Equal(0, right.Get<RigidBody>()!.Velocity.X);
    }

    private SceneObject Limb(string name, SceneObject above, float y, int layer)
    {
        SceneObject limb = Child(name, above);
        (limb.Transform.LocalPosition, limb.Layer) = (new(0, y, 0), layer);
        limb.Add<BoxCollider>().Size = new(0.3f);
        limb.Add<RigidBody>();
        return limb;
    }

    private SceneObject Child(string name, SceneObject above)
    {
        SceneObject child = Engine.Scenes.Create(name);
        child.Transform.SetParent(above.Transform, keepWorld: false);
        return child;
    }
}
