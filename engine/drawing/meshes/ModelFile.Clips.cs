using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using SharpGLTF.Schema2;
using Stage.Animation;
using Stage.Tweens;

namespace Stage.Drawing;

/// <remarks>The animations in the file.</remarks>
internal sealed partial class ModelFile
{
    /// <summary>How often smooth curves are looked at, in a second.</summary>
    private const int Samples = 60;

    private AnimationClip MakeClip(string name)
    {
        SharpGLTF.Schema2.Animation found = _model.LogicalAnimations.FirstOrDefault(animation => (animation.Name ?? $"{animation.LogicalIndex}") == name)
            ?? throw new KeyNotFoundException($"It has no animation '{name}'.");
        var clip = new AnimationClip { Name = name };
        if (found.Extras?["wrapMode"]?.GetValue<string>() is { } mode) clip.WrapMode = Enum.Parse<WrapMode>(mode);
        foreach (AnimationChannel channel in found.Channels)
        {
            if (channel.TargetNode is not { } node) continue;
            string path = PathOf(node);
            switch (channel.TargetNodePath)
            {
                case PropertyPath.translation:
                    Add("localPosition", KeysOf(channel.GetTranslationSampler(), found.Duration).Select(key => (key.Time, Mirrored(key.Value))));
                    break;
                case PropertyPath.scale:
                    Add("localScale", KeysOf(channel.GetScaleSampler(), found.Duration));
                    break;
                case PropertyPath.rotation:
                    clip.AddTurn(path, CurvesOf([.. Close(KeysOf(channel.GetRotationSampler(), found.Duration))
                        .Select(key => (key.Time, Mirrored(key.Value).AsVector4()))], 4));
                    break;
            }

            void Add(string property, IEnumerable<(float Time, Vector3 Value)> keys)
            {
                Curve[] curves = CurvesOf([.. keys.Select(key => (key.Time, key.Value.AsVector4()))], 3);
                for (int i = 0; i < 3; i++) clip.Add($"{path}:{property}.{"xyz"[i]}", curves[i]);
            }
        }

        return clip;
    }

    private static string PathOf(Node node)
    {
        var names = new List<string>();
        for (Node? at = node; at is not null; at = at.VisualParent) names.Insert(0, NameOf(at));
        return string.Join('/', names);
    }

    /// <summary>The moments between which values go straight from one to the next.</summary>
    private static IEnumerable<(float Time, T Value)> KeysOf<T>(IAnimationSampler<T> sampler, float length)
    {
        switch (sampler.InterpolationMode)
        {
            case AnimationInterpolationMode.LINEAR:
                return sampler.GetLinearKeys();
            case AnimationInterpolationMode.STEP:
                (float Time, T Value)[] steps = [.. sampler.GetLinearKeys()];
                return steps.SelectMany((key, i) => i == 0 ? [key] : ((float, T)[])[(key.Time, steps[i - 1].Value), key]);
            default:
                SharpGLTF.Animations.ICurveSampler<T> curve = sampler.CreateCurveSampler();
                return Enumerable.Range(0, (int)MathF.Ceiling(length * Samples) + 1).Select(i => MathF.Min((float)i / Samples, length))
                    .Select(time => (time, curve.GetPoint(time)));
        }
    }

    /// <summary>Has each turn go the short way. On long ways the numbers alone would be early in the middle and late at both ends.</summary>
    private static IEnumerable<(float Time, Quaternion Value)> Close(IEnumerable<(float Time, Quaternion Value)> keys)
    {
        const float widest = 15;
        (float Time, Quaternion Value)? before = null;
        foreach ((float time, Quaternion value) in keys)
        {
            Quaternion near = value;
            if (before is { } last)
            {
                if (Quaternion.Dot(last.Value, value) < 0) near = -value;
                int steps = time > last.Time ? (int)MathF.Ceiling(Rotation.Angle(last.Value, near) / widest) : 1;
                for (int i = 1; i < steps; i++)
                {
                    float share = (float)i / steps;
                    yield return (last.Time + (time - last.Time) * share, Rotation.SlerpUnclamped(last.Value, near, share));
                }
            }

            yield return (time, near);
            before = (time, near);
        }
    }

    private static Curve[] CurvesOf((float Time, Vector4 Value)[] keys, int count)
    {
        var curves = new Curve[count];
        for (int number = 0; number < count; number++)
        {
            curves[number] = new Curve();
            for (int i = 0; i < keys.Length; i++)
                curves[number].Add(new CurveKey(keys[i].Time, keys[i].Value[number], Slope(i - 1, number), Slope(i, number)));
        }

        return curves;

        float Slope(int from, int number) => from >= 0 && from + 1 < keys.Length && keys[from + 1].Time - keys[from].Time is var time and > 0
            ? (keys[from + 1].Value[number] - keys[from].Value[number]) / time
            : 0;
    }
}
