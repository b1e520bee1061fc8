using System.Collections.Generic;

namespace Stage;

/// <summary>What a scene file holds: its objects, outside of every scene until they wake.</summary>
public sealed class SceneContent
{
    public List<SceneObject> Objects { get; } = [];

    /// <summary>Fog, light and the like by name, for whoever asked for them.</summary>
    public Dictionary<string, object?> Settings { get; } = [];
}
