using System;
using CV.Core;

namespace Lyrra.Tests;

/// <summary>Stands still until a test moves it. The real time runs ten times as fast.</summary>
public class TestClock : ITimeProvider
{
    private static readonly DateTime _start = new(2030, 1, 1);

    public double Seconds { get; set; }

    public DateTime Now => _start.AddSeconds(Seconds);

    public DateTime RealTime => _start.AddSeconds(10 * Seconds);
}
