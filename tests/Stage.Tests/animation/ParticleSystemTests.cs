/*
 * Runs particle systems through whole frames of the test engine and checks what is alive, where it
 * is and when the end is told. The constructor puts a listener and the system on one object; a
 * test then sets the system up, plays it or emits, runs frames and reads the particles back with
 * Read or First. Counts such as 1 + 123 are written so because the first frame after a start shows
 * the start and adds no time, and the others add 1/60 s each. Add brings each system into a known
 * state, and AddBelow hangs further ones under the first.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Stage.Particles;
using Xunit;

namespace Stage.Tests.Particles;

public class ParticleSystemTests : EngineTest
{
    private readonly Listener _listener;
    private readonly ParticleSystem _system;

    public ParticleSystemTests()
    {
        SceneObject owner = Engine.Scenes.Create("fire");
        _listener = owner.Add<Listener>();
        _system = Add(owner);
    }

    /// <summary>
    /// At 10 particles a second that live 1 s, 2.05 s leave those born from 1.1 to 2.0 s, which is
    /// 10. Stop only ends the births: 50 frames later, at 2.88 s, those of 1.9 and 2.0 s are left,
    /// and the end is told once they have died too.
    /// </summary>
    [Fact]
    public void Particles_come_at_their_rate_and_the_end_is_told_once()
    {
        _system.StopAction = StopAction.Callback;
        _system.Play();
        Engine.Run(frames: 1 + 123);
        Assert.Equal((10, true), (_system.ParticleCount, _system.IsPlaying));
        _system.Stop();
        Engine.Run(frames: 50);
        Assert.Equal((2, true, 0), (_system.ParticleCount, _system.IsBusy(), _listener.Ends));
        Engine.Run(frames: 30);
        Assert.Equal((0, false, 1), (_system.ParticleCount, _system.IsBusy(), _listener.Ends));
        _system.Play();
        // Clearing before a frame has run still counts as an end, so the listener gets its second
        // call.
        _system.StopAndClear();
        Engine.Run(frames: 2);
        Assert.Equal(2, _listener.Ends);
    }

    /// <summary>Bursts at 0 and 0.5 s of a system that lasts 1 s and waits for 0.25 s.</summary>
    [Theory]
    [InlineData(false, 0.2f, 0, true)]
    [InlineData(false, 0.25f, 3, true)]
    [InlineData(false, 0.8f, 7, true)]
    [InlineData(false, 3, 7, false)]
    [InlineData(true, 1.25f, 10, true)]
    [InlineData(true, 3, 21, true)]
    public void Bursts_come_in_each_pass(bool loop, float seconds, int count, bool isPlaying)
    {
        (_system.Loop, _system.Duration, _system.StartDelay, _system.RateOverTime, _system.StartLifetime) = (loop, 1, 0.25f, 0, 100);
        // The delay counts once, so looped passes begin at 0.25, 1.25 and 2.25 s. That makes 3 + 4
        // + 3 = 10 at 1.25 s and three passes of 7 at 3 s. The lifetime of 100 s keeps the count a
        // plain sum of births.
        _system.Bursts = [new Burst(0, 3), new Burst(0.5f, 4)];
        _system.Play();
        Engine.Run(frames: 1 + (long)MathF.Round(seconds * 60));
        Assert.Equal((count, isPlaying), (_system.ParticleCount, _system.IsPlaying));
    }

    /// <summary>
    /// After 1 s the height is 4 - 10 / 2 = -1 and the speed 4 - 10 = -6. The second run covers
    /// that second in four steps of 15 / 60 = 0.25 s, so the flight must not depend on the length
    /// of a step, as a plain sum of speeds would.
    /// </summary>
    [Fact]
    public void What_is_started_stands_for_one_picture_and_then_flies_the_same_way_at_any_frame_rate()
    {
        (_system.RateOverTime, _system.StartSpeed, _system.Gravity, _system.StartLifetime) = (0, 4, 10, 5);
        _system.Emit(1);
        Engine.Run(frames: 1);
        Assert.Equal(Vector3.Zero, First().Position);
        Engine.Run(frames: 60);
        Vector3 slow = First().Position;
        Assert.Equal(-1, slow.Y, 3);
        Assert.Equal(-6, First().Velocity.Y, 3);

        _system.StopAndClear();
        _system.SimulationSpeed = 15;
        _system.Emit(1);
        Engine.Run(frames: 5);
        Assert.Equal(slow.Y, First().Position.Y, 3);
    }

    /// <summary>
    /// 240 a second are 4 in a frame, in which the system moves by 0.4. Births must be spread over
    /// that way to lie 0.1 apart; placed where the frame ends, they would lie in five heaps of
    /// four.
    /// </summary>
    [Fact]
    public void Streams_are_even_though_frames_are_not()
    {
        (_system.Space, _system.RateOverTime, _system.StartSpeed, _system.StartLifetime) = (ParticleSpace.World, 240, 0, 5);
        _system.Play();
        Engine.Run(frames: 1);
        for (int i = 0; i < 5; i++)
        {
            _system.Transform.Position += new Vector3(0.4f, 0, 0);
            Engine.Run(frames: 1);
        }

        float[] places = [.. Read().Select(particle => particle.Position.X).Order()];
        Assert.Equal(20, places.Length);
        for (int i = 0; i < places.Length; i++) Assert.Equal(0.1f * (i + 1), places[i], 3);
    }

    /// <summary>
    /// Standing still yields nothing, and a jump of 3 units at 2 a unit yields 6, one for every 0.5
    /// of the way. The places are compared unsorted, so particles must be read in the order of
    /// their birth.
    /// </summary>
    [Fact]
    public void Particles_come_along_the_way_of_their_system()
    {
        (_system.Space, _system.RateOverTime, _system.RateOverDistance, _system.StartSpeed) = (ParticleSpace.World, 0, 2, 0);
        _system.Play();
        Engine.Run(frames: 20);
        Assert.Equal(0, _system.ParticleCount);
        _system.Transform.Position = new Vector3(0, 3, 0);
        Engine.Run(frames: 1);
        Assert.Equal([0.5f, 1, 1.5f, 2, 2.5f, 3], Read().Select(particle => MathF.Round(particle.Position.Y, 3)));
    }

    /// <summary>
    /// The particle is born before system and ship move, and rises for 0.5 s. In world space and in
    /// that of the unscaled ship it takes on the scale of 2 as speed and size; in local space it
    /// keeps 1 and the transform doubles it, so the height is 1 in all three cases.
    /// </summary>
    [Theory]
    [InlineData(ParticleSpace.Local, 5, 1)]
    [InlineData(ParticleSpace.World, 0, 2)]
    [InlineData(ParticleSpace.Custom, 7, 2)]
    public void Particles_move_with_their_space(ParticleSpace space, float x, float speed)
    {
        SceneObject ship = Engine.Scenes.Create("ship");
        (_system.Space, _system.CustomSpace, _system.RateOverTime, _system.StartSpeed) = (space, ship.Transform, 0, 1);
        _system.Transform.LocalScale = new Vector3(2);
        _system.Emit(1);
        _system.Transform.Position = new Vector3(5, 0, 0);
        ship.Transform.Position = new Vector3(7, 0, 0);
        Engine.Run(frames: 31);
        Particle particle = First();
        Assert.Equal((speed, speed), (particle.Velocity.Y, particle.Size));
        Bounds seen = _system.SceneObject.Get<ParticleRenderer>()!.Bounds;
        Assert.True(Vector3.Distance(new Vector3(x, 1, 0), seen.Centre) < 0.001f, seen.ToString());
    }

    [Fact]
    public void Sub_emitters_follow_particles_and_burst_where_they_die()
    {
        ParticleSystem trail = AddBelow("trail"), burst = AddBelow("burst");
        foreach (ParticleSystem sub in (ParticleSystem[])[trail, burst])
            (sub.Space, sub.StartSpeed, sub.StartLifetime, sub.RateOverTime) = (ParticleSpace.World, 0, 0.5f, 20);
        burst.Bursts = [new Burst(0, 5), new Burst(1, 2)];
        _system.SubEmitters =
        [
            new SubEmitter { System = trail, When = SubEmitterMoment.Birth },
            new SubEmitter { System = burst, When = SubEmitterMoment.Death },
        ];
        (_system.StartSpeed, _system.StopAction, _system.RateOverTime) = (2, StopAction.Callback, 0);
        _system.Emit(1);
        trail.Play();
        // The trail gets 20 * 0.5 = 10 particles, the first after 0.05 s and so at a height of
        // 0.1. Its own Play has no effect while it is a sub-emitter.
        Engine.Run(frames: 1 + 30);
        Assert.Equal((10, 0, false), (trail.ParticleCount, burst.ParticleCount, trail.IsPlaying));
        Assert.Equal(0.1f, Read(trail)[0].Position.Y, 3);
        // The particle dies after 1 s at a height of 2. Its death sets off both bursts at once, 5
        // + 2, without waiting for the second one's time. The end isn't told before the particles
        // of the systems below are gone as well.
        Engine.Run(frames: 40);
        Assert.Equal((0, 7, 0), (_system.ParticleCount, burst.ParticleCount, _listener.Ends));
        Assert.All(Read(burst), particle => Assert.Equal(2, particle.Position.Y, 3));
        Engine.Run(frames: 40);
        Assert.Equal((0, 1, false), (burst.ParticleCount, _listener.Ends, _system.IsBusy()));
    }

    /// <summary>
    /// The assignment that would close a circle is refused: the array stays empty and one message
    /// is logged. Once the first link is taken away, the lower system is no sub-emitter any more
    /// and Play can start it.
    /// </summary>
    [Fact]
    public void No_system_follows_itself()
    {
        ParticleSystem below = AddBelow("below");
        _system.SubEmitters = [new SubEmitter { System = below }];
        below.SubEmitters = [new SubEmitter { System = _system }];
        Assert.Equal((1, 0), (_system.SubEmitters.Length, below.SubEmitters.Length));
        Assert.Contains("'fire' can't be a sub-emitter of 'below'", Assert.Single(TakeLog()), StringComparison.Ordinal);
        _system.SubEmitters = [];
        below.Play();
        Assert.True(below.IsPlaying);
    }

    [Fact]
    public void Orders_reach_the_systems_below_or_one_alone()
    {
        ParticleSystem below = AddBelow("below");
        _system.Play(withChildren: false);
        Assert.Equal((true, false), (_system.IsPlaying, below.IsPlaying));
        _system.Play();
        Engine.Run(frames: 31);
        _system.Pause();
        Engine.Run(frames: 60);
        Assert.Equal((5, 5, false, true), (_system.ParticleCount, below.ParticleCount, below.IsPlaying, below.IsBusy()));
        // Only the upper system loses its state. The next Play begins it anew, with 1 particle
        // after 0.1 s, while the paused one below goes on from 0.5 s and gets its sixth at 0.6 s.
        _system.StopAndClear(withChildren: false);
        Assert.Equal((false, true), (_system.IsBusy(withChildren: false), _system.IsBusy()));
        _system.Play();
        Engine.Run(frames: 7);
        Assert.Equal((1, 6), (_system.ParticleCount, below.ParticleCount));
    }

    /// <summary>
    /// Speeds are drawn between 1 and 9, so equal runs show that the seed is applied afresh at each
    /// activation. Switching the object off clears the particles but isn't told as an end.
    /// </summary>
    [Fact]
    public void Activating_an_object_again_begins_anew_with_the_same_seed()
    {
        (_system.PlayOnEnable, _system.Seed, _system.StartSpeed, _system.StopAction) = (true, 7, new Amount(1, 9), StopAction.Callback);
        SceneObject owner = _system.SceneObject;
        var runs = new List<Particle[]>();
        for (int run = 0; run < 2; run++)
        {
            owner.SetActive(false);
            Assert.Equal((0, false), (_system.ParticleCount, _system.IsBusy()));
            owner.SetActive(true);
            Engine.Run(frames: 40);
            runs.Add(Read());
        }

        Assert.Equal(6, runs[0].Length);
        Assert.Equal(runs[0], runs[1]);
        Assert.NotEqual(runs[0][0].Velocity.Length(), runs[0][1].Velocity.Length());
        Assert.Equal(0, _listener.Ends);
    }

    [Theory]
    [InlineData(StopAction.None, true, true)]
    [InlineData(StopAction.Disable, true, false)]
    [InlineData(StopAction.Destroy, false, false)]
    public void The_end_can_put_the_object_away(StopAction action, bool isAlive, bool isActive)
    {
        SceneObject owner = _system.SceneObject;
        (_system.StopAction, _system.Loop, _system.Duration) = (action, false, 0.5f);
        _system.Play();
        // The last particle is born at 0.5 s and dies at 1.5 s, which is 90 frames; one more
        // leaves room for the action.
        Engine.Run(frames: 1 + 91);
        Assert.Equal((isAlive, isActive), (owner.IsAlive, owner.IsActive));
    }

    [Fact]
    public void Callers_can_change_living_particles()
    {
        (_system.MaxCount, _system.RateOverTime, _system.StartSpeed) = (4, 0, 0);
        _system.Emit(9);
        Engine.Run(frames: 1);
        var buffer = new Particle[6];
        Assert.Equal((4, 2), (_system.CopyTo(buffer), _system.CopyTo(buffer.AsSpan(0, 2))));
        buffer[1].Velocity = new Vector3(6, 0, 0);
        // CopyFrom replaces what lives: four particles become the two passed here, in their order.
        // The first has a speed of 6 and moves by 1 in 10 frames.
        _system.CopyFrom(buffer.AsSpan(1, 2));
        Engine.Run(frames: 10);
        Assert.Equal([1, 0], Read().Select(particle => MathF.Round(particle.Position.X, 3)));
    }

    /// <summary>
    /// An endless rate has to stop at MaxCount, while a lifetime of 0 or a rate that is no number
    /// yields nothing. The negative duration and the huge speed must not keep a frame busy without
    /// end.
    /// </summary>
    [Theory]
    [InlineData(float.PositiveInfinity, 0, 0)]
    [InlineData(float.PositiveInfinity, 1, 20)]
    [InlineData(float.NaN, 1, 0)]
    public void Mad_numbers_hold_up_no_frame(float rate, float lifetime, int count)
    {
        (_system.RateOverTime, _system.StartLifetime, _system.MaxCount, _system.Duration) = (rate, lifetime, 20, -1);
        _system.SimulationSpeed = 1e9f;
        ParticleSystem trail = AddBelow("trail");
        (trail.RateOverTime, trail.StartLifetime) = (rate, lifetime);
        _system.SubEmitters = [new SubEmitter { System = trail }];
        _system.Play();
        Engine.Run(frames: 3);
        Assert.Equal(count, _system.ParticleCount);
    }

    [Fact]
    public void Bursts_and_flights_allocate_nothing()
    {
        ParticleSystem sparks = AddBelow("sparks");
        (sparks.RateOverTime, sparks.Bursts) = (0, [new Burst(0, 20)]);
        _system.SubEmitters = [new SubEmitter { System = sparks, When = SubEmitterMoment.Death }];
        (_system.RateOverTime, _system.SizeOverLifetime, _system.VelocityOverLifetime) = (60, Curve.Straight(0, 1, 1, 0), new AmountVector(1, 2, 3));
        _system.Play();
        // These frames let buffers grow and code be compiled, which allocates. By now particles
        // die steadily and set off sparks, so the measured frames cover births, deaths and bursts.
        Engine.Run(frames: 300);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Engine.Run(frames: 100);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>
    /// Turned by 90 degrees about Z, the system's Y points to -X and its X to Y. In 0.5 s the
    /// velocity makes 3 * 0.5 = 1.5 along -X, and the force 2 * 0.25 / 2 = 0.25 along Y with a
    /// speed of 1.
    /// </summary>
    [Fact]
    public void What_changes_over_lifetime_follows_the_axes_of_the_system()
    {
        (_system.RateOverTime, _system.StartSpeed, _system.Space) = (0, 0, ParticleSpace.World);
        _system.Transform.EulerAngles = new Vector3(0, 0, 90);
        _system.VelocityOverLifetime = new AmountVector(0, 3, 0);
        _system.ForceOverLifetime = new AmountVector(2, 0, 0);
        _system.RotationOverLifetime = 90;
        _system.Emit(1);
        Engine.Run(frames: 1 + 30);
        Particle particle = First();
        Assert.True(Vector3.Distance(new Vector3(-1.5f, 0.25f, 0), particle.Position) < 0.001f, particle.Position.ToString());
        Assert.Equal((45, 1), (MathF.Round(particle.Rotation, 2), MathF.Round(particle.Velocity.Y, 3)));
    }

    [Fact]
    public void Dead_systems_read_as_nothing_and_drop_what_is_written()
    {
        _system.Play();
        _system.SceneObject.DestroyNow();
        _system.StartColour = Colour.White;
        _system.Play();
        _system.Emit(3);
        Assert.Equal((default, false, false, 0), (_system.StartColour.Colour, _system.IsPlaying, _system.IsBusy(), _system.ParticleCount));
    }

    private static Particle[] Read(ParticleSystem system)
    {
        var particles = new Particle[system.ParticleCount];
        system.CopyTo(particles);
        return particles;
    }

    private static ParticleSystem Add(SceneObject owner)
    {
        var system = owner.Add<ParticleSystem>();
        // Adding the component may already have started it, so it is emptied before the settings
        // below. The point shape puts births exactly on the system, which the checks of places
        // rely on.
        system.StopAndClear();
        (system.PlayOnEnable, system.StartLifetime, system.Shape.Kind) = (false, 1, ShapeKind.Point);
        return system;
    }

    private ParticleSystem AddBelow(string name)
    {
        SceneObject below = Engine.Scenes.Create(name);
        below.Transform.SetParent(_system.Transform);
        return Add(below);
    }

    private Particle[] Read() => Read(_system);

    private Particle First() => Read()[0];

    private sealed class Listener : ScriptBehaviour
    {
        public int Ends;

        protected override void WhenParticlesEnded() => Ends++;
    }
}
