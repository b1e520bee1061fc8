using System;
using System.Buffers.Binary;
using System.ComponentModel;
using System.Diagnostics;
using System.IO;
using System.Linq;

namespace Lyrra.Workshop.Composing;

/// <summary>
/// Sounds put together in time. In one that loops, what rings past the end goes on at the start, so that its beginning can't be heard.
/// </summary>
internal sealed class Recording(double seconds, bool loops)
{
    /// <summary>
    /// How loud the loudest moment of each file is, as an ear would say, and how high it may go, in dB. What is to be softer is so in the
    /// bank.
    /// </summary>
    private const double Level = -18, Headroom = -1.5;

    private readonly float[][] _sides = [new float[(int)(seconds * Wave.Rate)], new float[(int)(seconds * Wave.Rate)]];

    public double Seconds => seconds;

    /// <param name="at">In seconds; before 0 it is the end of a loop.</param>
    /// <param name="pan">From -1 on the left to 1 on the right.</param>
    public void Add(double at, float[] sound, double gain = 1, double pan = 0) => Add(at, sound, gain, _ => pan);

    /// <param name="pan">By the seconds of the sound.</param>
    public void Add(double at, float[] sound, double gain, Func<double, double> pan)
    {
        int start = (int)Math.Round(at * Wave.Rate), length = _sides[0].Length;
        for (int i = 0; i < sound.Length; i++)
        {
            int place = start + i;
            if (loops) place = (place % length + length) % length;
            if (place < 0 || place >= length) continue;
            double angle = (pan((double)i / Wave.Rate) + 1) * Math.PI / 4;
            _sides[0][place] += (float)(sound[i] * gain * Math.Cos(angle));
            _sides[1][place] += (float)(sound[i] * gain * Math.Sin(angle));
        }
    }

    /// <summary>Puts it into a room with wooden walls.</summary>
    /// <param name="size">1 is a small one.</param>
    public Recording InRoom(double share, double size = 1)
    {
        for (int side = 0; side < 2; side++)
        {
            float[] dry = _sides[side], wet = new float[dry.Length];
            foreach (double delay in (double[])[0.0253, 0.0297, 0.0341, 0.0389]) Echo(dry, wet, (delay + side * 0.0007) * size);
            for (int i = 0; i < dry.Length; i++) dry[i] += (float)(wet[i] * share / 4);
        }

        return this;
    }

    /// <summary>Fades at its ends, for what is no loop.</summary>
    public Recording Cut(double fade = 0.01)
    {
        int length = _sides[0].Length, part = (int)(fade * Wave.Rate);
        foreach (float[] side in _sides)
        {
            for (int i = 0; i < part; i++) side[length - 1 - i] *= (float)i / part;
        }

        return this;
    }

    /// <param name="file">Without its ending.</param>
    /// <param name="quality">Of the encoder, from -1.</param>
    public void Write(string file, double quality = 0)
    {
        double gain = Math.Min(Gain(Level) / LoudestMoment(), Gain(Headroom) / _sides.Max(static side => side.Max(Math.Abs)));
        bool isMono = _sides[0].Zip(_sides[1]).All(static pair => Math.Abs(pair.First - pair.Second) < 1e-6);
        string wave = Path.ChangeExtension(Path.GetTempFileName(), ".wav");
        try
        {
            File.WriteAllBytes(wave, Samples(gain, isMono ? 1 : 2));
            // The same serial number each time, or each run changes the file.
            using Process encoder = Start("oggenc", "-Q", "-s", "1", "-q", FormattableString.Invariant($"{quality}"), "-o", $"{file}.ogg", wave);
            encoder.WaitForExit();
            if (encoder.ExitCode != 0) throw new InvalidDataException($"{file}.ogg couldn't be encoded.");
        }
        finally
        {
            File.Delete(wave);
        }
    }

    private static Process Start(string program, params string[] arguments)
    {
        try
        {
            return Process.Start(program, arguments);
        }
        catch (Win32Exception)
        {
            throw new InvalidDataException($"Sounds need the program {program}, which isn't installed: it is part of vorbis-tools.");
        }
    }

    private static double Gain(double decibels) => Math.Pow(10, decibels / 20);

    /// <summary>A comb whose echoes get duller. A loop is heard twice: the second time its own end rings on in it.</summary>
    private void Echo(float[] dry, float[] wet, double delay)
    {
        var line = new float[(int)(delay * Wave.Rate)];
        float dull = 0;
        for (int pass = loops ? 0 : 1; pass < 2; pass++)
        {
            // Turns the line, so that the echoes come as late over the end of the loop as everywhere.
            int over = dry.Length % line.Length;
            if (pass == 1) line = [.. line[over..], .. line[..over]];
            for (int i = 0; i < dry.Length; i++)
            {
                ref float echo = ref line[i % line.Length];
                float heard = echo;
                dull += (heard - dull) * 0.45f;
                echo = dry[i] + dull * 0.72f;
                if (pass == 1) wet[i] += heard;
            }
        }
    }

    /// <summary>The mean of 0.4 s. Ears hardly count what is very low.</summary>
    private double LoudestMoment()
    {
        int window = Math.Min(_sides[0].Length, (int)(0.4 * Wave.Rate));
        float[][] heard = [.. _sides.Select(static side => Wave.Filter(side, Band.High, static _ => 180, 0.7))];
        double sum = 0, most = 0;
        for (int i = 0; i < heard[0].Length; i++)
        {
            sum += Power(i);
            if (i >= window) sum -= Power(i - window);
            most = Math.Max(most, sum);
        }

        return Math.Sqrt(most / (0.4 * Wave.Rate));

        double Power(int i) => (heard[0][i] * heard[0][i] + heard[1][i] * heard[1][i]) / 2;
    }

    private byte[] Samples(double gain, int channels)
    {
        const int header = 44;
        int frames = _sides[0].Length, size = frames * channels * sizeof(short);
        var file = new byte[header + size];
        "RIFF    WAVEfmt "u8.CopyTo(file);
        "data"u8.CopyTo(file.AsSpan(36));
        (int At, int Value)[] sizes = [(4, size + header - 8), (16, 16), (24, Wave.Rate), (28, Wave.Rate * channels * 2), (40, size)];
        foreach ((int at, int value) in sizes) BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(at), value);
        (int At, int Value)[] formats = [(20, 1), (22, channels), (32, channels * 2), (34, 16)];
        foreach ((int at, int value) in formats) BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(at), (short)value);
        for (int i = 0; i < frames * channels; i++)
            BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(header + i * 2), (short)Math.Round(_sides[i % channels][i / channels] * gain * short.MaxValue));
        return file;
    }
}
