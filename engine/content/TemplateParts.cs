using System.Collections.Generic;
using System.Runtime.CompilerServices;

namespace Stage.Content;

/// <summary>The objects of loaded templates by the ids that their files give them.</summary>
internal static class TemplateParts
{
    private static readonly ConditionalWeakTable<SceneObject, Dictionary<string, SceneObject>> s_parts = [];

    public static void Set(SceneObject template, Dictionary<string, SceneObject> parts) => s_parts.AddOrUpdate(template, parts);

    /// <summary>The parts of a copy by the ids of its template. Parts that went since have none.</summary>
    public static IEnumerable<KeyValuePair<string, SceneObject>> InCopy(SceneObject template, SceneObject copy)
    {
        if (!s_parts.TryGetValue(template, out Dictionary<string, SceneObject>? parts)) yield break;
        foreach ((string id, SceneObject part) in parts)
        {
            if (part.IsAlive && Copier.Counterpart(part, template, copy) is { } counterpart) yield return new(id, counterpart);
        }
    }
}
