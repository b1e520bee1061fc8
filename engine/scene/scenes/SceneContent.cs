using System.Collections.Generic;

namespace Stage;

/// <summary>The content of a scene file: objects that are outside of every scene until they wake.</summary>
public sealed class SceneContent
{
    /// <summary>The address where the scene was found; null where the name that was asked for is the address.</summary>
    public string? Address { get; init; }

    public List<SceneObject> Objects { get; } = [];

    /// <summary>Fog, light and the like by name, for the parts that asked for them.</summary>
    public Dictionary<string, object?> Settings { get; } = [];
}
