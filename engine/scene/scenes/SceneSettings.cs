using System.Collections.Generic;

namespace Stage;

/// <summary>Fog, light and the like, by name, as a scene's file gives them: for whoever knows the names.</summary>
public sealed record SceneSettings(Scene Scene, IReadOnlyDictionary<string, object?> Values);
