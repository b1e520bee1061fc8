using System;
using System.Collections.Generic;
using System.Linq;
using Stage.Animation;

namespace Stage.Skeletons;

/// <summary>How a skeleton moves: curves that turn bones and colour slots, pictures that change, and calls on the way.</summary>
[Authored]
public sealed class SkeletonAnimation : IPlayed
{
    [Authored] private Dictionary<string, Curve> _curves = [];
    [Authored] private Dictionary<string, List<AttachmentKey>> _attachments = [];
    [Authored] private List<OrderKey> _order = [];
    [Authored] private List<ClipEvent> _events = [];

    private ValueCurve[] _values = [];
    private (int Slot, AttachmentKey[] Keys)[] _changes = [];

    public string Name { get; private set; } = "";

    /// <summary>Up to the last key or event, where nothing else is said.</summary>
    [Authored]
    public float Length { get; private set; }

    WrapMode IPlayed.WrapMode => WrapMode.ClampForever;

    IReadOnlyList<ClipEvent> IPlayed.Events => _events;

    internal void Connect(string name, SkeletonData data)
    {
        Name = name;
        _values = [.. _curves.SelectMany(item => data.FindValues(item.Key, name), (item, place) => new ValueCurve(place, item.Value))];
        _changes = [.. _attachments.Select(item => (data.FindSlot(item.Key, name), Connect(item.Key, item.Value, data))).Where(item => item.Item1 >= 0)];
        _order = [.. _order.OrderBy(key => key.Time).Select(key => key with { Order = data.Reorder(key.Moves, name) })];
        _events = [.. _events.OrderBy(moment => moment.Time)];
        if (Length > 0) return;
        Length = _curves.Values.Select(curve => curve.Count == 0 ? 0 : curve[^1].Time)
            .Concat(_attachments.Values.SelectMany(keys => keys).Select(key => key.Time))
            .Concat(_order.Select(key => key.Time))
            .Concat(_events.Select(moment => moment.Time))
            .DefaultIfEmpty().Max();
    }

    /// <summary>Changes what the animation speaks of; the rest stays as it is.</summary>
    internal void Show(SkeletonPose pose, float time)
    {
        float[] values = pose.Values;
        foreach (ref readonly ValueCurve value in _values.AsSpan())
            values[value.Place.Index] = value.Place.Rest + value.Place.Factor * value.Curve.Evaluate(time);
        foreach ((int slot, AttachmentKey[] keys) in _changes)
        {
            for (int i = keys.Length - 1; i >= 0; i--)
            {
                if (keys[i].Time > time) continue;
                pose.Worn[slot] = keys[i].Number;
                break;
            }
        }

        for (int i = _order.Count - 1; i >= 0; i--)
        {
            if (_order[i].Time > time) continue;
            pose.Order = _order[i].Order;
            break;
        }
    }

    private AttachmentKey[] Connect(string slot, List<AttachmentKey> keys, SkeletonData data) =>
        [.. keys.OrderBy(key => key.Time).Select(key => key with { Number = data.FindAttachment(slot, key.Name, Name) })];

    private readonly record struct ValueCurve(ValuePlace Place, Curve Curve);
}

/// <summary>Which number of a pose a curve moves: from where it rests, by how much.</summary>
internal readonly record struct ValuePlace(int Index, float Rest, float Factor);

/// <summary>From some moment on another attachment hangs in a slot, or nothing.</summary>
public record struct AttachmentKey(float Time, string? Name)
{
    internal int Number { get; init; }
}

/// <summary>From some moment on slots are drawn in another order: some are moved nearer by a number of places, or farther.</summary>
public record struct OrderKey(float Time, Dictionary<string, int> Moves)
{
    internal int[] Order { get; init; } = [];
}
