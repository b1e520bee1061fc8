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

    public static void Create(SceneObject template_, int initialSize_ = 0) =>
        Create(template_, template_.Transform is RectTransform ? RectTransformRoot : null, null, initialSize_);

    public static void Create(SceneObject template_, Transform? parent_, int initialSize_ = 0) => Create(template_, parent_, null, initialSize_);

    /// <summary>Nothing changes for a template that has a pool.</summary>
    /// <param name="reset_">Called for each new instance, and for each that is given back.</param>
    public static void Create(SceneObject template_, Transform? parent_, Action<SceneObject>? reset_, int initialSize_ = 0)
    {
        if (FindHolder(template_) is not null) return;
        if (parent_ is { IsAlive: false }) parent_ = null;
        if (template_.Transform is RectTransform && parent_ is not RectTransform)
            throw new InvalidOperationException($"{template_.Name} must use a RectTransform parent");

        string name = $"_{template_.Name}_POOL_";
        SceneObject? holder = Utility.GetNamedChild(parent_?.SceneObject, name);
        if (holder is null)
        {
            holder = new SceneObject(name, parent_ is RectTransform);
            holder.SetActive(false);
        }
        if (parent_ is not null) holder.Transform.SetParent(parent_, keepWorld: false);

        TemplatePool pool = _pools.GetOrCreateValue(template_);
        (pool.Holder, pool.Reset) = (holder.Transform, reset_ ?? pool.Reset);
        for (int i = 0; i < initialSize_; i++)
        {
            SceneObject item = template_.Copy(holder.Transform);
            reset_?.Invoke(item);
            item.SetActive(false);
        }
    }

    /// <param name="parent_">Without one, the instance stands at the top.</param>
    /// <param name="autoRelease_">Whether the instance goes back when its parent is destroyed.</param>
    public static SceneObject Get(SceneObject template_, Transform? parent_ = null, bool autoRelease_ = false)
    {
        if (FindHolder(template_) is not { } holder)
        {
            Create(template_);
            holder = FindHolder(template_)!;
        }

        SceneObject item;
        if (holder.Children.Count > 0)
        {
            Transform idle = holder.Children[0];
            item = idle.SceneObject;
            idle.SetParent(parent_, keepWorld: false);
            item.SetActive(true);
        }
        else
        {
            item = template_.Copy(parent_);
            _pools.GetOrCreateValue(template_).Reset?.Invoke(item);
        }
        if (parent_ is { IsAlive: true } && autoRelease_) ReleaseWith(parent_.SceneObject, template_, item);
        return item;
    }

    /// <summary>The component of that type on an instance; null where it has none.</summary>
    public static T? Get<T>(SceneObject template_, Transform? parent_ = null, bool autoRelease_ = false) where T : class =>
        Get(template_, parent_, autoRelease_).Get<T>();

    /// <summary>An effect below a place, with the settings of definitions.</summary>
    /// <param name="isDetached_">Whether it goes back when its particles are gone.</param>
    public static ComplexParticleSystem GetVfx(
        SceneObject vfxPrefab_, IReadOnlyList<ProtoUXVfx>? protoUXVfxs_, Transform? spawnTransform_, bool isDetached_)
    {
        SceneObject item = Get(vfxPrefab_, spawnTransform_);
        ComplexParticleSystem effect = item.GetOrAddComponent<ComplexParticleSystem>()!;
        effect.Setup(vfxPrefab_, protoUXVfxs_, isDetached_);
        return effect;
    }

    /// <summary>Plays the particles of an instance, which goes back when they are gone.</summary>
    public static ParticleSystem? PlayParticleSystem(SceneObject template_, Transform? parent_ = null, bool withChildren_ = true)
    {
        if (Get<ParticleSystem>(template_, parent_) is not { } particles) return null;
        SceneObject item = particles.SceneObject;
        particles.StopAction = StopAction.Callback;
        item.GetEventDispatcher().OnParticleSystemStopped += () => Release(template_, item);
        particles.Play(withChildren_);
        return particles;
    }

    public static void Release(SceneObject template_, Component item_) => Release(template_, item_.SceneObject);

    public static void Release(SceneObject template_, SceneObject item_)
    {
        if (FindHolder(template_) is not { } holder) throw new InvalidOperationException($"Unable to find a pool for {template_}");
        if (_autoRelease.TryGetValue(item_, out Action? release))
        {
            _autoRelease.Remove(item_);
            if (item_.Transform.Parent?.SceneObject.Get<OnEngineEventComponent>() is { } relay) relay.OnDestroy -= release;
        }

        if (_pools.TryGetValue(template_, out TemplatePool? pool)) pool.Reset?.Invoke(item_);
        Reset(item_);
        item_.SetActive(false);
        item_.Transform.SetParent(holder, keepWorld: false);
    }

    /// <summary>Doesn't keep the item, and does nothing when it is gone.</summary>
    public static Action MakeWeakAction<T>(T item_, Action<T> action_) where T : class
    {
        WeakRef<T> item = WeakRef.Create(item_);
        return () =>
        {
            if (item.Target is { } target) action_(target);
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
