using System.Collections.Generic;

namespace Stage.Animation;

/// <summary>The mix of all clips that move an object and everything below it. Layers are given from the top down.</summary>
internal sealed class Pose(Component owner)
{
    /// <summary>An object that a pose switches on or off may bind another clip meanwhile.</summary>
    private readonly List<Channel> _channels = [];

    /// <summary>Finds what the clip moves. Objects that aren't there are left out: one clip can serve different skins.</summary>
    public BoundClip Bind(AnimationClip clip)
    {
        _channels.RemoveAll(static channel => !channel.IsAlive);
        var channels = new Channel?[clip.Tracks.Count];
        for (int i = 0; i < channels.Length; i++) channels[i] = Find(clip.Tracks[i]);
        return new BoundClip(clip, channels);
    }

    public void EndLayer(float weight = 1)
    {
        foreach (Channel channel in _channels) channel.EndLayer(weight);
    }

    public void Apply()
    {
        for (int i = 0; i < _channels.Count; i++) _channels[i].Apply();
    }

    private Channel? Find(Track track)
    {
        Transform? found = track.Path.Length == 0 ? owner.Transform : owner.Transform.Find(track.Path);
        if (found is null || track.Property.TargetOf(found.SceneObject) is not { } target) return null;
        if (_channels.Find(channel => channel.Moves(target, track.Property)) is { } known) return known;
        var channel = new Channel(target, track.Property);
        _channels.Add(channel);
        return channel;
    }
}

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
