using System;
using System.Collections.Generic;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Stage.Drawing;

/// <summary>Draws a band along the way that its object has come. It starts at the object.</summary>
public sealed class TrailRenderer : BandRenderer
{
    /// <summary>Points that lie nearer to each other are one.</summary>
    private const float ShortestPiece = 0.1f;

    /// <summary>However long pieces are seen, the oldest ones go.</summary>
    private const int MostPieces = 4096;

    /// <summary>From the oldest position to the present one, with the times of leaving.</summary>
    private readonly List<(Vector3 Position, double Time)> _way = [];

    /// <summary>The visible part of the way, from the object back.</summary>
    private readonly List<Vector3> _seen = [];

    /// <summary>How long each piece is seen, in seconds.</summary>
    [Authored]
    public float Time { get => Read(field); set => Change(ref field, value); } = 5;

    internal override int PartCount => _seen.Count > 1 ? 1 : 0;

    private protected override ReadOnlySpan<Vector3> PointsInWorld => CollectionsMarshal.AsSpan(_seen);

    /// <summary>Forgets the way up to now.</summary>
    public void Clear()
    {
        _way.Clear();
        _seen.Clear();
    }

    /// <summary>Takes the object's position down, once a frame.</summary>
    internal void Follow()
    {
        (Vector3 Position, double Time) here = (Transform.Position, Stage.Time.ExactNow);
        if (_way.Count > 1 && Vector3.Distance(_way[^2].Position, _way[^1].Position) < ShortestPiece) _way[^1] = here;
        else _way.Add(here);

        // The oldest piece is seen in part: its first end is older than the time, its second one isn't.
        double oldest = here.Time - Time;
        int gone = Math.Max(0, _way.Count - MostPieces);
        while (gone + 1 < _way.Count && _way[gone + 1].Time <= oldest) gone++;
        _way.RemoveRange(0, gone);
        if (_way.Count > 1 && _way[0].Time < oldest)
        {
            double share = (oldest - _way[0].Time) / (_way[1].Time - _way[0].Time);
            _way[0] = (Vector3.Lerp(_way[0].Position, _way[1].Position, (float)share), oldest);
        }

        _seen.Clear();
        for (int i = _way.Count - 1; i >= 0; i--) _seen.Add(_way[i].Position);
    }

    private protected override void SwitchOn()
    {
        Clear();
        Engine.Current.Drawn.Trails.Add(this);
        base.SwitchOn();
    }

    private protected override void SwitchOff()
    {
        Engine.Current.Drawn.Trails.Remove(this);
        base.SwitchOff();
    }
}
