using System;
using System.Collections.Generic;
using CV.Core;
using CV.Core.CollectionPool;
using CV.Engine;
using Stage;

namespace CV.Praxel;

/// <summary>Plays the sounds of one object, and knows those that run by the ids that scripts gave them.</summary>
public class SoundEffectHandler : IScriptInspectable
{
    private static readonly ScriptMembers<SoundEffectHandler> _members = new ScriptMembers<SoundEffectHandler>()
        .Settable("ael_path", handler => handler.AELPath, (handler, path) => handler.AELPath = path);

    private readonly SceneObject? _gameObject;
    private readonly Dictionary<string, List<uint>> _soundPlaybackIdsById = [];
    private object?[]? _kept;

    public SoundEffectHandler()
    {
    }

    /// <param name="gameObject">Makes the sounds; the application's own emitter where there is none.</param>
    /// <param name="switchGroups">The value of each group of sounds that is switched.</param>
    public SoundEffectHandler(SceneObject? gameObject, IReadOnlyDictionary<string, string>? switchGroups, string? eventLibraryName)
    {
        _gameObject = gameObject;
        if (gameObject is { IsAlive: true } && switchGroups is not null)
        {
            foreach ((string group, string value) in switchGroups) CVAudioManager.SetSwitch(group, value, gameObject);
        }
        if (!string.IsNullOrEmpty(eventLibraryName)) AELPath = eventLibraryName;
    }

    /// <summary>Null while it is loading, and where the path names none.</summary>
    public AudioEventLibrary? EventLibrary { get; private set; }

    /// <summary>Where the library of the object's sound events is.</summary>
    public string? AELPath
    {
        get;
        set
        {
            field = value;
            if (string.IsNullOrEmpty(value)) EventLibrary = null;
            else LoadLibrary(value);
        }
    }

    /// <summary>Takes over what another handler plays, so that its sounds can still be stopped.</summary>
    public void TakeOver(SoundEffectHandler? other)
    {
        if (other is null || other == this) return;
        foreach ((string id, List<uint> playing) in other._soundPlaybackIdsById) _soundPlaybackIdsById.GetOrCreate(id).AddRange(playing);
        other._soundPlaybackIdsById.Clear();
        other._heir = this;
    }

    /// <summary>Gives the number under which the sound plays, or 0. One without an id can't be stopped.</summary>
    /// <param name="callback">Called once: when the sound is over, or at once where nothing plays.</param>
    public uint PlaySound(string? id, string? name, Action? callback = null)
    {
        if (string.IsNullOrEmpty(name))
        {
            callback?.Invoke();
            return 0;
        }
        uint playing = CVAudioManager.PostEvent(name, _gameObject, ended =>
        {
            if (ended != 0) Forget(id, ended);
            callback?.Invoke();
        });
        if (playing != 0 && !string.IsNullOrEmpty(id)) _soundPlaybackIdsById.GetOrCreate(id).Add(playing);
        return playing;
    }

    /// <summary>Stops the sounds of one id, or all that have one.</summary>
    /// <param name="fadeDuration">In milliseconds.</param>
    public void StopSound(string? soundId = null, int fadeDuration = 0)
    {
        if (string.IsNullOrEmpty(soundId))
        {
            using Pool<List<string>>.Returner _ = ListPool<string>.Use(_soundPlaybackIdsById.Keys, out List<string> ids);
            foreach (string id in ids) StopSound(id, fadeDuration);
        }
        else if (_soundPlaybackIdsById.Remove(soundId, out List<uint>? playing))
        {
            foreach (uint sound in playing) CVAudioManager.StopPlayingID(sound, fadeDuration);
        }
    }

    public bool ScriptTryGet(object? key, out object? result) => _members.TryGet(this, ref _kept, key, out result);

    private SoundEffectHandler? _heir;

    private void LoadLibrary(string path) => EffectAssets.Load<AudioEventLibrary>(path, path, library =>
    {
        if (library is null || AELPath != path) return;
        library.AssetName = path;
        EventLibrary = library;
    });

    private void Forget(string? id, uint sound)
    {
        if (_heir is not null) _heir.Forget(id, sound);
        else if (id is not null && _soundPlaybackIdsById.TryGetValue(id, out List<uint>? playing) && playing.Remove(sound) && playing.Count == 0)
            _soundPlaybackIdsById.Remove(id);
    }
}
