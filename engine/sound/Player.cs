using System;
using System.Collections.Generic;

namespace Stage.Sound;

/// <summary>The sound that one "play" of an event has started: a voice, or one after the other where the sound follows a switch.</summary>
internal sealed class Player(Voices voices, Random random) : IVoiceOwner
{
    /// <summary>How many choices may lead from one to the next.</summary>
    private const int DeepestChoice = 16;

    private Voice? _voice;
    private int _count;
    private Choice _choice;

    public PostedEvent Event { get; private set; } = null!;

    public BankSound Sound { get; private set; } = null!;

    public bool Follows { get; private set; }

    public bool IsOver => _count == 0 && !Follows;

    public bool IsEndless => Follows || _voice?.Sound is { Loop: true };

    public void Begin(PostedEvent posted, BankSound sound, float fadeIn)
    {
        (Event, Sound, Follows, _choice) = (posted, sound, sound.Follows, default);
        if (!Follows) Start(Choose(), fadeIn);
    }

    /// <inheritdoc cref="PostedEvent.Forget"/>
    public void Forget() => (Event, Sound) = (null!, null!);

    /// <summary>Follows the switch. Once the object is gone, a sound that would never end by itself fades out.</summary>
    public void Update()
    {
        if (!Event.On.IsAlive)
        {
            Follows = false;
            if (_voice?.Sound is { Loop: true }) _voice.FadeOut(SoundEngine.SoftEnd);
        }
        else if (Follows && Event.Values.Choice(Sound.By, Event.On) is var choice && choice != _choice)
        {
            _choice = choice;
            BankSound? next = Choose();
            if (next is not null && next == _voice?.Sound) return;
            float fade = choice.Fade ?? Sound.Fade;
            _voice?.FadeOut(fade);
            Start(next, fade);
        }
    }

    /// <summary>Fades the voice out. A sound that follows a switch can be heard again when the switch is set.</summary>
    public void Silence(float fade)
    {
        voices.FadeOut(this, fade);
        _voice = null;
    }

    public void Stop(float fade)
    {
        Follows = false;
        Silence(fade);
    }

    /// <summary>The loudness, speed and side of a voice. After its object was destroyed, it keeps the last ones.</summary>
    public Tuning Tune(Voice voice) => Event.On.IsAlive ? Event.Values.Tune(voice.Sound!, Event.On) : voice.Tuning;

    public void WhenOver(Voice voice)
    {
        _count--;
        if (_voice == voice) _voice = null;
    }

    private void Start(BankSound? sound, float fadeIn)
    {
        _voice = sound is null ? null : voices.Start(this, sound, sound.Heard!, sound.Loop, fadeIn);
        if (_voice is not null) _count++;
    }

    /// <summary>The sound that is to be heard now; none where the choices lead to nothing.</summary>
    private BankSound? Choose()
    {
        BankSound? sound = Sound;
        for (int depth = 0; depth < DeepestChoice; depth++)
        {
            if (sound.Heard is not null) return sound;
            string? name = sound.Random.Length > 0 ? sound.Random[NextRandom(sound)]
                : sound.Choices.GetValueOrDefault(Event.Values.Choice(sound.By, Event.On).Value);
            if (name is null || !Event.Bank.Sounds.TryGetValue(name, out sound)) return null;
        }

        Log.Error($"Some sounds of the bank '{Event.Bank.Id}' choose each other in a circle.");
        return null;
    }

    private int NextRandom(BankSound sound)
    {
        int count = sound.Random.Length, last = sound.LastRandom;
        return sound.LastRandom = last < 0 || count == 1 ? random.Next(count) : (last + 1 + random.Next(count - 1)) % count;
    }
}
