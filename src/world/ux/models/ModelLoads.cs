using System;
using System.Collections.Generic;
using System.Linq;
using CV.Engine;
using CV.Ivra;
using Stage;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>
/// The assets and scenes that a model is made of. They are loaded side by side, and belong to the object until it gives them back; what
/// comes later than that goes at once.
/// </summary>
internal sealed class ModelLoads(ProtoModel model)
{
    private readonly List<Operation> _handles = [];
    private readonly List<Scene> _scenes = [];
    private readonly Dictionary<string, SceneObject?> _templates = [];

    /// <summary>The requests count as one, so that nothing is complete before the last of them.</summary>
    private int _pending = 1;

    private int _pendingScenes;
    private bool _isReleased;

    /// <summary>By the address that was asked for. Nothing waits for them.</summary>
    public Dictionary<string, AnimatorController> Controllers { get; } = [];

    /// <summary>Gets the body that a scene brings.</summary>
    public Action<SceneObject>? WhenBodyFound { get; init; }

    /// <summary>Called once, when all that could be loaded is there.</summary>
    public Action? WhenComplete { get; init; }

    public void Begin()
    {
        Load(model.Prefab);
        foreach (string address in model.Scenes?.Distinct() ?? []) LoadScene(address);
        foreach (ProtoAttachment attachment in model.Attachments?.Values.AsEnumerable() ?? []) Load(attachment.Prefab);
        foreach ((string name, string address) in model.AnimatorControllers ?? [])
        {
            if (name.Length > 0) LoadController(address);
        }
        if (model.Animations is { Count: > 0 }) model.AnimationPrefabs?.ForEach(Load);
        Count();
    }

    /// <summary>Those that have come.</summary>
    public IReadOnlyList<Scene> Scenes => _scenes;

    /// <summary>Null where it couldn't be loaded.</summary>
    public SceneObject? Template(string? address) =>
        address is not null && _templates.GetValueOrDefault(address) is { IsAlive: true } template ? template : null;

    /// <summary>Forgets the templates, which are only needed while the model is built.</summary>
    public void ForgetTemplates() => _templates.Clear();

    public void Release()
    {
        _isReleased = true;
        foreach (Operation handle in _handles) AddressablesManager.CancelAssetRequest(handle);
        _scenes.ForEach(Unload);
        _handles.Clear();
        _scenes.Clear();
        _templates.Clear();
    }

    private void Load(string? address)
    {
        if (string.IsNullOrEmpty(address) || !_templates.TryAdd(address, null)) return;
        _pending++;
        Request<SceneObject>(address, template =>
        {
            _templates[address] = template;
            Count();
        });
    }

    private void LoadController(string? address)
    {
        if (string.IsNullOrEmpty(address)) return;
        Request<AnimatorController>(address, controller =>
        {
            if (controller is not null) Controllers[address] = controller;
        });
    }

    /// <summary>Gives the asset as long as the object wants it; null where it can't be loaded.</summary>
    private void Request<T>(string address, Action<T?> take) where T : class
    {
        bool isRunning = false;
        _handles.Add(AddressablesManager.LoadAssetAsync<T>(address, handle =>
        {
            if (_isReleased) return;
            // A load that fails at once is logged where it is asked for.
            if (isRunning && handle.Error is { } error) Log.Error(error.Message);
            take(handle.Result);
        }));
        isRunning = true;
    }

    private void LoadScene(string? address)
    {
        if (string.IsNullOrEmpty(address)) return;
        _pending++;
        _pendingScenes++;
        Operation<Scene> load = Stage.Engine.Current.Scenes.Load(address, additive: true);
        load.Completed += _ =>
        {
            if (load.Result is not { } scene) Log.Error($"Failed to load scene {address}: {load.Error?.Message}");
            else if (_isReleased) Unload(scene);
            else Take(scene);
            if (_isReleased) return;
            _pendingScenes--;
            Count();
            // The set is lit and listened to as the place where the story is now.
            if (_pendingScenes == 0 && !_isReleased && _scenes.Count > 0) Stage.Engine.Current.Scenes.Active = _scenes[^1];
        };
    }

    private void Take(Scene scene)
    {
        _scenes.Add(scene);
        if (string.IsNullOrEmpty(model.Root)) return;
        foreach (Transform top in scene.Tops)
        {
            if (FindActive(top, model.Root) is not { } body) continue;
            WhenBodyFound?.Invoke(body);
            return;
        }
    }

    /// <summary>Unloads a scene. Its objects live into the next frame, and mustn't be seen any more.</summary>
    private static void Unload(Scene scene)
    {
        if (!scene.IsLoaded || Stage.Engine.Running is not { } engine) return;
        foreach (Transform top in scene.Tops) top.SceneObject.SetActive(false);
        engine.Scenes.Unload(scene);
    }

    private static SceneObject? FindActive(Transform at, string name)
    {
        if (!at.SceneObject.IsActive) return null;
        if (at.Name == name) return at.SceneObject;
        foreach (Transform child in at.Children)
        {
            if (FindActive(child, name) is { } found) return found;
        }
        return null;
    }

    private void Count()
    {
        if (--_pending == 0 && !_isReleased) WhenComplete?.Invoke();
    }
}
