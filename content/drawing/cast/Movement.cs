using System;
using System.Collections.Generic;
using System.Linq;
using SkiaSharp;

namespace Lyrra.Content.Drawing;

/// <summary>
/// An animation. Angles are degrees counterclockwise: above 0, what hangs swings forward, and what stands leans back. Ways are in units of the
/// drawing, forward and up. Between its keys a joint goes smoothly, and it stands still where it turns round.
/// </summary>
internal sealed class Movement(Puppet puppet, string name, Layer layer, float length)
{
    private readonly SortedDictionary<string, SortedDictionary<string, string>> _bones = new(StringComparer.Ordinal);
    private readonly SortedDictionary<string, string> _slots = new(StringComparer.Ordinal);

    public float Length => length;

    public Movement Turn(string joint, params ReadOnlySpan<(float Time, float Value)> keys) => Set(joint, "rotation", keys, 1);

    /// <summary>Holds a joint at an angle, with a little life in it.</summary>
    public Movement Hold(string joint, float angle, float life = 0, float late = 0)
    {
        if (life == 0) return Turn(joint, (0, angle));
        float turn = length * (0.5f + late);
        return Turn(joint, (0, angle - life), (turn, angle + life), (length, angle - life));
    }

    public Movement Forward(string joint, params ReadOnlySpan<(float Time, float Value)> keys) => Set(joint, "x", keys, 1 / Puppet.Unit);

    public Movement Up(string joint, params ReadOnlySpan<(float Time, float Value)> keys) => Set(joint, "y", keys, 1 / Puppet.Unit);

    public Movement Widen(string joint, params ReadOnlySpan<(float Time, float Value)> keys) => Set(joint, "scaleX", keys, 1);

    public Movement Stretch(string joint, params ReadOnlySpan<(float Time, float Value)> keys) => Set(joint, "scaleY", keys, 1);

