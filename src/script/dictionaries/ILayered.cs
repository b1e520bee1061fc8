using System;

namespace CV.Core.Collections;

/// <summary>A dictionary that lies over others. Whoever reads it goes through them all, which takes stack for each.</summary>
internal interface ILayered
{
    private const int MaxDepth = 1000;

    /// <summary>How many lie on each other here.</summary>
    int Depth { get; }

    static int DepthOf(object base_, object import_)
    {
        int depth = Math.Max((base_ as ILayered)?.Depth ?? 0, (import_ as ILayered)?.Depth ?? 0) + 1;
        return depth <= MaxDepth ? depth : throw new InvalidOperationException("Too many dictionaries lie on each other");
    }
}
