using System.Collections.Generic;
using Stage;

namespace CV.Praxel;

/// <summary>Finds parts of loaded templates.</summary>
public static class Utility
{
    /// <summary>The nearest object of exactly that name below the parent, inactive ones included.</summary>
    public static SceneObject? GetNamedChild(SceneObject? parent_, string? name_) => GetNamedChild<SceneObject>(parent_, name_);

    /// <summary>That component of the nearest object of the name that has it.</summary>
    public static T? GetNamedChild<T>(SceneObject? parent_, string? name_) where T : EngineObject
    {
        if (parent_ is not { IsAlive: true }) return null;
        var level = new Queue<Transform>([parent_.Transform]);
        while (level.TryDequeue(out Transform? at))
        {
            foreach (Transform child in at.Children)
            {
                if (child.SceneObject.Name == name_ && (child.SceneObject as T ?? child.SceneObject.Get<T>()) is { } found) return found;
                level.Enqueue(child);
            }
        }

        return null;
    }
}
