using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Stage;
using Stage.Particles;

namespace CV.Praxel;

/// <summary>
/// Particles of several systems that play as one. They come from a pool, take some settings from definitions, and go back when the last of
/// them is gone.
/// </summary>
public class ComplexParticleSystem : ScriptBehaviour, IResetOnPool
{
    private readonly List<ParticleSystem> _systems = [];
    private readonly HashSet<string> _submitterParticleSystems = [];
    private readonly Dictionary<ParticleSystem, Original> _originals = [];
    private Action? _whenStopped;
    private SceneObject? _complexParticleSystemPrefab;
    private int _numberOfActiveParticleSystems;

    /// <summary>The one that starts the others.</summary>
    private ParticleSystem TopMost => _systems[0];

    /// <param name="vfxPrefab">The prefab that the object was made from. It goes back to that one's pool.</param>
    /// <param name="isDetached">Whether it goes back by itself.</param>
    public void Setup(SceneObject vfxPrefab, IReadOnlyList<ProtoUXVfx>? protoUXVfxs, bool isDetached)
    {
        _complexParticleSystemPrefab = vfxPrefab;
        if (isDetached) WatchForStop(_systems);
        foreach (ProtoUXVfx proto in protoUXVfxs ?? [])
        {
            bool isNamed = !string.IsNullOrEmpty(proto.GameObjectReference);
            foreach (ParticleSystem system in _systems)
            {
                if (isNamed ? system.Name == proto.GameObjectReference : system.SceneObject == SceneObject) Apply(proto, system);
            }
        }
    }

    /// <summary>Gives the template's settings back.</summary>
    public void Reset()
    {
        foreach ((ParticleSystem system, Original original) in _originals) original.Restore(system);
        _originals.Clear();
    }

    public void Play()
    {
        if (!TopMost.IsPlaying) TopMost.Play();
    }

    /// <param name="lifetime">Of each particle, in seconds.</param>
    public void Play(float lifetime)
    {
        TopMost.StartLifetime = lifetime;
        Play();
    }

    public void Stop()
    {
        TopMost.Stop();
        Release();
    }

    /// <summary>Lets the particles die out.</summary>
    public void FadeOutVfx()
    {
        // Systems that have stopped already won't report it again.
        WatchForStop([.. _systems.Where(static system => system.IsBusy(withChildren: false))]);
        foreach (ParticleSystem system in _systems)
        {
            Keep(system);
            system.Loop = false;
        }
        if (_numberOfActiveParticleSystems == 0) Release();
    }

    /// <summary>Calls back when the particles of the first system are gone.</summary>
    public void RegisterCleanup(Action callback)
    {
        TopMost.StopAction = StopAction.Callback;
        TopMost.SceneObject.GetEventDispatcher().OnParticleSystemStopped += callback;
    }

    protected override void WhenWoken()
    {
        SceneObject.GetAllBelow(_systems);
        if (_systems.Count == 0) throw new ArgumentNullException($"ComplexParticleSystem: {SceneObject.Name} must have at least one Particle System");
        foreach (ParticleSystem system in _systems)
        {
            foreach (SubEmitter emitter in system.SubEmitters)
            {
                if (emitter.System is { } below) _submitterParticleSystems.Add(below.Name);
            }
            system.UsesRealTime = true;
        }
    }

    private void WatchForStop(List<ParticleSystem> systems)
    {
        _whenStopped ??= WhenStopped;
        _numberOfActiveParticleSystems = 0;
        foreach (ParticleSystem system in systems)
        {
            if (_submitterParticleSystems.Contains(system.Name)) continue;
            _numberOfActiveParticleSystems++;
            system.StopAction = StopAction.Callback;
            OnEngineEventComponent relay = system.SceneObject.GetEventDispatcher();
            relay.OnParticleSystemStopped -= _whenStopped;
            relay.OnParticleSystemStopped += _whenStopped;
        }
    }

    private void WhenStopped()
    {
        if (--_numberOfActiveParticleSystems == 0) Release();
    }

    private void Release()
    {
        if (_complexParticleSystemPrefab is not null) PoolManager.Release(_complexParticleSystemPrefab, SceneObject);
    }

    private void Apply(ProtoUXVfx proto, ParticleSystem system)
    {
        Keep(system);
        if (proto.StartColorMode is { } mode)
        {
            system.StartColour = mode switch
            {
                nameof(ColourMode.TwoColors) => new ColourChoice(proto.StartColor.ToEngineColor(), proto.MaxStartColor.ToEngineColor()),
                nameof(ColourMode.Color) => proto.StartColor.ToEngineColor(),
                _ => throw new NotImplementedException($"StartColorMode {mode} is not supported"),
            };
        }
        if (proto.FrameOverTime > FixedPointNumber.Zero) system.TextureSheet.FrameOverTime = (float)proto.FrameOverTime;
        // A sheet that is shown as a whole has no row.
        if (system.TextureSheet.Row >= 0) system.TextureSheet.Row = proto.TextureSheetRowIndex;
    }

    private void Keep(ParticleSystem system) => _originals.TryAdd(
        system, new Original(system.Loop, system.StartColour, system.TextureSheet.FrameOverTime, system.TextureSheet.Row));

    private readonly record struct Original(bool Loop, ColourChoice StartColour, Amount FrameOverTime, int Row)
    {
        public void Restore(ParticleSystem system)
        {
            (system.Loop, system.StartColour) = (Loop, StartColour);
            (system.TextureSheet.FrameOverTime, system.TextureSheet.Row) = (FrameOverTime, Row);
        }
    }
}
