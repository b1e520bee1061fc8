using System;
using System.Collections.Generic;
using System.Linq;
using SkiaSharp;

namespace Lyrra.Workshop.Drawing;

/// <summary>
/// An animation. Angles are degrees counterclockwise: above 0, what hangs swings forward, and what stands leans back. Ways are in units of the
/// drawing, forward and up. Between its keys a joint goes smoothly, and it stands still where it turns round.
/// </summary>
internal sealed class Movement(Puppet puppet, string name, Layer layer, float length)
{
    /// <summary>In units of the world a second.</summary>
    private const float Speed = 1.5f;

    private readonly SortedDictionary<string, SortedDictionary<string, string>> _bones = new(StringComparer.Ordinal);
    private readonly SortedDictionary<string, SortedDictionary<float, string?>> _slots = new(StringComparer.Ordinal);

    public Puppet Puppet => puppet;

    public float Length => length;

    public Movement Turn(string joint, params ReadOnlySpan<(float Time, float Value)> keys) => Set(joint, "rotation", keys, 1);

    /// <summary>Holds a joint at an angle, with a little life in it.</summary>
    public Movement Hold(string joint, float angle, float life = 0)
    {
        if (life == 0) return Turn(joint, (0, angle));
        return Turn(joint, (0, angle - life), (length / 2, angle + life), (length, angle - life));
    }

    public Movement Forward(string joint, params ReadOnlySpan<(float Time, float Value)> keys) => Set(joint, "x", keys, 1 / Puppet.Unit);

    public Movement Up(string joint, params ReadOnlySpan<(float Time, float Value)> keys) => Set(joint, "y", keys, 1 / Puppet.Unit);

    public Movement Widen(string joint, params ReadOnlySpan<(float Time, float Value)> keys) => Set(joint, "scaleX", keys, 1);

    public Movement Stretch(string joint, params ReadOnlySpan<(float Time, float Value)> keys) => Set(joint, "scaleY", keys, 1);

    /// <summary>From a time on the slot shows another of its sheets; null for none.</summary>
    public Movement Show(string slot, params ReadOnlySpan<(float Time, string? Name)> keys)
    {
        if (!_slots.TryGetValue(slot, out SortedDictionary<float, string?>? shown)) _slots[slot] = shown = [];
        foreach ((float time, string? name) in keys) shown[time] = name;
        return this;
    }

    /// <summary>The values that a joint has between such keys, for legs that have to follow.</summary>
    public Func<float, float> Between(params (float Time, float Value)[] keys)
    {
        float[] slopes = SlopesOf(keys, length);
        return time =>
        {
            int next = Array.FindIndex(keys, key => key.Time > time);
            if (next <= 0) return next == 0 ? keys[0].Value : keys[^1].Value;
            ((float from, float a), (float to, float b)) = (keys[next - 1], keys[next]);
            float t = (time - from) / (to - from), rest = 1 - t;
            return a * (1 + 2 * t) * rest * rest + b * t * t * (3 - 2 * t) + (to - from) * t * rest * (slopes[next - 1] * rest - slopes[next] * t);
        };
    }

    /// <summary>Walks on the spot, as fast as puppets go: a foot on the ground stays behind at the speed of the stage.</summary>
    /// <param name="ground">The share of the time that a foot is on the ground.</param>
    /// <param name="lift">How high a foot rises.</param>
    /// <param name="bob">How far the hips go up and down.</param>
    public Movement Walk(int knee, float ground, float lift, float bob)
    {
        const int keys = 48;
        float reach = Speed * Puppet.Unit * length * ground;
        Func<float, float> hip = time => -bob * MathF.Cos(4 * MathF.PI * (time / length + ground / 2 - 0.25f)) - bob;
        foreach ((string side, float phase) in (ReadOnlySpan<(string, float)>)[("near", 0), ("far", 0.5f)])
        {
            Step([$"{side} leg", $"{side} shin", $"{side} foot"], knee, time => new SKPoint(0, hip(time)), time =>
            {
                float part = (time / length + phase) % 1;
                if (part <= ground) return (reach * (0.5f - part / ground), 0, 0);
                // The foot leaves the ground and comes down as fast as the ground goes.
                float t = (part - ground) / (1 - ground), rest = 1 - t, slope = -Speed * Puppet.Unit * length * (1 - ground);
                float x = reach * (t * t * (3 - 2 * t) - 0.5f) + slope * t * rest * (rest - t);
                float rise = MathF.Sin(MathF.PI * t);
                return (x, lift * rise * rise, 34 * MathF.Sin(2 * MathF.PI * t) * -rise);
            }, keys);
        }

        var heights = new (float, float)[keys / 2 + 1];
        for (int i = 0; i < heights.Length; i++) heights[i] = (length * i / (heights.Length - 1), hip(length * i / (heights.Length - 1)));
        return Up("hip", heights);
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

        for (int i = 0; i < 3; i++) Set(leg[i], "rotation", turns[i], 1, isExact: true);
        return this;

        static float Angle(SKPoint way) => MathF.Atan2(way.Y, way.X);
        static float Degrees(float angle) => Short(angle * 180 / MathF.PI);
        static float Short(float angle) => angle - 360 * MathF.Round(angle / 360);
    }

