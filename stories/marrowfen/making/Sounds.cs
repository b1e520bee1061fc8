/*
 * Renders the music, weather, noises and voices, and writes each under its name into one folder of
 * the content, which is made first if it isn't there.
 */
using System;
using System.IO;
using Lyrra.Workshop.Composing;

namespace Lyrra.Workshop.Making.Marrowfen;

/// <summary>All that the weather office has in sound files. They are kept, since making them takes <c>oggenc</c>.</summary>
internal static class Sounds
{
    public static void Write(string content)
    {
        string folder = Directory.CreateDirectory(Path.Combine(content, "marrowfen/sounds")).FullName;
        // Only the three pieces of music ask for a quality; the other sounds are written with the
        // default.
        foreach ((string name, Recording sound) in (ReadOnlySpan<(string, Recording)>)[("office", Theme.Office), ("outdoors", Theme.Outdoors), ("feast", Theme.Feast)])
            sound.Write(Path.Combine(folder, name), quality: 1);
        foreach ((string name, Recording sound) in (ReadOnlySpan<(string, Recording)>)
            [("sun", Weather.Sun), ("fog", Weather.Fog), ("wind", Weather.Wind), ("frost", Weather.Frost), ("rain", Weather.Rain), ("night", Weather.Night), ("gold", Weather.Gold)])
            sound.Write(Path.Combine(folder, name));
        foreach ((string name, Recording sound) in Noises.All) sound.Write(Path.Combine(folder, name));
        // File numbers run from 1 to 3 for each voice, but the numbers handed to Murmurs don't
        // repeat: 1 to 3, 4 to 6 and 7 to 9.
        for (int i = 1; i <= 3; i++)
        {
            Murmurs.Brack(i).Write(Path.Combine(folder, $"brack_{i}"));
            Murmurs.Pim(i + 3).Write(Path.Combine(folder, $"pim_{i}"));
            Murmurs.Ferrant(i + 6).Write(Path.Combine(folder, $"ferrant_{i}"));
        }

        Murmurs.Glass.Write(Path.Combine(folder, "glass"));
    }
}
