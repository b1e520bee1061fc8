using System;
using System.Collections.Generic;
using SkiaSharp;
using static Lyrra.Workshop.Drawing.Outline;

namespace Lyrra.Workshop.Drawing;

/// <summary>
/// Eyes and brows, and what moods make of them: the same for all puppets, so that players learn to read them once. An eye is the white, a
/// pupil that looks around, a lid that each movement chooses, and a brow.
/// </summary>
internal static class Face
{
    private const string Open = "open", Half = "half", Closed = "closed", Low = "low";
    private const string Worried = "worried", Cross = "cross", Smile = "smile", Laughing = "laughing";

    /// <summary>All that one sees of an eye but its brow.</summary>
    /// <param name="nose">On which side of it the nose is: 1 for the right.</param>
    /// <param name="skin">The colour of the lids.</param>
    public static void DrawEye(
        Puppet puppet, string side, string head, float x, float y, float radius, int nose, string skin,
        string white = Cream, float pupil = 0.5f)
    {
        puppet.Eyes.Add((side, nose));
        puppet.Joint($"{side} eye", head, x, y);
        puppet.Joint($"{side} pupil", $"{side} eye", x, y, isLimb: true);
        puppet.Sheet($"{side} eye", $"{side} eye", white, Circle(x, y, radius));
        (float middle, float size) = (x + radius * 0.1f, radius * pupil);
        puppet.Sheet($"{side} pupil", $"{side} pupil", Ink, Circle(middle, y, size), canvas =>
            Paper.Fill(canvas, "#ffffff", Circle(middle, y - size * 0.42f, size * 0.34f)));

        // Lids lie over the whole eye, and end in a dark line.
        puppet.Place($"{side} lid", $"{side} eye", $"{side} {Open}");
        float r = radius + 1.2f;
        Lid(Half, -0.26f, -0.26f, 0.1f);
        Lid(Low, -0.02f, -0.02f, 0.06f);
        Lid(Worried, -0.08f, -0.9f, 0.03f);
        Lid(Cross, -0.7f, 0.12f, 0.02f);
        Lid(Closed, 0.36f, 0.36f, 0.3f);
        Lid(Smile, 0.36f, 0.36f, -0.1f, isLower: true);
        Lid(Laughing, 0.3f, 0.3f, -0.6f, isLower: true, isWhole: true);

        // How low the outer and the inner end of its edge are, from -1 at the top to 1, and how far it sags between them.
        void Lid(string name, float outer, float inner, float sag, bool isLower = false, bool isWhole = false)
        {
            (float left, float right) = nose > 0 ? (outer, inner) : (inner, outer);
            string edge = FormattableString.Invariant(
                $"{x - Across(left)} {y + left * r} Q{x} {y + ((left + right) / 2 + sag * 2) * r} {x + Across(right)} {y + right * r}");
            bool isLarge = left + right > 0 != isLower;
            string arc = FormattableString.Invariant(
                $"A{r} {r} 0 {(isLarge ? 1 : 0)} {(isLower ? 1 : 0)} {x - Across(left)} {y + left * r} Z");
            string outline = isWhole ? Circle(x, y, r) : $"M{edge} {arc}";
            puppet.Other($"{side} lid", $"{side} {name}", skin, outline, canvas => Paper.Line(canvas, Ink, radius * 0.22f, $"M{edge}"));
        }

        float Across(float height) => MathF.Sqrt(1 - height * height) * r;
    }

    /// <param name="outline">By default a bow, thicker towards the nose.</param>
    public static void DrawBrow(Puppet puppet, string side, string head, float x, float y, float width, string colour, string? outline = null)
    {
        int nose = puppet.Eyes.Find(eye => eye.Side == side).Nose;
        puppet.Joint($"{side} brow", head, x, y, isLimb: true);
        puppet.Sheet($"{side} brow", $"{side} brow", colour, outline ?? Ribbon(
            (x - nose * width, y + width * 0.16f, width * 0.13f), (x - nose * width * 0.5f, y - width * 0.05f, width * 0.2f),
            (x + nose * width * 0.25f, y - width * 0.1f, width * 0.26f), (x + nose * width, y + width * 0.06f, width * 0.26f)));
    }

