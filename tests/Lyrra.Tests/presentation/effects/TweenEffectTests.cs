/*
 * Looks up an easing by family and, where one is given, by way, then compares its value halfway
 * through to two decimals; cubic in gives 0.5³ = 0.125.
 */
using System;
using CV.Core;
using CV.Praxel;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class TweenEffectTests
{
    [Theory]
    [InlineData("linear", null, 0.5)]
    [InlineData("quadratic", "out", 0.75)]
    [InlineData("cubic", "in", 0.125)]
    [InlineData("exponential", "outin", 0.5)]
    public void Eases_are_found_by_family_and_way(string family, string? way, double half)
    {
        object? ease = TweenEffect.EaseContext.ScriptGet(family);
        if (way is not null) ease = ease.ScriptGet(way);
        Assert.Equal(half, ScriptConvert.Convert<Func<double, double>>(ease)!(0.5), 2);
    }
}
