using System.Linq;

namespace Stage.Assets;

/// <summary>Scenes come from the same catalogs as everything else, but each load makes new objects.</summary>
internal sealed class SceneSource(AssetLibrary library) : ISceneSource
{
    public Operation<SceneContent>? Load(string nameOrAddress) =>
        library.Catalogs.Select(catalog => catalog.FindScene(nameOrAddress)).FirstOrDefault(found => found is not null) is { } location
            ? library.LoadScene(location)
            : null;
}
