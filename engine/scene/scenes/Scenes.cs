using System;
using System.Collections.Generic;

namespace Stage;

/// <summary>The scenes that are loaded, and the way to their objects.</summary>
public sealed partial class Scenes
{
    private readonly List<Scene> _loaded = [];
    private readonly List<SceneLoad> _loading = [];
    private readonly List<(Scene Scene, Operation<Scene> Operation)> _unloading = [];
    private readonly Scene _kept = new("") { IsLoaded = true };
    private Scene _active;

    /// <summary>The scene that wakes now. Objects made meanwhile belong to it, even if another one is active before and after.</summary>
    private Scene? _waking;

    internal Scenes() => _active = AddEmpty();

    /// <summary>The source that scenes are read from.</summary>
    public ISceneSource? Source { get; set; }

    /// <summary>
    /// The scene that new objects go to: while a scene wakes, it is this one. Only a loaded scene can be active, and none that is asked to
    /// go.
    /// </summary>
    public Scene Active
    {
        get => _waking ?? _active;
        set
        {
            if (value.IsLoaded && !IsGoing(value)) (_active, _waking) = (value, null);
        }
    }

    /// <summary>In the order of loading, the one that is just waking included.</summary>
    public IReadOnlyList<Scene> Loaded => _loaded;

    /// <summary>Raised with the settings in a scene's file, before its objects wake.</summary>
    public event Action<SceneSettings>? SettingsRead;

    /// <summary>Makes an empty object at the top of the active scene.</summary>
    public SceneObject Create(string name, bool rectangle = false) => new(name, rectangle);

    /// <summary>
    /// Loads a scene by name or address, beside the others or in place of them. It wakes near the beginning of a frame. The
    /// operation always ends: with an error where the scene can't be read, and then nothing else changes.
    /// </summary>
    public Operation<Scene> Load(string nameOrAddress, bool additive = false)
    {
        var load = new SceneLoad(nameOrAddress, additive, Source?.Load(nameOrAddress));
        _loading.Add(load);
        return load;
    }

    /// <summary>Destroys the scene's objects near the beginning of the next frame.</summary>
    public Operation<Scene> Unload(Scene scene)
    {
        var operation = new Operation<Scene>();
        _unloading.Add((scene, operation));
        HandOn(scene);
        return operation;
    }

    /// <summary>The operation fails where no such scene is loaded.</summary>
    public Operation<Scene> Unload(string nameOrAddress)
    {
        if (FindScene(nameOrAddress) is { } scene) return Unload(scene);
        var operation = new Operation<Scene>();
        operation.Fail(new InvalidOperationException($"No scene '{nameOrAddress}' is loaded."));
        return operation;
    }

    /// <summary>Keeps the whole tree of an object when scenes go.</summary>
    public void Keep(SceneObject kept)
    {
        if (kept.IsLive) kept.Transform.Root.SceneObject.Enter(_kept);
    }

    /// <summary>Puts an object, with all that is below it, at the top of a loaded scene. It stays where it is in the world.</summary>
    public void Move(SceneObject moved, Scene scene)
    {
        if (!moved.IsLive || !scene.IsLoaded) return;
        moved.Transform.SetParent(null);
        if (moved.Scene != scene) moved.Enter(scene);
    }

    internal void WakeLoaded()
    {
        foreach ((Scene scene, Operation<Scene> operation) in _unloading.ToArray())
        {
            _unloading.Remove((scene, operation));
            Remove(scene);
            operation.Succeed(scene);
        }

        while (Engine.Current.IsStarted && _loading.Count > 0 && _loading[0] is { Content: not { IsDone: false } } load)
        {
            _loading.RemoveAt(0);
            if (load.Content is null) Fail(load, new InvalidOperationException($"There is no scene '{load.SceneName}'."));
            else if (load.Content.Result is { } content) load.Succeed(Wake(load, content));
            else Fail(load, load.Content.Error!);
        }

        // Where nobody waits for it, the window would stay black without a word.
        static void Fail(SceneLoad load, Exception error)
        {
            if (!load.IsAwaited) Log.Error(error.Message);
            load.Fail(error);
        }
    }

    internal void DestroyAll()
    {
        foreach (Scene scene in (Scene[])[.. _loaded, _kept]) Empty(scene);
    }

    private Scene Wake(SceneLoad load, SceneContent content)
    {
        Scene[] before = load.IsAdditive ? [] : [.. _loaded];
        var scene = new Scene(content.Address ?? load.SceneName) { IsLoaded = true };
        _loaded.Add(scene);
        if (!load.IsAdditive) _active = scene;
        _waking = scene;
        foreach (Scene other in before) Remove(other);
        Guarded.Raise(SettingsRead, new SceneSettings(scene, content.Settings));
        foreach (SceneObject top in content.Objects) top.SetScene(scene);
        foreach (SceneObject top in content.Objects) scene.RootTransforms.Add(top.Transform);
        foreach (SceneObject top in content.Objects) top.Refresh();
        _waking = null;
        return scene;
    }

    private bool IsGoing(Scene scene) => _unloading.Exists(going => going.Scene == scene);

    /// <summary>New objects must not die with a scene that goes: they belong to the newest one that stays, or to an empty one.</summary>
    private void HandOn(Scene scene)
    {
        if (_active == scene) _active = _loaded.FindLast(other => other != scene && !IsGoing(other)) ?? AddEmpty();
    }

    private void Remove(Scene scene)
    {
        if (!_loaded.Remove(scene)) return;
        HandOn(scene);
        Empty(scene);
        scene.IsLoaded = false;
    }

    private Scene AddEmpty()
    {
        var scene = new Scene("") { IsLoaded = true };
        _loaded.Add(scene);
        return scene;
    }

    private static void Empty(Scene scene)
    {
        using Snapshot tops = Snapshot.Of(scene.RootTransforms);
        foreach (Component top in tops.Items) top.SceneObject.DestroyNow();
    }
}

/// <summary>Reads scenes by name or address.</summary>
public interface ISceneSource
{
    /// <summary>Reads a scene by its name or address; null where there is none. Each call makes new objects.</summary>
    Operation<SceneContent>? Load(string nameOrAddress);
}

/// <summary>A scene on its way: read first, then woken in the frame's place for that.</summary>
internal sealed class SceneLoad(string name, bool additive, Operation<SceneContent>? content) : Operation<Scene>
{
    public string SceneName => name;

    public bool IsAdditive => additive;

    /// <summary>Null where there is no such scene.</summary>
    public Operation<SceneContent>? Content => content;

    public override float Progress => IsDone ? 1 : 0.9f * (content?.Progress ?? 0);
}

/// <summary>Fog, light and the like, by name, as a scene's file gives them: for those who know the names.</summary>
public sealed record SceneSettings(Scene Scene, IReadOnlyDictionary<string, object?> Values);
