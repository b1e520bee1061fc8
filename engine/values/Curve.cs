using System;
using System.Collections.Generic;

namespace Stage;

/// <summary>A value over time: cubic between keys, which stay sorted by time.</summary>
[Authored]
public sealed class Curve : IReadFromData
{
    [Authored]
    private List<CurveKey> _keys = [];

    public Curve()
    {
    }

    public Curve(params ReadOnlySpan<CurveKey> keys)
    {
        foreach (CurveKey key in keys) Add(key);
    }

    public static Curve Straight(float fromTime, float fromValue, float toTime, float toValue)
    {
        float slope = (toValue - fromValue) / (toTime - fromTime);
        return new Curve(new CurveKey(fromTime, fromValue, slope, slope), new CurveKey(toTime, toValue, slope, slope));
    }

    [Authored]
    public CurveWrap Before { get; set; }

    [Authored]
    public CurveWrap After { get; set; }

    public int Count => _keys.Count;

    /// <summary>Setting a key keeps its place: its time must stay between its neighbours'.</summary>
    public CurveKey this[int index] { get => _keys[index]; set => _keys[index] = value; }

    /// <summary>Puts the key behind those of the same time and returns its index.</summary>
    public int Add(CurveKey key)
    {
        int index = _keys.Count;
        while (index > 0 && _keys[index - 1].Time > key.Time) index--;
        _keys.Insert(index, key);
        return index;
    }

    public void RemoveAt(int index) => _keys.RemoveAt(index);

    public void Clear() => _keys.Clear();

    /// <summary>The largest value of a key; 0 without keys.</summary>
    internal float Highest
    {
        get
        {
            float highest = _keys.Count == 0 ? 0 : _keys[0].Value;
            foreach (CurveKey key in _keys) highest = Math.Max(highest, key.Value);
            return highest;
        }
    }

    /// <summary>0 without keys.</summary>
    public float Evaluate(float time)
    {
        if (_keys.Count == 0) return 0;
        time = Wrap(time, _keys[0].Time, _keys[^1].Time);
        int next = FindNext(time);
        if (next == 0) return _keys[0].Value;
        if (next == _keys.Count) return _keys[^1].Value;

        CurveKey from = _keys[next - 1], to = _keys[next];
        float length = to.Time - from.Time;
        float t = (time - from.Time) / length, t2 = t * t, t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * from.Value + (t3 - 2 * t2 + t) * length * from.OutTangent
            + (3 * t2 - 2 * t3) * to.Value + (t3 - t2) * length * to.InTangent;
    }

    public Curve Copy()
    {
        var copy = new Curve { Before = Before, After = After };
        copy._keys.AddRange(_keys);
        return copy;
    }

    /// <summary>Files may list the keys in any order.</summary>
    void IReadFromData.WhenRead()
    {
        List<CurveKey> keys = _keys;
        _keys = new List<CurveKey>(keys.Count);
        foreach (CurveKey key in keys) Add(key);
    }

    /// <summary>The first key behind a time.</summary>
    private int FindNext(float time)
    {
        int from = 0, to = _keys.Count;
        while (from < to)
        {
            int middle = (from + to) / 2;
            if (_keys[middle].Time <= time) from = middle + 1;
            else to = middle;
        }

        return from;
    }

    private float Wrap(float time, float first, float last)
    {
        float length = last - first;
        CurveWrap wrap = time < first ? Before : time > last ? After : CurveWrap.Clamp;
        if (wrap == CurveWrap.Clamp || !(length > 0)) return Math.Clamp(time, first, last);
        float passes = (time - first) / length;
        float whole = MathF.Floor(passes), part = passes - whole;
        bool backwards = wrap == CurveWrap.PingPong && whole % 2 != 0;
        return first + length * (backwards ? 1 - part : part);
    }
}

/// <summary>A point of a curve with the slopes at which the curve arrives and leaves; flat where none are given.</summary>
public record struct CurveKey(float Time, float Value, float InTangent = 0, float OutTangent = 0);

/// <summary>How a curve goes on before its first and after its last key.</summary>
public enum CurveWrap
{
    /// <summary>Holds the value of the nearest key.</summary>
    Clamp,
    Loop,
    PingPong,
}
