using System;

namespace CV.Core.Extensions;

/// <summary>The two parts of a partitioned span.</summary>
public readonly ref struct PartitionSplit<T>(Span<T> trueRange, Span<T> falseRange)
{
    public readonly Span<T> TrueRange = trueRange;
    public readonly Span<T> FalseRange = falseRange;
}
