/*
 * Runs an endless routine that waits a random time, slides the texture offset by a random amount,
 * and then brings the offset back into 0 to 1. The first run begins at the start, once the
 * renderer's material is known; later ones begin when the object is enabled again. Each run first
 * ends the routine and the tween before it, so that only one moves the offset.
 */
using System;
using System.Collections;
using System.Numerics;
using Stage;
using Stage.Drawing;
using Stage.Tweens;

namespace CV.Praxel;

/// <summary>Moves the texture of its renderer by jerks, with pauses between them. Offered to stories.</summary>
public class IntermittentUVScroll : ScriptBehaviour
{
    // In seconds.
    public float waitTimeMin = 0.2f;
    public float waitTimeMax = 1;
    public float scrollTimeMin = 0.1f;
    public float scrollTimeMax = 0.2f;

    // In textures: x lies between the two x, y between the two y.
    public Vector2 scrollAmountMin = new(0, 0.3f);
    public Vector2 scrollAmountMax = new(0, 0.8f);

    public string textureId = "_MainTex";
    public Material? mat;

    private Routine? _scrolling;
    private Tween _jerk;

    protected override void WhenStarted()
    {
        if (SceneObject.Get<Renderer>() is not { } renderer) return;
        mat = renderer.Material;
        Begin();
    }

    /// <summary>Hiding the object has ended the routine.</summary>
    protected override void WhenEnabled()
    {
        // Null on the first enabling, which comes before the start, and for good where there is no
        // renderer.
        if (_scrolling is not null) Begin();
    }

    private void Begin()
    {
        StopRoutine(_scrolling);
        _jerk.Kill();
        _scrolling = StartRoutine(Scroll());
    }

    private IEnumerator Scroll()
    {
        while (true)
        {
            yield return Wait.Seconds(SharedRandom.NextFloat(waitTimeMin, waitTimeMax));
            if (mat is not { IsAlive: true } material) yield break;
            float time = SharedRandom.NextFloat(scrollTimeMin, scrollTimeMax);
            // Counts from the present offset, so a jerk that was cut short goes on from where it
            // stopped.
            Vector2 target = material.GetTextureOffset(textureId) + new Vector2(
                SharedRandom.NextFloat(scrollAmountMin.X, scrollAmountMax.X), SharedRandom.NextFloat(scrollAmountMin.Y, scrollAmountMax.Y));
            _jerk = Tween.To(() => material.GetTextureOffset(textureId), offset => material.SetTextureOffset(textureId, offset), target, time)
                .With(Ease.Linear);
            yield return Wait.Seconds(time);
            // Ended first, or a late step of the tween could overwrite the wrapped offset.
            _jerk.Kill();
            material.SetTextureOffset(textureId, new Vector2(Wrap(target.X), Wrap(target.Y)));
        }
    }

    /// <summary>
    /// Drops whole textures, which doesn't show on a repeating one: 1.3 becomes 0.3, -0.2 becomes
    /// 0.8, and exactly 1 stays.
    /// </summary>
    private static float Wrap(float offset) => offset is > 1 or < 0 ? offset - MathF.Floor(offset) : offset;
}
