namespace Stage;

/// <summary>Where scenes come from.</summary>
public interface ISceneSource
{
    /// <summary>Reads a scene by its name or address; null where there is none. Each call makes new objects.</summary>
    Operation<SceneContent>? Load(string nameOrAddress);
}