    /// <summary>Syllables in phrases with pauses between them: a mouth opens by up to an angle, and the head goes along.</summary>
    /// <param name="pace">Syllables in a second.</param>
    /// <param name="arms">Joints that underline each phrase, with their angles.</param>
    public Movement Speak(string jaw, float open, string head, float nod, float pace, int seed, params ReadOnlySpan<(string Joint, float Angle)> arms)
    {
        var random = new Random(seed);
        List<(float, float)> mouth = [(0, 0)], neck = [(0, 0)], phrases = [(0, 0)];
        float time = 0.04f;
        while (time < length - 0.7f)
        {
            int syllables = random.Next(4, 10);
            neck.Add((time + 0.12f, nod * Between(0.4f, 1)));
            phrases.Add((time + 0.24f, phrases.Count % 4 == 1 ? 1 : Between(-0.1f, 0.7f)));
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
            phrases.Add((time + pause * 0.5f, phrases[^1].Item2 * 0.45f));
            mouth.Add((time + pause * 0.9f, 0));
            time += pause;
        }

        neck.Add((length, 0));
        mouth.Add((length, 0));
        phrases.Add((length, 0));
        foreach ((string arm, float angle) in arms) Turn(arm, [.. phrases.Select(phrase => (phrase.Item1, phrase.Item2 * angle))]);
        return Turn(jaw, [.. mouth]).Turn(head, [.. neck]);

        float Between(float low, float high) => low + random.NextSingle() * (high - low);
    }

    public override string ToString()
    {
        string bones = string.Join(",\n        ", _bones.Select(bone =>
        {
            string curves = string.Join(", ", bone.Value.Select(curve => $"\"{curve.Key}\": {curve.Value}"));
            return $"\"{bone.Key}\": {{ {curves} }}";
        }));
        string slots = string.Join(",\n        ", _slots.Select(slot =>
            $"\"{slot.Key}\": {{ \"attachments\": [{string.Join(", ", slot.Value.Select(Write))}] }}"));
        if (slots.Length > 0) slots = $",\n      \"slots\": {{\n        {slots} }}";
        return FormattableString.Invariant($"\"{name}\": {{ \"length\": {length},\n      \"bones\": {{\n        {bones} }}{slots} }}");
    }

    private static string Write(KeyValuePair<float, string?> key) =>
        FormattableString.Invariant($"{{ \"time\": {Round(key.Key)}{(key.Value is null ? "" : $", \"name\": \"{key.Value}\"")} }}");

    /// <param name="isExact">For keys that lie close to each other on a smooth curve.</param>
    private Movement Set(string joint, string channel, ReadOnlySpan<(float Time, float Value)> keys, float scale, bool isExact = false)
    {
        string bone = puppet.BoneOf(joint, layer);
        if (!_bones.TryGetValue(bone, out SortedDictionary<string, string>? curves)) _bones[bone] = curves = new(StringComparer.Ordinal);
        float[] slopes = SlopesOf(keys, length, isExact);
        var texts = new string[keys.Length];
        for (int i = 0; i < keys.Length; i++)
        {
            string slope = slopes[i] == 0 ? "" : FormattableString.Invariant($", {Round(slopes[i] * scale)}, {Round(slopes[i] * scale)}");
            texts[i] = FormattableString.Invariant($"[{Round(keys[i].Time)}, {Round(keys[i].Value * scale)}{slope}]");
        }

        curves[channel] = $"{{ \"keys\": [{string.Join(", ", texts)}] }}";
        return this;
    }

    /// <summary>The slopes of the curve: none at a turning point; elsewhere never so steep that the curve would overshoot.</summary>
    private static float[] SlopesOf(ReadOnlySpan<(float Time, float Value)> keys, float length, bool isExact = false)
    {
        var slopes = new float[keys.Length];
        for (int i = 1; i + 1 < keys.Length; i++) slopes[i] = Slope(keys[i - 1], keys[i], keys[i + 1]);
        // A movement that ends as it began goes on without a halt.
        if (keys.Length > 2 && keys[0].Time == 0 && keys[^1].Time >= length - 0.001f && MathF.Abs(keys[0].Value - keys[^1].Value) < 0.001f)
            slopes[0] = slopes[^1] = Slope((keys[^2].Time - length, keys[^2].Value), keys[0], keys[1]);
        return slopes;

        float Slope((float Time, float Value) before, (float Time, float Value) at, (float Time, float Value) after)
        {
            if (isExact) return (after.Value - before.Value) / (after.Time - before.Time);
            float first = (at.Value - before.Value) / (at.Time - before.Time), second = (after.Value - at.Value) / (after.Time - at.Time);
            return first * second <= 0 ? 0 : 2 * first * second / (first + second);
        }
    }

    private static float Round(float value) => MathF.Round(value, 4) + 0f;
}
