using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of values that players share through the server.</summary>
public interface IProtoSharedValue
{
    ISharedValue CreateSharedInstance(IScriptInspectable? context_, string? scope_, Dictionary<string, object?>? serializedPayload_);

    string? EvaluateSharedKey(IScriptInspectable? context_);

    TimeSpan EvaluateSharedLifetime(IScriptInspectable? context_);
}
