using System;
using System.Collections.Generic;

namespace Stage.Sound;

/// <summary>All voices, as the main thread sees them.</summary>
internal sealed class Voices(Mixer mixer)
{
    /// <summary>The most important first: by priority, then by loudness, then the earlier ones.</summary>
    private static readonly Comparison<Voice> _byImportance = static (a, b) =>
    {
        int order = (b.Sound?.Priority ?? 0).CompareTo(a.Sound?.Priority ?? 0);
        if (order == 0) order = b.Tuning.Gain.CompareTo(a.Tuning.Gain);
        return order != 0 ? order : a.Number.CompareTo(b.Number);
    };

    private readonly List<Voice> _playing = [];
    private readonly List<Voice> _new = [];
    private readonly Stack<Voice> _free = new();
    private long _count;

    /// <summary>The number of voices that are heard at the same time.</summary>
    public int Limit { get; set; } = SoundProject.MostVoices;

    /// <summary>Whether there is time to wait for sounds that are being unpacked.</summary>
    public bool CanWait { get; set; }

    /// <summary>The voice begins with the end of this frame.</summary>
    public Voice Start(IVoiceOwner owner, BankSound? sound, SoundClip clip, bool loops, float fadeIn = 0)
    {
        if (!_free.TryPop(out Voice? voice)) voice = new Voice();
        voice.Begin(owner, sound, clip, loops, CanWait, fadeIn, ++_count);
        voice.Tuning = owner.Tune(voice);
        _playing.Add(voice);
        _new.Add(voice);
        return voice;
    }

    /// <summary>Ends all voices of an owner.</summary>
    public void FadeOut(IVoiceOwner owner, float seconds)
    {
        foreach (Voice voice in _playing)
        {
            if (voice.Owner == owner) voice.FadeOut(seconds);
        }
    }

    public void CollectEnded()
    {
        int kept = 0;
        for (int i = 0; i < _playing.Count; i++)
        {
            Voice voice = _playing[i];
            if (!voice.IsOver)
            {
                _playing[kept++] = voice;
                continue;
            }

            voice.Owner.WhenOver(voice);
            voice.Recycle();
            _free.Push(voice);
        }

        _playing.RemoveRange(kept, _playing.Count - kept);
    }

    /// <summary>The mixer has been called for the last time.</summary>
    public void Leave()
    {
        foreach (Voice voice in _playing) voice.Recycle();
        _playing.Clear();
    }

    /// <summary>Tells the mixer how everything is to sound now, and what is new.</summary>
    public void HandOver()
    {
        foreach (Voice voice in _playing) voice.Tuning = voice.Owner.Tune(voice);
        if (_playing.Count > Limit) _playing.Sort(_byImportance);
        for (int i = 0; i < _playing.Count; i++) _playing[i].Apply(isHeard: i < Limit);
        if (_new.Count == 0) return;
        for (int i = 1; i < _new.Count; i++) _new[i - 1].Next = _new[i];
        mixer.Add(_new[0], _new[^1]);
        _new.Clear();
    }
}
