using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Stage;
using Stage.Animation;
using Stage.Particles;

namespace CV.Praxel;

/// <summary>Plays a particle effect at the speed of a clock, lets it follow an object, and ends it when its particles are gone.</summary>
public class CVParticleSystem : ScriptBehaviour
{
    /// <summary>In seconds.</summary>
    private const float CheckInterval = 0.5f;

    private static readonly Action<CVParticleSystem> _updateRate = static effect => effect.UpdateRate();

    private readonly List<ParticleSystem> _particleSystems = [];
    private CallbackToken? _token;
    private float _lastAutoDestroyCheck;
    private bool _isFading;

    /// <summary>How fast it plays.</summary>
    public IBindable<FixedPointNumber>? Rate
    {
        get;
        set
        {
            field?.OnChange?.Remove(this, _updateRate);
            field = value;
            field?.OnChange?.Add(this, _updateRate);
            UpdateRate();
        }
    }

    public FXEffect.Loop Loop
    {
        get;
        set
        {
            field = value;
            UpdateLoop();
        }
    } = FXEffect.Loop.Default;

    /// <summary>Fires when the effect goes, whatever ends it.</summary>
    public CallbackToken Token
    {
        get
        {
            if (_token is null) SceneObject.Destroyed += (_token = new CallbackToken()).Invoke;
            return _token;
        }
    }

    public SceneObject? Follow { get; set; }

    /// <summary>Whether only a stop ends it. Sub-emitters end with the system that has them.</summary>
    public bool IsEndless => _particleSystems.Count == 0 || _particleSystems
        .Except(_particleSystems.SelectMany(static system => system.SubEmitters).Select(static sub => sub.System)).Any(static system => system!.Loop);

    /// <summary>Lets the particles die out, and what moves them stand still.</summary>
    public void FadeOut()
    {
        _isFading = true;
        FXManager.SetAllParticleSystemsLoopValue(SceneObject, false);
        foreach (ClipPlayer player in SceneObject.DepthFirstPreTraversal<ClipPlayer>(includeInactive: true)) player.Stop();
    }

    protected override void WhenWoken()
    {
        SceneObject.GetAllBelow(_particleSystems);
        _lastAutoDestroyCheck = Time.Now;
        UpdateLoop();
        UpdateRate();
    }

    /// <summary>Follows the target when everything else stands where the frame shows it, and ends with the last particle.</summary>
    protected override void AfterFrame()
    {
        // A body that went back to its pool belongs to another object the next time.
        if (_isFading && Follow is { IsActiveInHierarchy: false }) Follow = null;
        if (Follow is { IsAlive: true } followed) Transform.Position = followed.Transform.Position;
        if (_particleSystems.Count == 0 || Time.Now - _lastAutoDestroyCheck < CheckInterval) return;
        _lastAutoDestroyCheck = Time.Now;
        if (!_particleSystems.Exists(static system => system.IsAlive && system.IsBusy())) SceneObject.Destroy();
    }

    private void UpdateRate()
    {
        foreach (ParticleSystem system in _particleSystems) system.SimulationSpeed = Rate is null ? 1 : (float)Rate.Get();
    }

    private void UpdateLoop()
    {
        if (Loop == FXEffect.Loop.Default) return;
        foreach (ParticleSystem system in _particleSystems) system.Loop = Loop == FXEffect.Loop.True;
    }
}