    /// <summary>
    /// Moves eyes and brows as a mood does. Each mood has its own blinking, and begins with it: lids can't move smoothly from one look to
    /// the next.
    /// </summary>
    /// <param name="size">How far brows go up and down.</param>
    public static Movement Feel(this Movement movement, string mood, float size = 1)
    {
        float end = movement.Length;
        return mood switch
        {
            "calm" => movement.Lids(null, 0, end * 0.62f).Brows(0, 0, 1).Look((0, 0, 0), (end * 0.4f, 1.6f, 0.4f), (end * 0.62f, 0, 0)),
            "glad" => movement.Lids(Smile, 0).Shut(end * 0.3f, end * 0.75f, Smile, Laughing).Brows(8, 5 * size, 2 * size).Look((0, 0.6f, 1.6f)),
            "proud" => movement.Lids(Low, 0, end * 0.7f).Brows(-4, 4 * size, 0.6f * size).Look((0, 1, -0.6f)),
            "worried" => movement.Lids(Worried, 0, end * 0.52f, end * 0.6f).Brows(26, 3 * size, 1.4f * size)
                .Look((0, 2, -1), (end * 0.26f, -2.6f, 0), (end * 0.58f, 2, 0.6f), (end * 0.84f, 2, -1)).Eyes(1.06f, 1.12f),
            "cross" => movement.Lids(Cross, 0, end * 0.55f).Brows(-24, -4 * size, 0.8f * size).Look((0, 1.8f, -0.6f)),
            "startled" => movement.Lids(null, end * 0.6f).Brows(10, 9 * size, 1.2f * size).Look((0, 0.8f, 0)).Eyes(1.2f, 0.62f),
            _ => throw new ArgumentException(mood),
        };
    }

    /// <summary>Eyelids: how they are, and when they close for a moment.</summary>
    /// <param name="lid">The lids' picture between the blinks; null for open eyes.</param>
    public static Movement Lids(this Movement movement, string? lid, params ReadOnlySpan<float> blinks)
    {
        foreach ((string side, _) in movement.Puppet.Eyes)
        {
            movement.Show($"{side} lid", (0, $"{side} {lid ?? Open}"));
            foreach (float time in blinks) movement.Close(side, lid, time, time + 0.12f, Closed);
        }

        return movement;
    }

    /// <summary>Eyes that are closed for a while.</summary>
    public static Movement Shut(this Movement movement, float from, float to, string? lid = null, string closed = Closed)
    {
        foreach ((string side, _) in movement.Puppet.Eyes) movement.Close(side, lid, from, to, closed);
        return movement;
    }

    /// <param name="tilt">Above 0 the inner ends are high, as if sorry.</param>
    /// <param name="life">How far they move up and down.</param>
    public static Movement Brows(this Movement movement, float tilt, float height, float life = 0)
    {
        foreach ((string side, int nose) in movement.Puppet.Eyes)
        {
            movement.Hold($"{side} brow", tilt * nose)
                .Up($"{side} brow", (0, height), (movement.Length * 0.45f, height + life), (movement.Length, height));
        }

        return movement;
    }

    /// <summary>Both eyes look somewhere. The pupils jump there, as eyes do.</summary>
    public static Movement Look(this Movement movement, params ReadOnlySpan<(float Time, float X, float Y)> keys)
    {
        const float jump = 0.07f;
        (List<(float, float)> x, List<(float, float)> y) = ([], []);
        for (int i = 0; i < keys.Length; i++)
        {
            if (i > 0)
            {
                x.Add((keys[i].Time - jump, keys[i - 1].X));
                y.Add((keys[i].Time - jump, keys[i - 1].Y));
            }

            x.Add((keys[i].Time, keys[i].X));
            y.Add((keys[i].Time, keys[i].Y));
        }

        foreach ((string side, _) in movement.Puppet.Eyes) movement.Forward($"{side} pupil", [.. x]).Up($"{side} pupil", [.. y]);
        return movement;
    }

    /// <summary>How large eyes and pupils are.</summary>
    public static Movement Eyes(this Movement movement, float white, float pupil)
    {
        foreach ((string side, _) in movement.Puppet.Eyes)
        {
            movement.Widen($"{side} eye", (0, white)).Stretch($"{side} eye", (0, white))
                .Widen($"{side} pupil", (0, pupil)).Stretch($"{side} pupil", (0, pupil));
        }

        return movement;
    }

    private static void Close(this Movement movement, string side, string? lid, float from, float to, string closed) =>
        movement.Show(
            $"{side} lid", (from, $"{side} {Half}"), (from + 0.04f, $"{side} {closed}"),
            (to, $"{side} {Half}"), (to + 0.04f, $"{side} {lid ?? Open}"));
}
