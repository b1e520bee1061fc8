using System;
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Stage.Sound;

/// <summary>
/// A sound that plays. The main thread starts it and says how it is to sound; the mixer plays it, in its own thread, until it is over.
/// </summary>
internal sealed class Voice
{
    /// <summary>How many frames of a clip one frame of the mix can take.</summary>
    public const int FastestStep = 8;

    /// <summary>Cutting a sound off at full level would click.</summary>
    private const float ShortestFade = 0.005f;

    private readonly ClipReader _clipReader = new();
    private SampleReader _reader = null!;
    private double _clipStep;

    // Written by the main thread while the mixer reads them, each for itself.
    private volatile float _left;
    private volatile float _right;
    private volatile float _speed;
    private volatile float _fadeOut;
    private volatile bool _isOver;

    // The mixer's own.
    private Four _last;
    private double _part;
    private Vector2 _level;
    private float _fade;
    private float _fadeIn;
    private bool _isNew;
    private int _missing;

    public IVoiceOwner Owner { get; private set; } = null!;

    /// <summary>The bank's description of the sound; none for sounds that come from elsewhere.</summary>
    public BankSound? Sound { get; private set; }

    /// <summary>Tells voices apart, the earlier ones first.</summary>
    public long Number { get; private set; }

    public Tuning Tuning { get; set; }

    public bool IsOver => _isOver;

    /// <summary>The next one in the mixer's list.</summary>
    public Voice? Next { get; set; }

    public void Begin(IVoiceOwner owner, BankSound? sound, SoundClip clip, bool loops, bool waits, float fadeIn, long number)
    {
        (Owner, Sound, Number, Tuning) = (owner, sound, number, default);
        _clipReader.Begin(clip, loops);
        _reader = clip.Packed is null ? _clipReader : new PackedReader(clip, loops, waits);
        _clipStep = (double)clip.Rate / Mixer.Rate;
        (_last, _part, _level, _missing, _isNew, _isOver, _fadeOut) = (default, 0, default, 0, true, false, 0);
        (_fade, _fadeIn) = fadeIn > 0 ? (0, 1 / (fadeIn * Mixer.Rate)) : (1, 0);
    }

    /// <summary>A voice that isn't heard goes on silently, so that it comes back in the right place and ends in time.</summary>
    public void Apply(bool isHeard)
    {
        float gain = isHeard ? Limit(Tuning.Gain) : 0;
        _left = gain * Math.Min(1, 1 - Tuning.Side);
        _right = gain * Math.Min(1, 1 + Tuning.Side);
        _speed = Limit(Tuning.Speed);

        // Scripts can set parameters to anything, and one sample that is no number would spoil the whole mix.
        static float Limit(float value) => value > 0 ? Math.Min(value, FastestStep) : 0;
    }

    /// <summary>Ends the voice. An earlier end counts.</summary>
    public void FadeOut(float seconds) => _fadeOut = Math.Max(_fadeOut, 1 / (Math.Max(seconds, ShortestFade) * Mixer.Rate));

    public void Recycle()
    {
        (_reader as PackedReader)?.Leave();
        _clipReader.Leave();
        (_reader, Owner, Sound) = (_clipReader, null!, null);
    }

    /// <summary>Adds the next frames to a mix; false when these were the last.</summary>
    /// <param name="scratch">Room for <see cref="FastestStep"/> times as many frames, and four.</param>
    public bool MixInto(Span<Vector2> mix, Span<Vector2> scratch)
    {
        // Stopped before it began: it is never heard.
        if (_isNew && _fadeOut > 0) return false;
        Vector2 from = _level, to = new Vector2(_left, _right) * MoveFade(mix.Length);
        double step = Math.Clamp(_clipStep * _speed, 0, FastestStep), end = _part + step * mix.Length;
        Span<Vector2> frames = scratch[..((int)end + 4)];
        ReadInto(frames);
        if (_isNew) (_isNew, from) = (false, _fadeIn > 0 ? from : to);
        if (from != Vector2.Zero || to != Vector2.Zero) Add(mix, frames, _part, step, from, (to - from) / mix.Length);
        frames[^4..].CopyTo(_last);
        (_part, _level) = (end - (int)end, to);
        return _missing < 3 && !(_fadeOut > 0 && _fade <= 0);
    }

    /// <summary>The main thread may do with the voice what it likes as soon as it sees this.</summary>
    public void End() => _isOver = true;

    /// <summary>
    /// Begins with the last four frames of before: the first of them is past, the sound stands between the second and the third.
    /// </summary>
    private void ReadInto(Span<Vector2> frames)
    {
        if (_isNew) Fill(((Span<Vector2>)_last)[1..]);
        ((Span<Vector2>)_last).CopyTo(frames);
        Fill(frames[4..]);
    }

    private void Fill(Span<Vector2> frames)
    {
        int count = _reader.HasEnded ? 0 : _reader.Read(frames);
        frames[count..].Clear();
        if (_reader.HasEnded) _missing += frames.Length - count;
    }

    /// <summary>Two sounds of which one fades in while the other fades out are together as loud as one.</summary>
    private float MoveFade(int frames)
    {
        _fade = Math.Clamp(_fadeOut > 0 ? _fade - _fadeOut * frames : _fade + _fadeIn * frames, 0, 1);
        return _fade < 1 ? MathF.Sin(_fade * (MathF.PI / 2)) : 1;
    }

    /// <summary>Draws a smooth curve through the frames and takes its values in steps.</summary>
    private static void Add(Span<Vector2> mix, ReadOnlySpan<Vector2> frames, double at, double step, Vector2 level, Vector2 rise)
    {
        for (int i = 0; i < mix.Length; i++)
        {
            int whole = (int)at;
            float t = (float)(at - whole);
            ReadOnlySpan<Vector2> near = frames.Slice(whole, 4);
            Vector2 a = near[0], b = near[1], c = near[2], d = near[3];
            Vector2 bend = (d - a + 3 * (b - c)) * t + 2 * a - 5 * b + 4 * c - d;
            level += rise;
            mix[i] += ((bend * t + c - a) * (t * 0.5f) + b) * level;
            at += step;
        }
    }

    [InlineArray(4)]
    private struct Four
    {
        private Vector2 _first;
    }
}

/// <summary>The player that has started a voice.</summary>
internal interface IVoiceOwner
{
    /// <summary>Asked in every frame.</summary>
    Tuning Tune(Voice voice);

    /// <summary>The voice has played to its end, and is used for something else from now on.</summary>
    void WhenOver(Voice voice);
}

/// <summary>How a voice is to sound.</summary>
/// <param name="Side">-1 for all to the left, 1 for all to the right.</param>
internal readonly record struct Tuning(float Gain, float Speed = 1, float Side = 0);
