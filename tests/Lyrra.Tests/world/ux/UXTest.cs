using System.Collections.Generic;
using CV.Praxel;
using Stage.Tests;

namespace Lyrra.Tests.Presentation;

/// <summary>A test with a UX manager, and a log of what it hears.</summary>
public abstract class UXTest : EngineTest
{
    protected readonly List<string> _log = [];
    protected readonly UXManager _manager = new(null);

    /// <summary>The log since the last reading.</summary>
    protected string Written
    {
        get
        {
            string text = string.Join(' ', _log);
            _log.Clear();
            return text;
        }
    }
}

internal static class Casts
{
    public static T As<T>(this object? value) => (T)value!;
}
