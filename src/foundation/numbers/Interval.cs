/*
 * Keeps a range as its two ends, from which size and center are computed anew on each read.
 */
using System.Collections.Generic;
using System.Linq;

namespace CV.Core;

/// <summary>Everything between two numbers, both included.</summary>
public struct Interval(double leftEndpoint, double size)
{
    public double LeftEndpoint = leftEndpoint;
    public double RightEndpoint = leftEndpoint + size;

    public readonly double Size => RightEndpoint - LeftEndpoint;

    public readonly double Center => (LeftEndpoint + RightEndpoint) * 0.5;

    public readonly IEnumerable<Interval> Subdivide(int subintervalCount)
    {
        (double left, double width) = (LeftEndpoint, Size / subintervalCount);
        // Each left end is computed from the first, so rounding errors don't add up; 0 to 1 in 4
        // starts at 0, 0.25, 0.5, 0.75.
        return Enumerable.Range(0, subintervalCount).Select(i => new Interval(left + width * i, width));
    }
}
