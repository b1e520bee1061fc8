/*
 * Times one engine frame plus the writing of particle quads against a loop that does the same sums
 * on arrays. SetUp emits all particles at once, spreads their ages over the whole lifetime and
 * copies the starting places and velocities into the arrays. Frame runs the engine, begins the
 * painter and lets the renderer draw. PlainLoop ages, moves, sizes and colours each particle and
 * writes four corners for it.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Stage;
using Stage.Drawing;
using Stage.Particles;
using Stage.Platform;

namespace Lyrra.Benchmarks;

/// <summary>
/// A frame with 10,000 particles that fall, change colour and size, and are written as quads, beside a loop over plain arrays that
/// writes the same quads. Target: at most 4 times as long, and no allocation.
/// </summary>
[MemoryDiagnoser]
public class ParticleBenchmarks
{
    private const int Count = 10_000;
    /// <summary>
    /// Neighbouring particles are 100,000 / 10,000 = 10 s apart in age, which is hundreds of steps.
    /// The spread over the curves therefore hardly shifts while measuring.
    /// </summary>
    private const float Lifetime = 100_000, Gravity = 3, Step = 1 / 60f;

    private static readonly Curve _sizes = new(new CurveKey(0, 0), new CurveKey(0.3f, 1), new CurveKey(1, 0));
    private static readonly Gradient _colours = new(
        [new ColourKey(0, Colour.White), new ColourKey(0.4f, new Colour(1, 0.7f, 0.2f)), new ColourKey(1, new Colour(0.5f, 0, 0))],
        [new AlphaKey(0, 0), new AlphaKey(0.1f, 1), new AlphaKey(1, 0)]);

    private readonly Vector3[] _places = new Vector3[Count];
    private readonly Vector3[] _velocities = new Vector3[Count];
    private readonly float[] _ages = new float[Count];
    private readonly Vertex[] _vertices = new Vertex[Count * 4];
    private readonly Painter _painter = new(null!);
    private readonly Viewpoint _viewpoint = new();
    private Engine _engine = null!;
    private ParticleRenderer _renderer = null!;

    [GlobalSetup]
    public void SetUp()
    {
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        // A rate of 0 leaves the single Emit below as the source of particles.
        var system = _engine.Scenes.Create("fountain").Add<ParticleSystem>();
        (system.RateOverTime, system.MaxCount, system.StartLifetime, system.Gravity) = (0, Count, Lifetime, Gravity);
        (system.SizeOverLifetime, system.ColourOverLifetime, system.Space) = (_sizes, _colours, ParticleSpace.World);
        system.Emit(Count);
        var particles = new Particle[Count];
        system.CopyTo(particles);
        for (int i = 0; i < Count; i++)
        {
            // Even ages reach every part of the curve and the gradient: particle 5,000 starts at
            // 50,000 s, half its life. The array and the system get the same age, which CopyFrom
            // writes back below.
            _ages[i] = particles[i].Age = Lifetime * i / Count;
            (_places[i], _velocities[i]) = (particles[i].Position, particles[i].Velocity);
        }

        system.CopyFrom(particles);
        _renderer = system.SceneObject.Get<ParticleRenderer>()!;
        _viewpoint.Set(Matrix4x4.Identity);
        // One frame ahead of the measurement keeps the cost of first use out of it.
        Frame();
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    [Benchmark(Baseline = true)]
    public void PlainLoop()
    {
        for (int i = 0; i < Count; i++)
        {
            _ages[i] += Step;
            // Velocity changes before place, so the place already feels this step's gravity.
            _velocities[i].Y -= Gravity * Step;
            Vector3 place = _places[i] += _velocities[i] * Step;
            float age = _ages[i] / Lifetime, half = SizeAt(age) / 2;
            Colour32 colour = ColourAt(age);
            _vertices[i * 4] = new Vertex(new Vector3(place.X - half, place.Y - half, place.Z), colour, new Vector2(0, 0));
            _vertices[i * 4 + 1] = new Vertex(new Vector3(place.X - half, place.Y + half, place.Z), colour, new Vector2(0, 1));
            _vertices[i * 4 + 2] = new Vertex(new Vector3(place.X + half, place.Y + half, place.Z), colour, new Vector2(1, 1));
            _vertices[i * 4 + 3] = new Vertex(new Vector3(place.X + half, place.Y - half, place.Z), colour, new Vector2(1, 0));
        }
    }

    /// <summary>The curve and the gradient above, written out: the loop must not share the engine's own.</summary>
    private static float SizeAt(float age)
    {
        // The time within the current piece, rising from 0 to 1 until age 0.3 and falling back to
        // 0 at age 1. The line below eases it with a flat start and end: ages 0.15 and 0.65 both
        // give t = 0.5 and a size of 0.5.
        float t = age < 0.3f ? age / 0.3f : (1 - age) / 0.7f;
        return t * t * (3 - 2 * t);
    }

    private static Colour32 ColourAt(float age)
    {
        // Colour and alpha have their own keys and are worked out apart. At age 0.7, t is 0.5, so
        // red is 0.75 and green 0.35, while alpha is 0.3 / 0.9, a third.
        float t = age < 0.4f ? age / 0.4f : (age - 0.4f) / 0.6f;
        (float red, float green, float blue) = age < 0.4f
            ? (1, 1 - 0.3f * t, 1 - 0.8f * t)
            : (1 - 0.5f * t, 0.7f * (1 - t), 0.2f * (1 - t));
        float alpha = age < 0.1f ? age / 0.1f : (1 - age) / 0.9f;
        // Casting cuts off the fraction, so adding 0.5 rounds to the nearest: 0.75 * 255 = 191.25
        // becomes 191.
        return new Colour32((byte)(red * 255 + 0.5f), (byte)(green * 255 + 0.5f), (byte)(blue * 255 + 0.5f), (byte)(alpha * 255 + 0.5f));
    }

    [Benchmark]
    public Bounds Frame()
    {
        // Particles move before they are drawn, and the returned bounds give BenchmarkDotNet a
        // result to consume.
        _engine.Run(frames: 1);
        _painter.Begin(_viewpoint);
        _renderer.Draw(_painter, 0);
        return _renderer.Bounds;
    }
}
