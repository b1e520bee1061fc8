/*
 * Mixes looping stereo noise through Voices and Mixer, and through a plain loop that interpolates
 * and adds the same clips. SetUp starts all voices with this class as their owner, and Tune
 * answers each with the shared _gain. Both benchmarks switch that gain between 0 and 0.02 on every
 * call, so it is always on the move.
 */
using System;
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Stage.Sound;

namespace Lyrra.Benchmarks;

/// <summary>
/// 32 stereo voices at another rate than the mix, with gains that move: what a frame of 1/60 s takes. Target: at most 4 times a plain
/// loop with the same result, and no allocation.
/// </summary>
[MemoryDiagnoser]
public class MixBenchmarks : IVoiceOwner
{
    private const int Count = SoundProject.MostVoices;
    /// <summary>
    /// How far a voice moves in its clip, in frames of 44,100 per second, for each frame of the
    /// mix.
    /// </summary>
    private const double Step = 44_100.0 / Mixer.Rate;

    private readonly Vector2[] _mix = new Vector2[Mixer.Rate / 60];
    private readonly float[] _plain = new float[2 * Mixer.Rate / 60];
    private readonly float[][] _clips = new float[Count][];
    private readonly double[] _places = new double[Count];
    private readonly Mixer _mixer = new();
    private Voices _voices = null!;
    private float _gain;

    [GlobalSetup]
    public void SetUp()
    {
        _voices = new Voices(_mixer);
        var random = new Random(1);
        for (int i = 0; i < Count; i++)
        {
            var samples = new short[2 * 44_100];
            foreach (ref short sample in samples.AsSpan()) sample = (short)random.Next(short.MinValue, short.MaxValue);
            _clips[i] = Array.ConvertAll(samples, sample => sample / 32768f);
            _voices.Start(this, null, new SoundClip(44_100, 2, samples), loops: true);
        }
    }

    [Benchmark]
    public void Mix()
    {
        _gain = 0.02f - _gain;
        _voices.CollectEnded();
        _voices.HandOver();
        _mixer.Mix(_mix);
    }

    [Benchmark(Baseline = true)]
    public void PlainLoop()
    {
        float before = _gain;
        _gain = 0.02f - _gain;
        Array.Clear(_plain);
        for (int voice = 0; voice < Count; voice++)
        {
            float[] clip = _clips[voice];
            double place = _places[voice];
            // The gain climbs or falls evenly over the buffer, whose length is halved because left
            // and right alternate in it.
            float gain = before, rise = (_gain - before) / (_plain.Length / 2);
            for (int i = 0; i < _plain.Length; i += 2, place += Step)
            {
                // Four neighbouring frames are read from here on, so the voice starts again before
                // they could pass the end.
                if (place >= clip.Length / 2 - 4) place = 0;
                int at = 2 * (int)place;
                float t = (float)(place - (int)place);
                gain += rise;
                _plain[i] += Between(clip[at], clip[at + 2], clip[at + 4], clip[at + 6], t) * gain;
                _plain[i + 1] += Between(clip[at + 1], clip[at + 3], clip[at + 5], clip[at + 7], t) * gain;
            }

            _places[voice] = place;
        }
    }

    Tuning IVoiceOwner.Tune(Voice voice) => new(_gain);

    void IVoiceOwner.WhenOver(Voice voice)
    {
    }

    /// <summary>
    /// A Catmull-Rom curve between b and c, shaped by a and d: t = 0 gives b and t = 1 gives c.
    /// </summary>
    private static float Between(float a, float b, float c, float d, float t) =>
        ((((d - a + 3 * (b - c)) * t + 2 * a - 5 * b + 4 * c - d) * t) + c - a) * (t * 0.5f) + b;
}
