/*
 * Steps the same hanging chains twice over: as scene objects with colliders and joints, and as
 * bodies made directly in a Jitter2 world. Each benchmark has its own setup, which builds the
 * chains from the top down, keeps the lowest limb of each and runs ten steps before measuring.
 * Every step then pushes those lowest limbs with the force from NextPush and advances the
 * simulation by 0.02 s. Sizes, distances and limits have to be changed in both setups for the
 * comparison to hold.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.Dynamics.Constraints;
using Stage;
using Stage.Physics;
using Stage.Platform;
using Solid = Jitter2.Dynamics.RigidBody;

namespace Lyrra.Benchmarks;

/// <summary>
/// A fixed step of 20 characters of 11 limbs that hang from above and are kept swinging, beside the simulation alone. Targets: at most 1.5 times
/// as long, and no allocation.
/// </summary>
[MemoryDiagnoser]
public class RagdollBenchmarks
{
    private const int Characters = 20, Limbs = 11;

    private static readonly Vector3 _size = new(0.1f, 0.3f, 0.1f);

    private readonly Stage.Physics.RigidBody[] _feet = new Stage.Physics.RigidBody[Characters];
    private readonly Solid[] _bareFeet = new Solid[Characters];
    private Engine _engine = null!;
    private World _world = null!;
    private int _step;

    [GlobalSetup(Target = nameof(Step))]
    public void SetUp()
    {
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        for (int character = 0; character < Characters; character++)
        {
            SceneObject above = _engine.Scenes.Create("anchor");
            // Chains hang 8 apart. Eleven limbs of 0.35 are 3.85 long, less than half of that, so
            // neighbours that swing towards each other don't meet.
            above.Transform.Position = new Vector3(character * 8, 0, 0);
            above.Add<Stage.Physics.RigidBody>().IsKinematic = true;
            for (int i = 0; i < Limbs; i++)
            {
                SceneObject limb = _engine.Scenes.Create("limb");
                limb.Transform.SetParent(above.Transform, keepWorld: false);
                // Each limb is a child of the one before, so the same local step of -0.35 lines
                // them up: the third lies 0.7 below the anchor.
                limb.Transform.LocalPosition = new Vector3(0, i == 0 ? 0 : -0.35f, 0);
                BoxCollider box = limb.Add<BoxCollider>();
                (box.Centre, box.Size) = (new(0, -0.175f, 0), _size);
                limb.Add<CharacterJoint>();
                above = limb;
            }

            // The last limb made is the foot. Only a collider and a joint were added by hand, so
            // this counts on a body having come with them.
            _feet[character] = above.Get<Stage.Physics.RigidBody>()!;
        }

        for (int i = 0; i < 10; i++) Step();
    }

    [GlobalSetup(Target = nameof(Bare))]
    public void SetUpBare()
    {
        _world = new World { SubstepCount = 4, BroadPhaseFilter = new Neighbours() };
        for (int character = 0; character < Characters; character++)
        {
            Solid above = _world.CreateRigidBody();
            above.MotionType = MotionType.Static;
            above.Position = new Vector3(character * 8, 0, 0);
            for (int i = 0; i < Limbs; i++)
            {
                Solid limb = _world.CreateRigidBody();
                // The box is 0.3 high in a spacing of 0.35, which leaves a gap of 0.05 between
                // limbs.
                limb.AddShape(new BoxShape(_size));
                limb.SetMassInertia(1);
                // A bare body is placed by its centre, half a spacing below its joint: for i = 2
                // the joint is at -0.7 and the centre at -0.875.
                limb.Position = new Vector3(character * 8, -0.175f - i * 0.35f, 0);
                limb.EnableCcd = true;
                // Remembers the body this limb hangs on, which is what Neighbours looks up.
                limb.Tag = above;
                // The socket holds the limb at its upper end. The cone then lets it swing by up to
                // 40 degrees and the last constraint lets it twist by 20 either way.
                _world.CreateConstraint<BallSocket>(above, limb).Initialize(new Vector3(character * 8, -i * 0.35f, 0));
                _world.CreateConstraint<ConeLimit>(above, limb).Initialize(Vector3.UnitY, AngularLimit.FromDegree(0, 40));
                _world.CreateConstraint<TwistAngle>(above, limb).Initialize(Vector3.UnitY, Vector3.UnitY, AngularLimit.FromDegree(-20, 20));
                above = limb;
            }

            _bareFeet[character] = above;
        }

        for (int i = 0; i < 10; i++) Bare();
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        // A run prepares only the engine or only the world, so the other is still null here.
        _engine?.Dispose();
        _world?.Dispose();
    }

    [Benchmark]
    public void Step()
    {
        Vector3 push = NextPush();
        foreach (Stage.Physics.RigidBody foot in _feet) foot.AddForce(push);
        _engine.Physics.Bodies.Step(0.02f);
    }

    [Benchmark(Baseline = true)]
    public void Bare()
    {
        Vector3 push = NextPush();
        foreach (Solid foot in _bareFeet) foot.AddForce(push);
        // One thread, so that the time doesn't depend on how work is shared among cores.
        _world.Step(0.02f, multiThread: false);
    }

    /// <summary>To one side for a second, then to the other.</summary>
    private Vector3 NextPush() => new(_step++ / 50 % 2 == 0 ? 20 : -20, 0, 5);

    /// <summary>Limbs that hang on each other don't collide.</summary>
    private sealed class Neighbours : IBroadPhaseFilter
    {
        /// <summary>
        /// True lets a pair go on to the collision test. A limb and the one it hangs on are refused
        /// whichever comes first, as the tag is compared both ways. Limbs further apart in the
        /// chain pass, and a pair with a proxy that isn't a body's shape is refused.
        /// </summary>
        public bool Filter(IDynamicTreeProxy a, IDynamicTreeProxy b) =>
            a is RigidBodyShape first && b is RigidBodyShape second && first.RigidBody!.Tag != second.RigidBody && second.RigidBody!.Tag != first.RigidBody;
    }
}
