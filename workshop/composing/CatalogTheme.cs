using System.IO;
using System.Linq;
using static Lyrra.Workshop.Composing.Instruments;
using static Lyrra.Workshop.Composing.Wave;

namespace Lyrra.Workshop.Composing;

/// <summary>The tune of the program itself: as one sets out with it, and as one remembers it in the evening.</summary>
internal static class CatalogTheme
{
    /// <summary>The size of a room in which all tones of the tune are about equally loud. In most others, some boom.</summary>
    private const double Room = 1.45;

    private static readonly Bar[] _verse =
    [
        new(4, "D2 A3 D4 F#4", "F#4 1.5 G4 .5 A4 2"),
        new(4, "B2 A3 D4 F#4", "B4 1 D5 1 A4 2"),
        new(4, "G2 B3 D4 G4", "G4 1.5 A4 .5 B4 2"),
        new(4, "A2 A3 C#4 E4", "C#5 1 B4 1 A4 2"),
        new(4, "F#2 A3 D4 E4", "F#4 1.5 G4 .5 A4 2"),
        new(4, "G2 B3 D4 G4", "D5 1.5 C#5 .5 B4 2"),
        new(2, "E2 B3 D4 G4", "A4 1 G4 1"),
        new(2, "A2 G3 C#4 E4", "F#4 1 E4 1"),
        new(4, "D2 F#3 A3 D4", "D4 3"),
    ];

    private static readonly Bar[] _middle =
    [
        new(4, "B2 A3 D4 F#4", "F#5 1.5 E5 .5 D5 2"),
        new(4, "A2 A3 C#4 F#4", "E5 1 C#5 1 A4 2"),
        new(4, "G2 B3 D4 G4", "D5 1.5 B4 .5 G4 2"),
        new(4, "F#2 A3 D4 E4", "F#4 1 A4 1 D5 2"),
        new(4, "E2 B3 D4 G4", "E5 1.5 D5 .5 B4 2"),
        new(4, "G2 A#3 D4 E4", "D5 1 A#4 1 G4 2"),
        new(4, "A2 A3 D4 F#4", "F#4 1.5 A4 .5 D5 2"),
        new(4, "A2 C#4 E4 G4", "C#5 1.5 B4 .5 A4 1 E4 1"),
    ];

    public static void Write(string content)
    {
        Journey.Write(Path.Combine(content, "sounds/journey"), quality: 1);
        Evening.Write(Path.Combine(content, "sounds/ambient_loop"));
    }

    /// <summary>At a walk, first alone and then in company.</summary>
    private static Recording Journey => Score.Play(112, [_verse, _middle, _verse], (band, part, bar) =>
    {
        band.Bass(Pluck(bar.Bass, 0.4, 0.6), 0.55, -0.1);
        if (bar.Beats == 4) band.Add(2, Pluck(bar.Chord[0] / 2, 0.3, 0.6), 0.42, -0.1);
        Strum(band, bar, bar.Beats * 2 - 1, 0.3, 0.5, 0.42);
        foreach ((double at, double pitch, double beats) in bar.Melody)
        {
            band.Add(at, part == 1 ? Whistle(pitch, band.Lasting(beats) * 0.95) : Clarinet(pitch, band.Lasting(beats) * 0.92), 0.32, -0.2);
            if (part < 2) continue;
            band.Add(at, Clarinet(bar.Below(pitch), band.Lasting(beats) * 0.9), 0.15, 0.2);
            band.Add(at, MusicBox(pitch * 2, 0.3), 0.12, 0.4);
        }

        if (part > 0)
        {
            foreach (double tone in bar.Chord) band.Add(0, Accordion(tone, band.Lasting(bar.Beats * 0.97)), 0.035, 0.45);
        }

        // Where the tune takes a breath, the path goes on uphill.
        if (bar.Melody is [{ Beats: 3 }])
        {
            for (int i = 0; i < 3; i++) band.Add(2.5 + i / 2.0, MusicBox(bar.Chord[i] * 2, 0.3), 0.2, 0.4);
        }
    }).InRoom(0.5, Room);

    /// <summary>A harp, and of the tune only the long notes.</summary>
    private static Recording Evening => Score.Play(60, [_verse[..4], _verse[4..], _middle[..4], _middle[4..]], (band, part, bar) =>
    {
        band.Bass(Pluck(bar.Bass, 1, 0.7), 0.34, -0.1);
        Strum(band, bar, bar.Beats * 2 - 2, 0.8, 0.8, 0.3);
        foreach ((double at, double pitch, double beats) in bar.Melody.Where(static note => note.Beats >= 1.5))
        {
            if (part == 2) band.Add(at, Clarinet(pitch / 2, band.Lasting(beats)), 0.09, -0.3);
            else band.Add(at, MusicBox(pitch * 2, 0.6), 0.1, 0.35);
        }

        // Some houses away, somebody has an accordion.
        if (part is 1 or 2)
        {
            double breath = band.Lasting(bar.Beats) + 1.2;
            foreach (double tone in bar.Chord)
            {
                float[] muffled = Filter(Accordion(tone, breath), Band.Low, _ => 600, 0.7);
                band.Add(-0.6, Shape(muffled, Held(breath, 1.4, 1.4)), 0.05, 0.4);
            }
        }
    }).InRoom(0.7, Room);

    /// <summary>Up and down the chord, after its bass.</summary>
    private static void Strum(Musicians band, Bar bar, int tones, double half, double dullness, double gain)
    {
        for (int i = 0; i < tones; i++)
            band.Add((i + 1) / 2.0, Pluck(bar.Chord[i % 4 == 3 ? 1 : i % 4], half, dullness), i % 2 == 0 ? gain * 0.75 : gain, -0.3 + i * 0.1);
    }
}
