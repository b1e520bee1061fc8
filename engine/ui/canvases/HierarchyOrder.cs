using System;
using System.Collections.Generic;

namespace Stage.UI;

/// <summary>Which of two objects comes first: scene by scene, parents before children, siblings in their order.</summary>
public static class HierarchyOrder
{
    public static int Compare(Transform a, Transform b)
    {
        int levelA = LevelOf(a), levelB = LevelOf(b), difference = levelA - levelB;
        for (; levelA > levelB; levelA--) a = a.Parent!;
        for (; levelB > levelA; levelB--) b = b.Parent!;
        if (a == b) return difference;
        while (a.Parent != b.Parent) (a, b) = (a.Parent!, b.Parent!);
        int scenes = a.Parent is null ? PlaceOf(a.SceneObject.Scene) - PlaceOf(b.SceneObject.Scene) : 0;
        return scenes != 0 ? scenes : a.SiblingIndex - b.SiblingIndex;
    }

    private static int LevelOf(Transform at)
    {
        int level = 0;
        while (at.Parent is { } above) (at, level) = (above, level + 1);
        return level;
    }

    /// <summary>
    /// The scene's place among the loaded ones. Objects that are kept when scenes go belong to none of these, and come last.
    /// </summary>
    private static int PlaceOf(Scene? scene)
    {
        IReadOnlyList<Scene> loaded = Engine.Current.Scenes.Loaded;
        for (int i = 0; i < loaded.Count; i++)
        {
            if (loaded[i] == scene) return i;
        }

        return loaded.Count;
    }
}
