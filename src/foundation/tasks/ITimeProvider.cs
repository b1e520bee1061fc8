using System;

namespace CV.Core;

/// <summary>A game clock beside the real one.</summary>
public interface ITimeProvider
{
    /// <summary>Scaled time, where the provider scales.</summary>
    DateTime Now { get; }

    DateTime RealTime { get; }
}
