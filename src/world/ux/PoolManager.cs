using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using CV.Core;
using CV.Ivra;
using Stage;
using Stage.Particles;

namespace CV.Praxel;

/// <summary>
/// Keeps copies of templates for later use. Those that wait stand below an inactive object, and come again in the order in which they were
/// given back.
/// </summary>
public static class PoolManager
{
    /// <summary>The pool of each template, which goes with the template.</summary>
    private static readonly ConditionalWeakTable<SceneObject, TemplatePool> _pools = [];

    /// <summary>The callback that gives an instance back when its parent is destroyed.</summary>
    private static readonly ConditionalWeakTable<SceneObject, Action> _autoRelease = [];

    private static readonly List<IResetOnPool> _resettable = [];

    /// <summary>Holds the pools of elements.</summary>
    public static RectTransform? RectTransformRoot { get; set; }

    public static void Create(SceneObject template, int initialSize = 0) =>
        Create(template, template.Transform is RectTransform ? RectTransformRoot : null, null, initialSize);

    public static void Create(SceneObject template, Transform? parent, int initialSize = 0) => Create(template, parent, null, initialSize);

    /// <summary>Nothing changes for a template that has a pool.</summary>
    /// <param name="reset">Called for each new instance, and for each that is given back.</param>
    public static void Create(SceneObject template, Transform? parent, Action<SceneObject>? reset, int initialSize = 0)
    {
        if (FindHolder(template) is not null) return;
        if (parent is { IsAlive: false }) parent = null;
        if (template.Transform is RectTransform && parent is not RectTransform)
            throw new InvalidOperationException($"{template.Name} must use a RectTransform parent");

        string name = $"_{template.Name}_POOL_";
        SceneObject? holder = Utility.GetNamedChild(parent?.SceneObject, name);
        if (holder is null)
        {
            holder = new SceneObject(name, parent is RectTransform);
            holder.SetActive(false);
        }
        if (parent is not null) holder.Transform.SetParent(parent, keepWorld: false);

        TemplatePool pool = _pools.GetOrCreateValue(template);
        (pool.Holder, pool.Reset) = (holder.Transform, reset ?? pool.Reset);
        for (int i = 0; i < initialSize; i++)
        {
            SceneObject item = template.Copy(holder.Transform);
            reset?.Invoke(item);
            item.SetActive(false);
        }
    }

    /// <param name="parent">Without one, the instance stands at the top.</param>
    /// <param name="autoRelease">Whether the instance goes back when its parent is destroyed.</param>
    public static SceneObject Get(SceneObject template, Transform? parent = null, bool autoRelease = false)
    {
        if (FindHolder(template) is not { } holder)
        {
            Create(template);
            holder = FindHolder(template)!;
        }

        SceneObject item;
        if (holder.Children.Count > 0)
        {
            Transform idle = holder.Children[0];
            item = idle.SceneObject;
            idle.SetParent(parent, keepWorld: false);
            item.SetActive(true);
        }
        else
        {
            item = template.Copy(parent);
            _pools.GetOrCreateValue(template).Reset?.Invoke(item);
        }
        if (parent is { IsAlive: true } && autoRelease) ReleaseWith(parent.SceneObject, template, item);
        return item;
    }

    /// <summary>The component of that type on an instance; null where it has none.</summary>
    public static T? Get<T>(SceneObject template, Transform? parent = null, bool autoRelease = false) where T : class =>
        Get(template, parent, autoRelease).Get<T>();

    /// <summary>An effect below a place, with the settings of definitions.</summary>
    /// <param name="isDetached">Whether it goes back when its particles are gone.</param>
    public static ComplexParticleSystem GetVfx(
        SceneObject vfxPrefab, IReadOnlyList<ProtoUXVfx>? protoUXVfxs, Transform? spawnTransform, bool isDetached)
    {
        SceneObject item = Get(vfxPrefab, spawnTransform);
        ComplexParticleSystem effect = item.GetOrAddComponent<ComplexParticleSystem>()!;
        effect.Setup(vfxPrefab, protoUXVfxs, isDetached);
        return effect;
    }

    /// <summary>Plays the particles of an instance, which goes back when they are gone.</summary>
    public static ParticleSystem? PlayParticleSystem(SceneObject template, Transform? parent = null, bool withChildren = false)
    {
        if (Get<ParticleSystem>(template, parent) is not { } particles) return null;
        SceneObject item = particles.SceneObject;
        particles.StopAction = StopAction.Callback;
        item.GetEventDispatcher().OnParticleSystemStopped += () => Release(template, item);
        particles.Play(withChildren);
        return particles;
    }

    public static void Release(SceneObject template, Component item) => Release(template, item.SceneObject);

    public static void Release(SceneObject template, SceneObject item)
    {
        if (FindHolder(template) is not { } holder) throw new InvalidOperationException($"Unable to find a pool for {template}");
        if (_autoRelease.TryGetValue(item, out Action? release))
        {
            _autoRelease.Remove(item);
            if (item.Transform.Parent?.SceneObject.Get<OnEngineEventComponent>() is { } relay) relay.OnDestroy -= release;
        }

        if (_pools.TryGetValue(template, out TemplatePool? pool)) pool.Reset?.Invoke(item);
        Reset(item);
        item.SetActive(false);
        item.Transform.SetParent(holder, keepWorld: false);
    }

    public static bool HasPool(SceneObject template) => FindHolder(template) is not null;

    /// <summary>Doesn't keep the item, and does nothing when it is gone.</summary>
    public static Action MakeWeakAction<T>(T target, Action<T> action) where T : class
    {
        WeakRef<T> item = WeakRef.Create(target);
        return () =>
        {
            if (item.Target is { } target) action(target);
        };
    }

    private static Transform? FindHolder(SceneObject template) =>
        _pools.TryGetValue(template, out TemplatePool? pool) && pool.Holder is { IsAlive: true } holder ? holder : null;

    private static void ReleaseWith(SceneObject parent, SceneObject template, SceneObject item)
    {
        Action release = null!;
        release = MakeWeakAction(item, instance =>
        {
            // The object may have been moved away, given back and taken again. Without its pool, it goes with its parent.
            if (instance.IsAlive && _autoRelease.TryGetValue(instance, out Action? current) && current == release && FindHolder(template) is not null)
                Release(template, instance);
        });
        _autoRelease.AddOrUpdate(item, release);
        parent.GetEventDispatcher().OnDestroy += release;
    }

    private static void Reset(SceneObject item)
    {
        int first = _resettable.Count;
        item.GetAllBelow(_resettable, includeInactive: true);
        int end = _resettable.Count;
        try
        {
            // An object that is reset may give others back.
            for (int i = first; i < end; i++) _resettable[i].Reset();
        }
        finally
        {
            _resettable.RemoveRange(first, _resettable.Count - first);
        }
    }

    private sealed class TemplatePool
    {
        public Transform? Holder;
        public Action<SceneObject>? Reset;
    }
}

/// <summary>Wants to be as new when its object goes back to a pool.</summary>
public interface IResetOnPool
{
    void Reset();
}
