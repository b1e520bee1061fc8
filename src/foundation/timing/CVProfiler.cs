using System;

namespace CV.Core;

/// <summary>Marks work for a profiler. None is attached, so nothing happens.</summary>
public static class CVProfiler
{
    public static void BeginSample(string name)
    {
    }

    public static SampleDisposer? UseSample(string name) => null;

    public static void EndSample()
    {
    }

    public sealed class SampleDisposer : IDisposable
    {
        public void Dispose()
        {
        }
    }
}
