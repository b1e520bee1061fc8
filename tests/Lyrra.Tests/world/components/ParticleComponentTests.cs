using System;
using System.Collections.Generic;
using System.Numerics;
using CV.Praxel;
using Source.Praxel.UX;
using Stage;
using Stage.Drawing;
using Stage.Particles;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class ParticleComponentTests : WidgetTest
{
    private const string Still = """ "ParticleSystem": { "startSpeed": 0, "startLifetime": 60, "rateOverTime": 0, "space": "World", "shape": { "kind": "Point" } } """;

    [Fact]
    public void Particles_seek_their_target_and_spread_on_the_way()
    {
        SceneObject made = Make($$""" "components": { {{Still}}, "ParticleSeekOptimizedWide": { "target": "#target", "halfTarget": "#half" } }, "children": [ { "id": "half", "transform": { "position": [1, 0, 0] } }, { "id": "target", "transform": { "position": [2, 0, 0] } } ] """);
        var system = made.Get<ParticleSystem>()!;
        Engine.Run(frames: 1);
        system.Emit(6);
        Engine.Run(frames: 20);
        var particles = new Particle[6];
        Assert.Equal(6, system.CopyTo(particles));
        Assert.Equal([0, 1, -1, 0, -1, 1], Array.ConvertAll(particles, particle => Math.Sign(particle.Velocity.Z)));
        Assert.All(particles, particle => Assert.True(particle.Velocity.X > 1));

        // No way to the half-way point: those before it are left alone.
        Vector3 before = particles[0].Velocity;
        made.Get<ParticleSeekOptimizedWide>()!.halfTarget!.Position = new Vector3(0, 0, 0);
        particles[0].Position.X = -1;
        system.CopyFrom(particles);
        Engine.Run(frames: 1);
        system.CopyTo(particles);
        Assert.Equal(before, particles[0].Velocity);
        Assert.All(particles, particle => Assert.True(float.IsFinite(particle.Velocity.LengthSquared())));
    }

    [Fact]
    public void All_who_wait_for_the_last_particle_are_told_once()
    {
        var told = new List<string>();
        SceneObject made = Make($$""" "components": { {{Still}} } """);
        var system = made.Get<ParticleSystem>()!;
        system.Emit(1);
        made.OnParticleSystemsDead(() => told.Add("first"), destroyOnComplete: false);
        made.OnParticleSystemsDead(() => told.Add("second"), destroyOnComplete: false);
        Engine.Run(frames: 3);
        Assert.Empty(told);
        system.StopAndClear();
        Engine.Run(frames: 3);
        Assert.Equal(["first", "second"], told);
        system.Emit(1);
        made.OnParticleSystemsDead(() => told.Add("third"), destroyOnComplete: true);
        Engine.Run(frames: 1);
        made.DestroyNow();
        Engine.Run(frames: 3);
        Assert.Equal(["first", "second", "third"], told);
    }

    /// <summary>A group that begins at half its alpha stands for what the particles have in the scene.</summary>
    [Theory]
    [InlineData("CanvasParticleController", 0.25f, 0.2f)]
    [InlineData("CanvasParticleController", 1, 0.4f)]
    [InlineData("CanvasGroupAlphaController", 0.25f, 0.4f)]
    public void Particles_fade_with_their_canvas(string controller, float alpha, float expected)
    {
        Write("tint.json", """{ "data": "Material", "fields": { "shader": "Particle", "colours": { "_TintColor": [1, 1, 1, 0.4] } } }""");
        SceneObject made = Make($$""" "rect": {}, "components": { "CanvasGroup": { "alpha": 0.5 }, "{{controller}}": {} }, "children": [ { "components": { "ParticleSystem": {}, "ParticleRenderer": { "sharedMaterials": ["tint"] } } } ] """);
        Engine.Run(frames: 1);
        if (made.Get<CanvasGroupAlphaController>() is { } fading) fading.alpha = expected;
        else made.Get<CanvasGroup>()!.Alpha = alpha;
        Engine.Run(frames: 1);
        Assert.Equal(expected, made.GetBelow<Renderer>()!.Material!.GetColour("_TintColor").A, 0.001f);
        if (made.Get<CanvasGroupAlphaController>() is not null) Assert.Equal(0.2f, made.Get<CanvasGroup>()!.Alpha, 0.001f);
    }
}
