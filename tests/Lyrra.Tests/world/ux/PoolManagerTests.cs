using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Stage.Particles;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class PoolManagerTests : EngineTest
{
    private readonly SceneObject _coin = SceneObject.CreateTemplate("Coin");

    private SceneObject Holder => Engine.Scenes.Active.Tops.Single(top => top.Name == "_Coin_POOL_").SceneObject;

    [Fact]
    public void What_comes_back_first_is_used_first()
    {
        _coin.Add<Marked>();
        SceneObject a = PoolManager.Get(_coin), b = PoolManager.Get(_coin);
        Assert.Equal((false, 0, null), (Holder.IsActive, Holder.Transform.Children.Count, a.Transform.Parent));
        PoolManager.Release(_coin, a);
        PoolManager.Release(_coin, b.Transform);
        Assert.Equal((false, Holder.Transform, 1), (a.IsActive, a.Transform.Parent, a.Get<Marked>()!.Resets));
        Assert.Equal([a, b], [PoolManager.Get(_coin), PoolManager.Get(_coin, new SceneObject("hand").Transform)]);
        Assert.Equal((true, null, "hand"), (a.IsActive, a.Transform.Parent, b.Transform.Parent!.Name));
        Assert.Null(PoolManager.Get<ParticleSystem>(_coin));
    }

    [Fact]
    public void A_pool_is_filled_once_and_made_anew_when_it_is_gone()
    {
        var reset = new List<SceneObject>();
        PoolManager.Create(_coin, null, reset.Add, 3);
        PoolManager.Create(_coin, 5);
        Assert.Equal((3, 3), (Holder.Transform.Children.Count, reset.Count));
        SceneObject it = PoolManager.Get(_coin);
        Holder.DestroyNow();
        Assert.StartsWith("Unable to find a pool for", Assert.Throws<InvalidOperationException>(() => PoolManager.Release(_coin, it)).Message);
        PoolManager.Create(_coin, null, reset.Add, 1);
        PoolManager.Release(_coin, it);
        Assert.Equal((2, it), (Holder.Transform.Children.Count, reset[^1]));
    }

    [Fact]
    public void Elements_need_a_place_among_elements()
    {
        SceneObject button = SceneObject.CreateTemplate("Button", rectangle: true);
        PoolManager.RectTransformRoot = null;
        Assert.Equal(
            "Button must use a RectTransform parent", Assert.Throws<InvalidOperationException>(() => PoolManager.Get(button)).Message);
        PoolManager.RectTransformRoot = (RectTransform)new SceneObject("root", rectangle: true).Transform;
        PoolManager.Release(button, PoolManager.Get(button));
        Assert.IsType<RectTransform>(PoolManager.RectTransformRoot.Children.Single());
        PoolManager.RectTransformRoot = null;
    }

    [Fact]
    public void An_instance_goes_back_when_its_parent_goes()
    {
        SceneObject hand = new("hand"), other = new("other");
        SceneObject a = PoolManager.Get(_coin, hand.Transform, true), b = PoolManager.Get(_coin, hand.Transform, true);
        PoolManager.Release(_coin, b);
        Assert.Equal(b, PoolManager.Get(_coin, other.Transform));
        hand.DestroyNow();
        Assert.Equal((Holder.Transform, other.Transform), (a.Transform.Parent, b.Transform.Parent));

        // An object that was moved away and has served others since then stays with them.
        SceneObject former = new("former"), moved = PoolManager.Get(_coin, former.Transform, true);
        moved.Transform.SetParent(other.Transform);
        PoolManager.Release(_coin, moved);
        while (PoolManager.Get(_coin, other.Transform, true) != moved) { }
        former.DestroyNow();
        Assert.Equal(other.Transform, moved.Transform.Parent);

        SceneObject c = PoolManager.Get(_coin, other.Transform, true);
        Holder.DestroyNow();
        other.DestroyNow();
        Assert.False(c.IsAlive);
    }

    [Fact]
    public void Effects_take_settings_and_go_back_when_the_last_particle_is_gone()
    {
        SceneObject fire = SceneObject.CreateTemplate("Fire"), smoke = SceneObject.CreateTemplate("smoke", parent: fire);
        foreach (SceneObject part in (SceneObject[])[fire, smoke]) part.Add<ParticleSystem>().Loop = false;
        smoke.Get<ParticleSystem>()!.TextureSheet.Row = 0;
        ProtoUXVfx[] settings =
        [
            new() { StartColorMode = "Color", StartColor = CVColor.red },
            new() { GameObjectReference = "smoke", TextureSheetRowIndex = 2 },
        ];
        ComplexParticleSystem effect = PoolManager.GetVfx(fire, settings, null, true);
        ParticleSystem flames = effect.SceneObject.Get<ParticleSystem>()!, cloud = effect.Transform.Children[0].SceneObject.Get<ParticleSystem>()!;
        Assert.Equal((new Colour(1, 0, 0), -1, 2), (flames.StartColour.Colour, flames.TextureSheet.Row, cloud.TextureSheet.Row));

        effect.FadeOutVfx();
        flames.SceneObject.GetEventDispatcher().OnParticleSystemStopped!();
        Assert.True(effect.SceneObject.IsActive);
        cloud.SceneObject.GetEventDispatcher().OnParticleSystemStopped!();
        Assert.Equal((false, Colour.White, 0), (effect.SceneObject.IsActive, flames.StartColour.Colour, cloud.TextureSheet.Row));
        Assert.Same(effect, PoolManager.GetVfx(fire, null, null, false));
        Assert.Throws<NotImplementedException>(() => effect.Setup(fire, [new() { StartColorMode = "Loud" }], false));
    }

    [Fact]
    public void Particles_below_others_play_when_asked()
    {
        SceneObject fire = SceneObject.CreateTemplate("Fire"), smoke = SceneObject.CreateTemplate("smoke", parent: fire);
        foreach (SceneObject part in (SceneObject[])[fire, smoke]) part.Add<ParticleSystem>().PlayOnEnable = false;
        Assert.Equal((true, false), Play(PoolManager.PlayParticleSystem(fire)!));
        Assert.Equal((true, true), Play(PoolManager.PlayParticleSystem(fire, withChildren: true)!));

        static (bool, bool) Play(ParticleSystem flames) =>
            (flames.IsPlaying, flames.Transform.Children[0].SceneObject.Get<ParticleSystem>()!.IsPlaying);
    }

    private sealed class Marked : ScriptBehaviour, IResetOnPool
    {
        public int Resets { get; private set; }

        public void Reset() => Resets++;
    }
}
