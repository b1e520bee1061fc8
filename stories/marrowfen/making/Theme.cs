/*
 * Holds a waltz as two tables of eight bars and arranges it three times. Score.Play takes the
 * parts in the order they are heard and calls back for each bar with the band, the number of the
 * part, counted from 0, and the bar. The callback then places tones by their beat within that bar.
 * The arrangements share the tables, so a changed note is heard in all three. Each property
 * composes its recording anew whenever it is read.
 */
using Lyrra.Workshop.Composing;
using static Lyrra.Workshop.Composing.Instruments;

namespace Lyrra.Workshop.Making.Marrowfen;

/// <summary>
/// The waltz of the weather office, for three occasions. Each third bar has no third step: one has to mind it, as on the landing stage.
/// </summary>
internal static class Theme
{
    /// <summary>
    /// A bar has its number of beats, then the bass and three chord tones, then the melody as pairs
    /// of a pitch and its length in beats. Bars three and seven have two beats, and their melody
    /// must add up to no more. Bars four and eight hold one note for two of three beats, and the
    /// arrangements listen for that free last beat.
    /// </summary>
    private static readonly Bar[] _verse =
    [
        new(3, "G2 B3 D4 G4", "G4 1 D5 .5 C#5 .5 D5 1"),
        new(3, "E2 B3 D4 G4", "B4 1.5 G4 .5 A4 1"),
        new(2, "A2 C#4 E4 G4", "C#5 1 A4 1"),
        new(3, "D2 A3 D4 F#4", "F#4 2"),
        new(3, "G2 B3 D4 G4", "G4 1 D5 .5 C#5 .5 D5 1"),
        new(3, "C3 C4 E4 G4", "E5 1.5 D5 .5 C5 1"),
        new(2, "D2 C4 D4 F#4", "B4 .5 A4 .5 F#4 1"),
        new(3, "G2 B3 D4 G4", "G4 2"),
    ];

    private static readonly Bar[] _middle =
    [
        new(3, "B2 B3 D4 F#4", "F#5 1 D5 1 B4 1"),
        new(3, "E2 B3 E4 G4", "G5 1.5 F#5 .5 E5 1"),
        new(2, "A2 C#4 E4 G4", "C#5 1 E5 1"),
        new(3, "D3 A3 D4 F#4", "D5 2 A4 1"),
        new(3, "C3 C4 E4 G4", "E5 1 C5 1 G4 1"),
        new(3, "D#2 A#3 D#4 G4", "G4 1 A#4 1 D#5 1"),
        new(2, "D2 C4 D4 F#4", "D5 .5 C5 .5 A4 1"),
        new(3, "G2 B3 D4 G4", "B4 2"),
    ];

    /// <summary>Work, of a kind: a clarinet, plucked strings, and something that ticks.</summary>
    public static Recording Office => Score.Play(126, [_verse, _verse, _middle, _verse], (band, part, bar) =>
    {
        // The bass has the first beat to itself, and the chord follows on the others: two chords
        // in a bar of three, one in a bar of two.
        band.Bass(Pluck(bar.Bass, 0.3, 0.6), 0.62, -0.15);
        for (int beat = 1; beat < bar.Beats; beat++)
        {
            foreach (double tone in bar.Chord) band.Add(beat, Pluck(tone, 0.12, 0.5), 0.33, 0.3);
        }

        for (int beat = 0; beat < bar.Beats; beat++) band.Add(beat, Woodblock(beat == 0 ? 740 : 988), beat == 0 ? 0.13 : 0.08, 0.55);
        foreach ((double at, double pitch, double beats) in bar.Melody)
        {
            // The clarinet rests in part 2, the middle section, where a music box an octave higher
            // and plucked strings carry the tune. In part 1 the music box only shimmers behind it.
            if (part != 2) band.Add(at, Clarinet(pitch, band.Lasting(beats) * 0.88), 0.34, -0.2);
            if (part is 1 or 2) band.Add(at, MusicBox(pitch * 2), part == 2 ? 0.36 : 0.13, 0.35);
            if (part == 2) band.Add(at, Pluck(pitch, 0.25, 0.4), 0.5, -0.3);
        }

        // Somebody has an answer to everything.
        if (part == 3 && bar.Melody is [{ Beats: 2 }]) band.Add(2, Clarinet(bar.Chord[0] / 2, band.Lasting(0.5)), 0.3, 0.1);
    }).InRoom(0.35);

    /// <summary>Dusk over the fen: a harp, and a whistle.</summary>
    public static Recording Outdoors => Score.Play(88, [_verse, _middle, _verse], (band, part, bar) =>
    {
        band.Bass(Pluck(bar.Bass, 0.7, 0.6), 0.5, -0.1);
        // Counts half beats and leaves out 0, where the bass is. The place moves from left to
        // right with each tone: from -0.23 to 0.25 in a bar of three beats.
        for (int half = 1; half < bar.Beats * 2; half++)
            band.Add(half / 2.0, Pluck(bar.Chord[half % 4 == 3 ? 1 : (half - 1) % 3], 0.5, 0.55), 0.3, -0.35 + half * 0.12);
        if (part > 0)
        {
            foreach (double tone in bar.Chord[..2]) band.Add(0, Accordion(tone, band.Lasting(bar.Beats)), 0.035, 0.4);
        }

        foreach ((double at, double pitch, double beats) in bar.Melody) band.Add(at, Whistle(pitch, band.Lasting(beats) * 0.95), part == 1 ? 0.26 : 0.32, 0.1);
        // Fills the free third beat after a single long note.
        if (bar.Melody is [{ Beats: 2 }]) band.Add(2, MusicBox(bar.Chord[2] * 2, 0.5), 0.1, 0.5);
    }).InRoom(0.8, 1.9);

    /// <summary>Everybody who owns an instrument.</summary>
    public static Recording Feast => Score.Play(172, [_verse, _verse, _middle, _middle, _verse], (band, part, bar) =>
    {
        band.Bass(Tuba(bar.Bass, band.Lasting(0.8)), 0.42, -0.2);
        for (int beat = 1; beat < bar.Beats; beat++)
        {
            foreach (double tone in bar.Chord) band.Add(beat, Accordion(tone, band.Lasting(0.4)), 0.1, 0.35);
            band.Add(beat, Rattle(7200, 0.025, beat), 0.16, 0.5);
        }

        band.Add(0, Rattle(190, 0.05, 9), 0.9, 0);
        foreach ((double at, double pitch, double beats) in bar.Melody)
        {
            // Accordion and clarinet take turns, so each repeated section is heard first from the
            // one and then from the other.
            band.Add(at, part is 1 or 3 ? Clarinet(pitch, band.Lasting(beats) * 0.85) : Accordion(pitch, band.Lasting(beats) * 0.9), part is 1 or 3 ? 0.36 : 0.27, -0.25);
            if (part > 0) band.Add(at, Clarinet(bar.Below(pitch), band.Lasting(beats) * 0.8), 0.2, 0.15);
            if (part is 2 or 4) band.Add(at, MusicBox(pitch * 2), 0.14, 0.5);
        }
    }).InRoom(0.45, 1.3);
}
