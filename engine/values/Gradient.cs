using System;
using System.Linq;

namespace Stage;

public record struct ColourKey(float Time, Colour Colour);

public record struct AlphaKey(float Time, float Alpha);

/// <summary>A colour over 0 to 1. Colours and their opacity have keys of their own, straight between keys.</summary>
[Authored]
public sealed class Gradient
{
    private ColourKey[] _colours = [new(0, Colour.White)];
    private AlphaKey[] _alphas = [new(0, 1)];

    public Gradient()
    {
    }

    public Gradient(ColourKey[] colours, AlphaKey[] alphas) => (Colours, Alphas) = (colours, alphas);

    /// <summary>Sorted by time; their own opacity isn't read.</summary>
    [Authored]
    public ColourKey[] Colours { get => [.. _colours]; set => _colours = [.. value.OrderBy(key => key.Time)]; }

    [Authored]
    public AlphaKey[] Alphas { get => [.. _alphas]; set => _alphas = [.. value.OrderBy(key => key.Time)]; }

    /// <summary>White and opaque where there are no keys.</summary>
    public Colour Evaluate(float time)
    {
        Colour colour = _colours.Length == 0 ? Colour.White : _colours[^1].Colour;
        for (int i = 0; i < _colours.Length; i++)
        {
            if (_colours[i].Time < time) continue;
            ColourKey from = _colours[Math.Max(i - 1, 0)], to = _colours[i];
            colour = Colour.Lerp(from.Colour, to.Colour, Share(from.Time, to.Time, time));
            break;
        }

        float alpha = _alphas.Length == 0 ? 1 : _alphas[^1].Alpha;
        for (int i = 0; i < _alphas.Length; i++)
        {
            if (_alphas[i].Time < time) continue;
            AlphaKey from = _alphas[Math.Max(i - 1, 0)], to = _alphas[i];
            alpha = float.Lerp(from.Alpha, to.Alpha, Share(from.Time, to.Time, time));
            break;
        }

        return colour.WithAlpha(alpha);
    }

    public Gradient Copy() => new(_colours, _alphas);

    private static float Share(float from, float to, float time) => to > from ? (time - from) / (to - from) : 1;
}
