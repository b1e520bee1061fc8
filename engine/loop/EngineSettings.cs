using System;
using System.Collections.Generic;
using System.Reflection;
using Stage.Device;
using Stage.Platform;

namespace Stage;

public sealed class EngineSettings
{
    public required IPlatform Platform { get; init; }

    /// <summary>The assemblies in which components, data assets and records are found by name.</summary>
    public IReadOnlyList<Assembly> Components { get; init; } = [];

    /// <summary>How long quitting waits for work that is under way. In real time, also where frames have another clock.</summary>
    public TimeSpan LongestLastWork { get; init; } = TimeSpan.FromSeconds(5);

    public ApplicationSettings Application { get; init; } = new();
}
