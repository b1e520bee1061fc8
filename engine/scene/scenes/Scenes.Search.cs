using System;
using System.Collections.Generic;

namespace Stage;

/// <summary>Searches go through all loaded scenes in order, parents before children, and meet active objects only.</summary>
public sealed partial class Scenes
{
    public Scene? FindScene(string nameOrAddress) =>
        _loaded.Find(scene => scene.Name == nameOrAddress || scene.Address == nameOrAddress);

    public SceneObject? Find(string name) => Search(name, static (found, name) => found.Name == name);

    public SceneObject? FindTagged(string tag) => Search(tag, static (found, tag) => found.Tag == tag);

    /// <summary>Adds what is found to the list.</summary>
    public void FindAllTagged(string tag, List<SceneObject> found) => Search((tag, found), static (candidate, wanted) =>
    {
        if (candidate.Tag == wanted.tag) wanted.found.Add(candidate);
        return false;
    });

    /// <summary>The first component of a class, base class or interface.</summary>
    public T? Find<T>(bool includeInactive = false) where T : class
    {
        for (int i = 0; i <= _loaded.Count; i++)
        {
            foreach (Transform top in SceneAt(i).Tops)
            {
                if (top.SceneObject.GetBelow<T>(includeInactive) is { } found) return found;
            }
        }

        return null;
    }

    /// <summary>Adds what is found to the list.</summary>
    public void FindAll<T>(List<T> found, bool includeInactive = false) where T : class
    {
        for (int i = 0; i <= _loaded.Count; i++)
        {
            foreach (Transform top in SceneAt(i).Tops) top.SceneObject.GetAllBelow(found, includeInactive);
        }
    }

    /// <summary>Calls a hook on every component that has it.</summary>
    internal void Tell(Hooks hook, object? argument = null)
    {
        for (int i = 0; i <= _loaded.Count; i++)
        {
            using Snapshot tops = Snapshot.Of(SceneAt(i).RootTransforms);
            foreach (Component top in tops.Items) top.SceneObject.Tell(hook, argument: argument);
        }
    }

    /// <summary>The scenes in their order. The one with the objects that are kept across loads comes last.</summary>
    private Scene SceneAt(int index) => index < _loaded.Count ? _loaded[index] : _kept;

    private SceneObject? Search<T>(T wanted, Func<SceneObject, T, bool> fits)
    {
        for (int i = 0; i <= _loaded.Count; i++)
        {
            foreach (Transform top in SceneAt(i).Tops)
            {
                if (Search(top, wanted, fits) is { } found) return found;
            }
        }

        return null;
    }

    private static SceneObject? Search<T>(Transform at, T wanted, Func<SceneObject, T, bool> fits)
    {
        SceneObject candidate = at.SceneObject;
        if (!candidate.IsActiveInHierarchy) return null;
        if (fits(candidate, wanted)) return candidate;
        foreach (Transform child in at.Children)
        {
            if (Search(child, wanted, fits) is { } found) return found;
        }

        return null;
    }
}
