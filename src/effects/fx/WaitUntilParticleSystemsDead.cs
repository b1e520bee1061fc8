using System;
using System.Collections.Generic;
using Stage;
using Stage.Particles;

namespace Source.Praxel.UX;

/// <summary>Tells when the last particle of its object is gone.</summary>
public class WaitUntilParticleSystemsDead : ScriptBehaviour
{
    private readonly List<ParticleSystem> _particleSystems = [];

    /// <summary>Each is called once, at the latest when the object is destroyed.</summary>
    private Action? _onComplete;
    private bool _destroyOnComplete;
    private bool _isRunning = true;
    private bool _isWatched;

    /// <summary>Adds a callback for the end of the particles. Earlier ones are called, too.</summary>
    public void Setup(Action? onComplete, bool destroyOnComplete)
    {
        _onComplete += onComplete;
        _destroyOnComplete |= destroyOnComplete;
        _isRunning = true;
        if (_isWatched) return;
        _isWatched = true;
        SceneObject.Destroyed += Complete;
    }

    protected override void WhenWoken() => SceneObject.GetAllBelow(_particleSystems);

    protected override void AfterFrame()
    {
        if (!_isRunning || _particleSystems.Exists(static system => system.IsAlive && system.IsBusy())) return;
        _isRunning = false;
        bool destroys = _destroyOnComplete;
        _destroyOnComplete = false;
        Complete();
        if (destroys) SceneObject.Destroy();
    }

    private void Complete()
    {
        Action? waiting = _onComplete;
        _onComplete = null;
        Guarded.Raise(waiting);
    }
}
