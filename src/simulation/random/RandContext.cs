using System;
using CV.Core;
using Random = CV.Core.Random;

namespace CV.Ivra;

/// <summary>The random functions of scripts, over one generator.</summary>
public class RandContext : IScriptInspectable
{
    public RandContext(Random rand_) => throw new NotSupportedException("RandContext is missing");

    public bool ScriptTryGet(object? key, out object? result) => throw new NotSupportedException("RandContext.ScriptTryGet is missing");
}
