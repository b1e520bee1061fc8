/*
 * Gives each engine its own asset library, created with it.
 */
using Stage.Assets;

namespace Stage;

public sealed partial class Engine
{
    public AssetLibrary Assets { get; } = new();
}
