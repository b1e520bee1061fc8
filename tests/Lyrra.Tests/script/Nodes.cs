using CV.Core;
using Lyrra.Workshop;

namespace Lyrra.Tests.Script;

internal static class Nodes
{
    /// <summary>For helpers that take plain values as well as scripts, which are written with <see cref="Terms"/>.</summary>
    public static Expression Of(object? value) => value switch
    {
        Expression node => node,
        Term term => term,
        _ => Terms.Value(value),
    };
}
