using System;
using System.Collections.Generic;
using System.Linq;
using System.Text;

namespace CV.Core;

/// <summary>The times measured under one key, in milliseconds: figures over all of them, and percentiles over the latest.</summary>
public class TimedMetric(string type, string subtype1, string subtype2, string subtype3)
{
    public const int MaxTimesMaintained = 1024;

    /// <summary>Milliseconds in a bucket of the histogram. The last bucket takes all that is longer.</summary>
    public const int HistResolution = 5;
    public const int HistNumBuckets = 21;

    public string Type { get; } = type;

    public string Subtype1 { get; } = subtype1;

    public string Subtype2 { get; } = subtype2;

    public string Subtype3 { get; } = subtype3;

    /// <summary>The latest times, in no order.</summary>
    public List<int> Times { get; } = new(16);

    public int Min { get; private set; }

    public int Max { get; private set; }

    public long Total { get; private set; }

    public long TotalSquare { get; private set; }

    public int Count { get; private set; }

    /// <summary>Like the other two: as of the last <see cref="CalculatePercentiles"/>.</summary>
    public int Percentile90 { get; private set; }

    public int Percentile95 { get; private set; }

    public int Percentile99 { get; private set; }

    public int[] HistogramCounts { get; } = new int[HistNumBuckets];

    public int Average => Count == 0 ? 0 : (int)(Total / Count);

    public float Variance => Count < 2 ? 0 : (float)(TotalSquare - Total * Total / Count) / (Count - 1);

    public void AddTime(long time)
    {
        int milliseconds = (int)Math.Min(time, int.MaxValue);
        Min = Count == 0 ? milliseconds : Math.Min(Min, milliseconds);
        Max = Count == 0 ? milliseconds : Math.Max(Max, milliseconds);
        if (Times.Count < MaxTimesMaintained) Times.Add(milliseconds);
        else Times[Count % MaxTimesMaintained] = milliseconds;
        Count++;
        HistogramCounts[Math.Min(milliseconds / HistResolution, HistNumBuckets - 1)]++;
        Total += milliseconds;
        TotalSquare += (long)milliseconds * milliseconds;
    }

    public void CalculatePercentiles()
    {
        int[] sorted = [.. Times];
        Array.Sort(sorted);
        int Percentile(double fraction) => sorted.Length == 0 ? -1 : sorted[(int)(fraction * sorted.Length)];
        Percentile90 = Percentile(0.9);
        Percentile95 = Percentile(0.95);
        Percentile99 = Percentile(0.99);
    }

    /// <summary>Appends the metric as an object of JSON. Texts go in as they are.</summary>
    public void Report(StringBuilder? builder)
    {
        if (builder is null) return;
        CalculatePercentiles();
        (string Name, object Value)[] entries =
        [
            ("type", $"\"{Type}\""), ("sub1", $"\"{Subtype1}\""), ("sub2", $"\"{Subtype2}\""), ("sub3", $"\"{Subtype3}\""),
            ("count", Count), ("min", Min), ("max", Max), ("avg", Average),
            ("p90", Percentile90), ("p95", Percentile95), ("p99", Percentile99),
        ];
        builder.Append("{ ").AppendJoin(", ", entries.Select(entry => $"\"{entry.Name}\": {entry.Value}")).Append(" }");
    }
}
