/*
 * Estimates an integral from samples of a function. Approximate has Interval.Subdivide cut Domain
 * into equal parts, gets a mean height for each from SampleIntegrand, and multiplies the average
 * height by the size of Domain. The static overloads build an instance for a single estimate; a
 * kept instance reads Integrand and Domain anew each time.
 */
using System;
using System.Collections.Generic;
using System.Linq;

namespace CV.Core;

/// <summary>The integral of a function over an interval, approximated by cutting the interval into equal parts.</summary>
public class DefiniteIntegral(Func<double, double> integrand, Interval domain)
{
    public Func<double, double> Integrand { get; set; } = integrand;

    public Interval Domain { get; set; } = domain;

    /// <summary>The function's mean height over one part.</summary>
    public double SampleIntegrand(ApproximationMethod approximationMethod, Interval subdomain)
    {
        (double left, double right) = (subdomain.LeftEndpoint, subdomain.RightEndpoint);
        // Neighbouring parts don't share samples: 10 parts cost 10 calls of the function with a
        // rectangle, 20 with Trapezium and 30 with Simpson.
        return approximationMethod switch
        {
            ApproximationMethod.RectangleLeft => Integrand(left),
            ApproximationMethod.RectangleMidpoint => Integrand(subdomain.Center),
            ApproximationMethod.RectangleRight => Integrand(right),
            ApproximationMethod.Trapezium => (Integrand(left) + Integrand(right)) * 0.5,
            ApproximationMethod.Simpson => (Integrand(left) + Integrand(subdomain.Center) * 4 + Integrand(right)) / 6,
            _ => throw new NotImplementedException(),
        };
    }

    /// <summary>
    /// For x * x over 0 to 1 in two parts, Trapezium finds the heights 0.125 and 0.625, which gives
    /// 1 * 0.75 / 2 = 0.375. Zero parts give NaN; a negative count throws in Enumerable.Range.
    /// </summary>
    public double Approximate(ApproximationMethod approximationMethod, int subdomainCount = 10) =>
        Domain.Size * Domain.Subdivide(subdomainCount).Sum(part => SampleIntegrand(approximationMethod, part)) / subdomainCount;

    public static double Approximate(Func<double, double> integrand, Interval domain,
        ApproximationMethod method = ApproximationMethod.Simpson, int subdomainCount = 10) =>
        new DefiniteIntegral(integrand, domain).Approximate(method, subdomainCount);

    /// <summary>
    /// Interval takes a size, not a right end. With min above max the size is negative, which turns
    /// the sign of the result.
    /// </summary>
    public static double Approximate(Func<double, double> integrand, double min, double max,
        ApproximationMethod method = ApproximationMethod.Simpson, int subdomainCount = 10) =>
        Approximate(integrand, new Interval(min, max - min), method, subdomainCount);

    public enum ApproximationMethod
    {
        RectangleLeft = 0,
        RectangleMidpoint = 1,
        RectangleRight = 2,
        Trapezium = 3,
        Simpson = 4,
    }
}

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
        // Each left end is computed from its index, so that rounding errors don't add up from part
        // to part.
        return Enumerable.Range(0, subintervalCount).Select(i => new Interval(left + width * i, width));
    }
}
