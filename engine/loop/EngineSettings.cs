using System.Collections.Generic;
using System.Reflection;
using Stage.Device;
using Stage.Platform;

namespace Stage;

public sealed class EngineSettings
{
    public required IPlatform Platform { get; init; }

    /// <summary>Where components, data assets and records are found by name.</summary>
    public IReadOnlyList<Assembly> Components { get; init; } = [];

    public ApplicationSettings Application { get; init; } = new();
}
