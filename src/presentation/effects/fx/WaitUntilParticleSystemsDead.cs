using System;
using System.Collections.Generic;
using Stage;
using Stage.Particles;

namespace Source.Praxel.UX;

/// <summary>Tells when the last particle of its object is gone.</summary>
public class WaitUntilParticleSystemsDead : ScriptBehaviour
{
    private readonly List<ParticleSystem> _particleSystems = [];
    private Action? _onComplete;
    private bool _destroyOnComplete;
    private bool _isRunning = true;

    public void Setup(Action? onComplete_, bool destroyOnComplete_) =>
        (_onComplete, _destroyOnComplete, _isRunning) = (onComplete_, destroyOnComplete_, true);

    protected override void WhenWoken() => SceneObject.GetAllBelow(_particleSystems);

    protected override void AfterFrame()
    {
        if (!_isRunning || _particleSystems.Exists(static system => system.IsAlive && system.IsBusy())) return;
        _isRunning = false;
        _onComplete?.Invoke();
        if (_destroyOnComplete) SceneObject.Destroy();
    }
}
