using System;
using System.Collections;
using System.Numerics;
using Stage;
using Stage.Text;

namespace CV.Praxel;

/// <summary>Moves or colours the letters of the text on its object. Only texts in a canvas are animated. Offered to stories.</summary>
public class VertexAttributeModifier : ScriptBehaviour
{
    public enum AnimationMode
    {
        /// <summary>The letters get another colour, one after the other.</summary>
        VertexColor = 0,
        Wave = 1,
        Jitter = 2,
        /// <summary>The text lies along the curve in depth, and stands still.</summary>
        WarpY = 3,
        /// <summary>The text lies along the curve in its own plane, and stands still.</summary>
        WarpZ = 4,
        Dangling = 5,
        Reveal = 6,
    }

    private const int JitterSteps = 10_000;

    /// <summary>The distance along the curve over which its slope is measured, in shares of the width.</summary>
    private const float Ahead = 0.0001f;

    private readonly Pause _pause = new();
    private MeshText? _text;
    private Routine? _running;

    /// <summary>Read when the component is enabled.</summary>
    public AnimationMode MeshAnimationMode = AnimationMode.Wave;

    /// <summary>The form of waves and warps, from 0 to 1 along the text.</summary>
    public Curve VertexCurve = new(new(0, 0), new(0.25f, 2), new(0.5f, 0), new(0.75f, 2), new(1, 0));

    /// <summary>How far letters turn when they jitter.</summary>
    public float AngleMultiplier = 1;

    /// <summary>How long they stay between two jolts.</summary>
    public float SpeedMultiplier = 1;

    /// <summary>How high waves and warps are, and how far letters jitter.</summary>
    public float CurveScale = 1;

    public static Curve CopyAnimationCurve(Curve curve) => curve.Copy();

    /// <summary>Ends what ran before.</summary>
    public void StartAnimationRoutine()
    {
        StopRoutine(_running);
        IEnumerator? steps = _text is not { IsAlive: true } text ? null : MeshAnimationMode switch
        {
            AnimationMode.VertexColor => AnimateVertexColors(text),
            AnimationMode.Wave => TakeOver(text, AnimateVertexPositions(text)),
            AnimationMode.Jitter => TakeOver(text, AnimateVertexPositionsJitter(text)),
            AnimationMode.WarpY => TakeOver(text, AnimateVertexPositionsWarp(text, inDepth: true)),
            AnimationMode.WarpZ => TakeOver(text, AnimateVertexPositionsWarp(text, inDepth: false)),
            _ => null,
        };
        _running = steps is null ? null : StartRoutine(steps);
    }

    protected override void WhenWoken() => _text = SceneObject.Get<MeshTextScene>() is null ? SceneObject.Get<MeshTextUI>() : null;

    protected override void WhenEnabled() => StartAnimationRoutine();

    /// <summary>Meanwhile the text isn't built without its animation, not even for the frame in which it changes.</summary>
    private static IEnumerator TakeOver(MeshText text, IEnumerator steps)
    {
        bool isOver = false;
        text.Rendering = MeshRendering.LeaveToCaller;
        try
        {
            while (steps.MoveNext()) yield return steps.Current;
            isOver = true;
        }
        finally
        {
            text.Rendering = MeshRendering.Render;
            // An animation that has come to its end leaves the text as it is.
            if (!isOver) text.MarkChanged();
        }
    }

    private IEnumerator AnimateVertexColors(MeshText text)
    {
        for (int current = 0; ; current++)
        {
            int count = text.Info.Characters.Count;
            if (count == 0)
            {
                yield return _pause.For(0.25f, text);
                continue;
            }

            // The text may have become shorter.
            if (current >= count) current = 0;
            if (text.Info is var info && info.Characters[current] is { IsVisible: true } letter)
            {
                var colour = new Colour32((byte)SharedRandom.Next(0, 255), (byte)SharedRandom.Next(0, 255), (byte)SharedRandom.Next(0, 255));
                info.Letters.Colours.AsSpan(letter.FirstVertex, 4).Fill(colour);
                text.SetMesh(info.Letters.Mesh);
            }

            yield return _pause.For(0.05f);
        }
    }

    private IEnumerator AnimateVertexPositions(MeshText text)
    {
        (VertexCurve.Before, VertexCurve.After) = (CurveWrap.Loop, CurveWrap.Loop);
        int step = 0;
        while (true)
        {
            TextInfo info = Rebuild(text);
            int count = info.Characters.Count;
            for (int i = 0; i < count; i++)
            {
                if (info.Characters[i] is not { IsVisible: true } letter) continue;
                float height = VertexCurve.Evaluate((float)i / count + step / 50f) * CurveScale;
                foreach (ref Vector3 corner in info.Letters.Positions.AsSpan(letter.FirstVertex, 4)) corner.Y += height;
            }

            text.SetMesh(info.Letters.Mesh);
            yield return _pause.For(0.025f, text);
            if (_pause.IsTimeOver) step++;
        }
    }

