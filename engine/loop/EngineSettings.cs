using Stage.Platform;

namespace Stage;

public sealed class EngineSettings
{
    public required IPlatform Platform { get; init; }
}
