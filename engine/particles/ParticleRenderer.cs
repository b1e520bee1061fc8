using System;
using System.Numerics;
using Stage.Drawing;

namespace Stage.Particles;

/// <summary>Shows the particles of the system on its object, each as a textured quad.</summary>
public sealed class ParticleRenderer : Renderer
{
    public ParticleRenderer() => SharedMaterial = Engine.Running?.Drawn.ParticleMaterial;

    [Authored]
    public QuadFacing Facing { get => Read(field); set => Change(ref field, value); }

    /// <summary>How much longer a stretched quad gets with each unit of speed.</summary>
    [Authored]
    public float Stretch { get => Read(field); set => Change(ref field, value); } = 0.1f;

    public override Bounds Bounds
    {
        get
        {
            if (System is not { } system) return default;
            Bounds bounds = Measure(system);
            return system.SpaceOfParticles is { } space ? bounds.Moved(space.LocalToWorld) : bounds;
        }
    }

    public override Bounds LocalBounds => IsAlive ? Bounds.Moved(Transform.WorldToLocal) : default;

    internal override int PartCount => System is { ParticleCount: > 0 } ? 1 : 0;

    private ParticleSystem? System => SceneObject.Get<ParticleSystem>();

    internal override void Draw(Painter painter, int part)
    {
        ParticleSystem system = System!;
        Transform? space = system.SpaceOfParticles;
        Matrix4x4 toWorld = space?.LocalToWorld ?? Matrix4x4.Identity;
        float scale = space is null ? 1 : Surroundings.ScaleOf(space);
        (Gradient? colours, Curve? sizes) = (system.ColourOverLifetime, system.SizeOverLifetime);
        TextureSheet sheet = system.TextureSheet;
        (QuadFacing facing, float stretch, bool isWhole) = (Facing, Stretch, sheet.IsWhole);
        Vector3 right = facing == QuadFacing.Flat ? Transform.Right : painter.Viewpoint.Right;
        Vector3 up = facing == QuadFacing.Flat ? Transform.Up : painter.Viewpoint.Up;
        Vector3 forward = painter.Viewpoint.Forward;
        var picture = new Rect(0, 0, 1, 1);
        foreach (ref readonly Particle particle in system.Particles)
        {
            float age = particle.Age / particle.Lifetime, half = particle.Size * scale / 2;
            if (sizes is not null) half *= sizes.Evaluate(age);
            Colour32 colour = colours is null ? particle.Colour : particle.Colour * colours.Evaluate(age);
            if (!isWhole) picture = sheet.At(age, particle.Chance);
            (Vector3 x, Vector3 y) = (right * half, up * half);
            if (facing == QuadFacing.Stretched)
            {
                Vector3 flight = Vector3.TransformNormal(particle.Velocity, toWorld);
                Vector3 ahead = flight - forward * Vector3.Dot(flight, forward);
                float speed = ahead.Length();
                if (speed > 0)
                {
                    y = ahead * ((half + speed * stretch / 2) / speed);
                    x = Vector3.Cross(forward, ahead) * (-half / speed);
                }
            }
            else if (particle.Rotation != 0)
            {
                (float sine, float cosine) = MathF.SinCos(particle.Rotation * (MathF.PI / 180));
                (x, y) = (x * cosine + y * sine, y * cosine - x * sine);
            }

            Vector3 centre = Vector3.Transform(particle.Position, toWorld);
            Span<Vertex> corners = painter.AddQuad();
            corners[0] = new Vertex(centre - x - y, colour, picture.Min);
            corners[1] = new Vertex(centre - x + y, colour, new Vector2(picture.X, picture.Y + picture.Height));
            corners[2] = new Vertex(centre + x + y, colour, picture.Max);
            corners[3] = new Vertex(centre + x - y, colour, new Vector2(picture.X + picture.Width, picture.Y));
        }
    }

    /// <summary>In the space of the particles. Every quad fits in, however it stands.</summary>
    private Bounds Measure(ParticleSystem system)
    {
        ReadOnlySpan<Particle> particles = system.Particles;
        if (particles.IsEmpty) return new Bounds(system.SpaceOfParticles is null ? Transform.Position : Vector3.Zero, Vector3.Zero);
        Vector3 min = particles[0].Position, max = min;
        float largest = 0, fastest = 0;
        foreach (ref readonly Particle particle in particles)
        {
            min = Vector3.Min(min, particle.Position);
            max = Vector3.Max(max, particle.Position);
            largest = MathF.Max(largest, particle.Size);
            fastest = MathF.Max(fastest, particle.Velocity.LengthSquared());
        }

        if (system.SizeOverLifetime is { } sizes) largest *= sizes.Highest;
        if (Facing == QuadFacing.Stretched) largest += MathF.Sqrt(fastest) * Stretch;
        const float diagonal = 1.42f;
        var margin = new Vector3(largest * diagonal);
        return Bounds.FromCorners(min - margin / 2, max + margin / 2);
    }
}

/// <summary>How the picture of a particle stands.</summary>
public enum QuadFacing
{
    /// <summary>Particles face the camera.</summary>
    Camera,
    /// <summary>Particles face the camera and are drawn out along the way that they fly, their upper side to the front.</summary>
    Stretched,
    /// <summary>Particles lie in the plane of their system's x and y.</summary>
    Flat,
}