    /// <summary>From a time on the slot shows another of its sheets.</summary>
    public Movement Show(string slot, params ReadOnlySpan<(float Time, string? Name)> keys)
    {
        var texts = new List<string>();
        foreach ((float time, string? shown) in keys)
            texts.Add(FormattableString.Invariant($"{{ \"time\": {Round(time)}{(shown is null ? "" : $", \"name\": \"{shown}\"")} }}"));
        _slots[slot] = $"\"attachments\": [{string.Join(", ", texts)}]";
        return this;
    }

    /// <summary>Eyelids: how they are, and when they close for a moment.</summary>
    /// <param name="lid">What the lids show in between; null for open eyes.</param>
    public Movement Blink(string? lid, params ReadOnlySpan<float> times) => Blink("near lid", lid, times).Blink("far lid", lid, times);

    /// <summary>Both eyes look somewhere. The pupils jump there, as eyes do.</summary>
    public Movement Look(params ReadOnlySpan<(float Time, float X, float Y)> keys)
    {
        const float jump = 0.07f;
        (List<(float, float)> x, List<(float, float)> y) = ([], []);
        for (int i = 0; i < keys.Length; i++)
        {
            if (i > 0) (x, y) = ([.. x, (keys[i].Time - jump, keys[i - 1].X)], [.. y, (keys[i].Time - jump, keys[i - 1].Y)]);
            (x, y) = ([.. x, (keys[i].Time, keys[i].X)], [.. y, (keys[i].Time, keys[i].Y)]);
        }

        foreach (string eye in (ReadOnlySpan<string>)["near pupil", "far pupil"])
            if (puppet.HasSlot(eye)) Forward(eye, [.. x]).Up(eye, [.. y]);
        return this;
    }

    /// <summary>Puts a leg where its foot is to be. The joints are hip, knee and ankle.</summary>
    /// <param name="knee">1 if it bends forward, -1 for a bird's.</param>
    /// <param name="hip">How the joint that the leg hangs on moves.</param>
    /// <param name="foot">How the ankle moves, and how far the foot turns.</param>
    public Movement Step(string[] leg, int knee, Func<float, SKPoint> hip, Func<float, (float X, float Y, float Turn)> foot, int keys = 24)
    {
        SKPoint[] rest = [.. leg.Select(joint => new SKPoint(puppet.At(joint).X, -puppet.At(joint).Y))];
        (float upper, float lower) = (SKPoint.Distance(rest[0], rest[1]), SKPoint.Distance(rest[1], rest[2]));
        var turns = new (float, float)[3][];
        for (int i = 0; i < 3; i++) turns[i] = new (float, float)[keys + 1];
        for (int i = 0; i <= keys; i++)
        {
            float time = length * i / keys;
            (float x, float y, float turn) = foot(time);
            SKPoint from = rest[0] + hip(time), to = rest[2] + new SKPoint(x, y);
            float distance = Math.Clamp(SKPoint.Distance(from, to), Math.Abs(upper - lower) + 0.01f, upper + lower - 0.01f);
            float bend = MathF.Acos(Math.Clamp((upper * upper + distance * distance - lower * lower) / (2 * upper * distance), -1, 1));
            float thigh = Angle(to - from) + knee * bend;
            SKPoint middle = from + new SKPoint(MathF.Cos(thigh) * upper, MathF.Sin(thigh) * upper);
            float first = Degrees(thigh - Angle(rest[1] - rest[0])), second = Degrees(Angle(to - middle) - Angle(rest[2] - rest[1])) - first;
            (turns[0][i], turns[1][i], turns[2][i]) = ((time, first), (time, Short(second)), (time, Short(turn - first - second)));
        }

        for (int i = 0; i < 3; i++) Turn(leg[i], turns[i]);
        return this;

        static float Angle(SKPoint way) => MathF.Atan2(way.Y, way.X);
        static float Degrees(float angle) => Short(angle * 180 / MathF.PI);
        static float Short(float angle) => angle - 360 * MathF.Round(angle / 360);
    }

    /// <summary>Syllables in phrases with pauses between them: a mouth opens by up to an angle, and the head goes along.</summary>
    /// <param name="pace">Syllables in a second.</param>
    public Movement Speak(string jaw, float open, string head, float nod, float pace, int seed)
    {
        var random = new Random(seed);
        List<(float, float)> mouth = [(0, 0)], neck = [(0, 0)];
        float time = 0.04f;
        while (time < length - 0.7f)
        {
            int syllables = random.Next(4, 10);
            neck.Add((time + 0.12f, nod * Between(0.4f, 1)));
            for (int i = 0; i < syllables && time < length - 0.5f; i++)
            {
                float beat = Between(0.8f, 1.3f) / pace, wide = open * (i % 3 == 0 ? Between(0.75f, 1) : Between(0.35f, 0.75f));
                mouth.Add((time + beat * 0.4f, wide));
                mouth.Add((time + beat, open * (i + 1 == syllables ? 0 : Between(0.02f, 0.22f))));
                time += beat;
                if (i % 3 == 2) neck.Add((time, nod * Between(-0.7f, 0.9f)));
            }

            mouth[^1] = (mouth[^1].Item1, 0);
            float pause = Between(0.16f, 0.42f);
            mouth.Add((time + pause * 0.9f, 0));
            time += pause;
        }

        neck.Add((length, 0));
        mouth.Add((length, 0));
        return Turn(jaw, [.. mouth]).Turn(head, [.. neck]);

        float Between(float low, float high) => low + random.NextSingle() * (high - low);
    }

    public override string ToString()
    {
        string bones = string.Join(",\n        ", _bones.Select(bone => $"\"{bone.Key}\": {{ {string.Join(", ", bone.Value.Select(curve => $"\"{curve.Key}\": {curve.Value}"))} }}"));
        string slots = _slots.Count == 0 ? "" : $",\n      \"slots\": {{\n        {string.Join(",\n        ", _slots.Select(slot => $"\"{slot.Key}\": {{ {slot.Value} }}"))} }}";
        return FormattableString.Invariant($"\"{name}\": {{ \"length\": {length},\n      \"bones\": {{\n        {bones} }}{slots} }}");
    }

    private Movement Blink(string slot, string? lid, ReadOnlySpan<float> times)
    {
        if (!puppet.HasSlot(slot)) return this;
        string eye = slot.Split(' ')[0];
        var keys = new List<(float, string?)> { (0, Of(lid)) };
        foreach (float time in times)
            keys.AddRange([(time, Of("half")), (time + 0.04f, Of("closed")), (time + 0.12f, Of("half")), (time + 0.16f, Of(lid))]);
        return Show(slot, [.. keys]);

        string? Of(string? shown) => shown is null ? null : $"{eye} {shown}";
    }

    private Movement Set(string joint, string channel, ReadOnlySpan<(float Time, float Value)> keys, float scale)
    {
        string bone = puppet.BoneOf(joint, layer);
        if (!_bones.TryGetValue(bone, out SortedDictionary<string, string>? curves)) _bones[bone] = curves = new(StringComparer.Ordinal);
        // What ends as it began goes on without a halt.
        int count = keys.Length;
        bool isLoop = count > 2 && keys[0].Time == 0 && keys[^1].Time >= length - 0.001f && keys[0].Value == keys[^1].Value;
        var texts = new string[count];
        for (int i = 0; i < count; i++)
        {
            float slope = 0;
            if (i > 0 && i + 1 < count) slope = Slope(keys[i - 1], keys[i], keys[i + 1]);
            else if (isLoop) slope = Slope((keys[^2].Time - length, keys[^2].Value), (0, keys[0].Value), keys[1]);
            slope *= scale;
            texts[i] = slope == 0
                ? FormattableString.Invariant($"[{Round(keys[i].Time)}, {Round(keys[i].Value * scale)}]")
                : FormattableString.Invariant($"[{Round(keys[i].Time)}, {Round(keys[i].Value * scale)}, {Round(slope)}, {Round(slope)}]");
        }

        curves[channel] = $"{{ \"keys\": [{string.Join(", ", texts)}] }}";
        return this;
    }

    /// <summary>None at a turning point; elsewhere never so steep that the curve would overshoot.</summary>
    private static float Slope((float Time, float Value) before, (float Time, float Value) at, (float Time, float Value) after)
    {
        float first = (at.Value - before.Value) / (at.Time - before.Time), second = (after.Value - at.Value) / (after.Time - at.Time);
        return first * second <= 0 ? 0 : 2 * first * second / (first + second);
    }

    private static float Round(float value) => MathF.Round(value, 4) + 0f;
}
