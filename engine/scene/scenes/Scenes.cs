using System;
using System.Collections.Generic;

namespace Stage;

/// <summary>The scenes that are loaded, and the way to their objects.</summary>
public sealed class Scenes
{
    private readonly List<Scene> _loaded = [];

    internal Scenes()
    {
        Active = new Scene("") { IsLoaded = true };
        Kept = new Scene("Kept") { IsLoaded = true };
        _loaded.Add(Active);
    }

    /// <summary>Where scenes are read from.</summary>
    public ISceneSource? Source { get; set; }

    /// <summary>Where new objects go.</summary>
    public Scene Active { get; set; }

    /// <summary>Holds the scene that is waking, too.</summary>
    public IReadOnlyList<Scene> Loaded => _loaded;

    /// <summary>What the scene's file says beside its objects, told before the objects wake.</summary>
    public event Action<Scene, IReadOnlyDictionary<string, object?>>? SettingsRead;

    internal Scene Kept { get; }

    internal void TellSettings(Scene scene, SceneContent content) => SettingsRead?.Invoke(scene, content.Settings);

    /// <summary>Makes an empty object at the top of the active scene.</summary>
    public SceneObject Create(string name, bool rectangle = false) => new(name, rectangle);

    /// <summary>
    /// Loads a scene by name or address: in place of all others, or beside them. It wakes near the beginning of a frame. The
    /// operation always ends, with an error where there is no such scene.
    /// </summary>
    public Operation<Scene> Load(string nameOrAddress, bool additive = false) => throw new NotImplementedException();

    /// <summary>Destroys the scene's objects. The operation always ends.</summary>
    public Operation<Scene> Unload(Scene scene) => throw new NotImplementedException();

    /// <inheritdoc cref="Unload(Scene)"/>
    public Operation<Scene> Unload(string nameOrAddress) => throw new NotImplementedException();

    /// <summary>Moves an object, with the top of its tree, to where no load destroys it.</summary>
    public void Keep(SceneObject kept) => kept.Transform.Root.SceneObject.Enter(Kept);

    public Scene? FindScene(string nameOrAddress) =>
        _loaded.Find(scene => scene.Name == nameOrAddress || scene.Address == nameOrAddress);

    /// <summary>The first active object of exactly that name.</summary>
    public SceneObject? Find(string name) => First(found => found.Name == name);

    public SceneObject? FindTagged(string tag) => First(found => found.Tag == tag);

    /// <summary>Adds all active objects with the tag to the list.</summary>
    public void FindAllTagged(string tag, List<SceneObject> found) => First(candidate =>
    {
        if (candidate.Tag == tag) found.Add(candidate);
        return false;
    });

    /// <summary>The first component of a kind in all loaded scenes.</summary>
    public T? Find<T>(bool includeInactive = false) where T : class
    {
        foreach (Transform root in Roots())
        {
            if (root.SceneObject.GetBelow<T>(includeInactive) is { } found) return found;
        }

        return null;
    }

    private IEnumerable<Transform> Roots()
    {
        foreach (Scene scene in (Scene[])[.. _loaded, Kept])
        {
            foreach (Transform root in scene.Roots) yield return root;
        }
    }

    private SceneObject? First(Predicate<SceneObject> fits)
    {
        foreach (Transform root in Roots())
        {
            if (Below(root) is { } found) return found;
        }

        return null;

        SceneObject? Below(Transform at)
        {
            if (!at.SceneObject.IsActiveInHierarchy) return null;
            if (fits(at.SceneObject)) return at.SceneObject;
            foreach (Transform child in at.Children)
            {
                if (Below(child) is { } found) return found;
            }

            return null;
        }
    }
}
