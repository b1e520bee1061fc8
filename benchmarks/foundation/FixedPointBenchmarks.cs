/*
 * Times multiplication and division of FixedPointNumber and of decimal over the same operands.
 * Fill writes each value to both arrays, and every benchmark walks them in neighbouring pairs.
 * OperationsPerInvoke divides the time of a run by Count, so the results are per operation. The
 * last result is returned so that the arithmetic isn't optimized away.
 */
using System;
using BenchmarkDotNet.Attributes;
using CV.Core;

namespace Lyrra.Benchmarks;

/// <summary>Fixed-point arithmetic against decimal, the platform's other exact number type. At most half the time is what we hold.</summary>
public class FixedPointBenchmarks
{
    private const int Count = 1_000;

    /// <summary>
    /// One more than Count, because the last pair is 999 and 1000.
    /// </summary>
    private readonly FixedPointNumber[] _numbers = new FixedPointNumber[Count + 1];
    private readonly decimal[] _decimals = new decimal[Count + 1];

    /// <summary>Magnitude of the operands: story values are small, times and scores are not.</summary>
    [Params(10, 100_000)]
    public int Size { get; set; }

    [GlobalSetup]
    public void Fill()
    {
        var random = new CV.Core.Random(7);
        for (int i = 0; i <= Count; i++)
        {
            // The added 1 keeps small divisors away from zero. Every third value is negative, so
            // among three neighbouring pairs two have mixed signs and one has none negative.
            double value = Math.Round(random.Double() * Size + 1, 5) * (i % 3 == 0 ? -1 : 1);
            (_numbers[i], _decimals[i]) = (FixedPointNumber.Create(value), (decimal)value);
        }
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public FixedPointNumber Multiply()
    {
        FixedPointNumber last = default;
        for (int i = 0; i < Count; i++) last = _numbers[i] * _numbers[i + 1];
        return last;
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public decimal MultiplyDecimal()
    {
        decimal last = 0;
        for (int i = 0; i < Count; i++) last = _decimals[i] * _decimals[i + 1];
        return last;
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public FixedPointNumber Divide()
    {
        FixedPointNumber last = default;
        for (int i = 0; i < Count; i++) last = _numbers[i] / _numbers[i + 1];
        return last;
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public decimal DivideDecimal()
    {
        decimal last = 0;
        for (int i = 0; i < Count; i++) last = _decimals[i] / _decimals[i + 1];
        return last;
    }
}
