namespace Stage.Animation;

/// <summary>A clip and what it moves on one object.</summary>
internal sealed class BoundClip(AnimationClip clip, Channel?[] channels)
{
    public void Add(float time, float weight, BlendMode mode = BlendMode.Blend)
    {
        for (int i = 0; i < channels.Length; i++)
        {
            if (mode == BlendMode.Additive) channels[i]?.AddOn(clip.Tracks[i], time, weight);
            else channels[i]?.Add(clip.Tracks[i], time, weight);
        }
    }
}