    private IEnumerator AnimateVertexPositionsJitter(MeshText text)
    {
        for (int step = 0; step < JitterSteps; step++)
        {
            TextInfo info = Rebuild(text);
            for (int i = 0; i < info.Characters.Count; i++)
            {
                if (info.Characters[i] is not { IsVisible: true } letter) continue;
                var way = new Vector3(SharedRandom.NextFloat(-0.25f, 0.25f), SharedRandom.NextFloat(-0.25f, 0.25f), 0) * CurveScale;
                (float sine, float cosine) = MathF.SinCos(SharedRandom.NextFloat(-5, 5) * AngleMultiplier * (MathF.PI / 180));
                Move(info.Letters, letter, way, new Vector3(cosine, sine, 0));
            }

            text.SetMesh(info.Letters.Mesh);
            yield return _pause.For(SpeedMultiplier * 0.1f, text);
        }
    }

    /// <summary>Bends the text along the curve, anew whenever the text, the scale or the second key of the curve is another.</summary>
    private IEnumerator AnimateVertexPositionsWarp(MeshText text, bool inDepth)
    {
        (VertexCurve.Before, VertexCurve.After) = (CurveWrap.Clamp, CurveWrap.Clamp);
        text.HasChanged = true;
        (float scale, float key) = (0, 0);
        while (true)
        {
            float keyNow = VertexCurve.Count > 1 ? VertexCurve[1].Value : 0;
            if (!text.HasChanged && CurveScale == scale && keyNow == key)
            {
                yield return null;
                continue;
            }

            (scale, key) = (CurveScale, keyNow);
            TextInfo info = Rebuild(text);
            Bounds letters = text.TextBounds;
            Rect area = text.RectTransform.Rect;
            (float left, float width) = inDepth ? (letters.Min.X, letters.Max.X - letters.Min.X) : (area.X, area.Width);
            // A single key or a text without a width has no curve to lie along.
            for (int i = 0; i < info.Characters.Count && VertexCurve.Count > 1 && width > 0; i++)
            {
                if (info.Characters[i] is not { IsVisible: true } letter) continue;
                float share = (MiddleOf(info.Letters, letter) - left) / width;
                float height = VertexCurve.Evaluate(share) * scale, next = VertexCurve.Evaluate(share + Ahead) * scale;
                Vector2 slope = new Vector2(Ahead * width, next - height).Normalized();
                if (slope == default) slope = Vector2.UnitX;
                if (inDepth) Move(info.Letters, letter, new Vector3(0, 0, height), new Vector3(slope.X, 0, slope.Y));
                else Move(info.Letters, letter, new Vector3(0, height, 0), new Vector3(slope, 0));
            }

            text.SetMesh(info.Letters.Mesh);
            yield return _pause.For(0.025f, text);
        }
    }

    private static TextInfo Rebuild(MeshText text)
    {
        text.Rebuild();
        return text.Info;
    }

    private static float MiddleOf(LetterMesh letters, in LetterInfo letter) =>
        (letters.Positions[letter.FirstVertex].X + letters.Positions[letter.FirstVertex + 2].X) / 2;

    /// <summary>Turns a letter about the middle of its foot, and moves it.</summary>
    /// <param name="right">Where its right side points to then: upwards, or into the depth.</param>
    private static void Move(LetterMesh letters, in LetterInfo letter, Vector3 way, Vector3 right)
    {
        var foot = new Vector3(MiddleOf(letters, letter), letter.Baseline, 0);
        var up = new Vector3(-right.Y, right.Z == 0 ? right.X : 1, 0);
        foreach (ref Vector3 corner in letters.Positions.AsSpan(letter.FirstVertex, 4))
            corner = foot + way + right * (corner.X - foot.X) + up * (corner.Y - foot.Y);
    }

    /// <summary>
    /// A single wait for all steps: texts that move in each frame make no garbage. A text that changes isn't kept waiting.
    /// </summary>
    private sealed class Pause : Wait
    {
        private float _start, _seconds;
        private MeshText? _text;

        public bool IsTimeOver => Time.Now - _start >= _seconds;

        public override bool IsOver => IsTimeOver || _text is { HasChanged: true };

        public Pause For(float seconds, MeshText? text = null)
        {
            (_start, _seconds, _text) = (Time.Now, seconds, text);
            return this;
        }
    }
}
