using System;
using CV.Core;

namespace CV.Praxel;

/// <summary>How the values of scripts are written for servers.</summary>
public static class GameJson
{
    /// <summary>A value of a story becomes what it holds. Times become ticks, and numbers of scripts plain ones; anything else stays.</summary>
    public static object? CustomSerializer(object? value) => value.UnwrapGettable() switch
    {
        DateTime time => time.Ticks,
        TimeSpan time => time.Ticks,
        FixedPointNumber number => number.ToDouble(),
        var held => held,
    };
}
