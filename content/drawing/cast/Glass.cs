/*
 * Builds the barometer as a puppet: joints, each named after its parent, sheets of paper fastened
 * to them, and last the one idle movement. Joints and sheets share the same coordinates, with y
 * growing downwards, so a sheet turns about the point where its joint stands. The ring hangs on
 * the root and keeps still, while the body swings from the ring's centre at (0, -176).
 */
using System;
using SkiaSharp;
using static Lyrra.Content.Drawing.Paper;
using static Lyrra.Content.Drawing.Shape;

namespace Lyrra.Content.Drawing;

/// <summary>The barometer on the wall, with a face above its dial. What the needle shows is no part of it: that must not be mirrored.</summary>
internal static class Glass
{
    private const string Gold = "#c8923a", Light = "#e6bc62", Dark = "#8f6224", Wood = "#6a4030";

    public static Puppet Draw()
    {
        var glass = new Puppet("marrowfen/cast/glass");
        glass.Joint("root", null, 0, 0);
        glass.Joint("body", "root", 0, -176);
        glass.Joint("dial", "body", 0, -54);
        glass.Joint("crown", "body", 0, -146);
        glass.Joint("near moustache", "body", 3, -104);
        glass.Joint("far moustache", "body", -3, -104);

        glass.Sheet("ring", "root", Dark, Circle(0, -176, 8), inside => Fill(inside, "#5d3d17", Circle(0, -176, 3.6f)));
        glass.Sheet("foot", "body", Dark, "M-10 -14 C-8 -4 -4 2 0 6 C4 2 8 -4 10 -14 Z");
        glass.Sheet("crown", "crown", Dark, "M-34 -142 C-36 -152 -26 -156 -22 -150 C-20 -164 -8 -172 0 -174 C8 -172 20 -164 22 -150 C26 -156 36 -152 34 -142 Z",
            inside => Fill(inside, Light, Circle(0, -158, 4.5f)));
        glass.Sheet("body", "body", Gold,
            "M-34 -146 L34 -146 C38 -146 40 -142 39 -138 C36 -122 36 -112 40 -94 C54 -84 60 -70 60 -54 C60 -22 32 0 0 0 C-32 0 -60 -22 -60 -54 C-60 -70 -54 -84 -40 -94 C-36 -112 -36 -122 -39 -138 C-40 -142 -38 -146 -34 -146 Z",
            inside => { Line(inside, Light, 2, "M-33 -140 C-31 -120 -31 -110 -34 -94 M33 -140 C31 -120 31 -110 34 -94"); });
        // The inner circle is 4 smaller in radius, which leaves a rim of that width. Both centre
        // on the dial joint.
        glass.Sheet("bezel", "body", Dark, Circle(0, -54, 50), inside => Fill(inside, Light, Circle(0, -54, 46)));
        Eye(glass, "far", "body", -16, -124, 12.5f, Gold);
        Eye(glass, "near", "body", 16, -124, 12.5f, Gold);
        foreach ((string side, int way) in (ReadOnlySpan<(string, int)>)[("far", -1), ("near", 1)])
        {
            // Multiplying each x by way mirrors one outline: the point at 24 lands on -24 for the
            // far side.
            glass.Sheet($"{side} moustache", $"{side} moustache", Dark, FormattableString.Invariant(
                $"M0 -109 C{way * 8} -114 {way * 18} -108 {way * 24} -102 C{way * 30} -98 {way * 36} -102 {way * 34} -108 C{way * 42} -102 {way * 38} -90 {way * 28} -91 C{way * 16} -92 {way * 8} -96 0 -100 Z"));
            glass.Joint($"{side} brow", "body", way * 16, -141, isLimb: true);
            glass.Sheet($"{side} brow", $"{side} brow", Wood, Limb(way * 7, -140, 3.2f, way * 27, -141, 2.4f));
        }

        // The body ends at the angle it began with, at the full length of 4, so the swing loops.
        // Blink skips a lid whose slot the puppet lacks, so this has to follow the sheets. The
        // lids are half shut at 2.1, closed at 2.14, half shut at 2.22 and open at 2.26.
        glass.Move("idle", Layer.Base, 4).Turn("body", (0, -0.6f), (2, 0.6f), (4, -0.6f)).Blink(null, 2.1f);
        return glass;
    }
}
