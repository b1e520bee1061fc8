using System;
using System.Collections.Generic;
using System.Numerics;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using Stage;
using Stage.Assets;

namespace CV.Praxel;

/// <summary>Puts a copy of a template into the scene.</summary>
public class SpawnPrefabEffect : Effect
{
    /// <summary>The templates of pools, by their addresses. They stay as long as the program runs.</summary>
    private static readonly PerEngine<Dictionary<string, Operation>> _requests_ = new(static () => []);

    public Expression? Path;

    /// <summary>The template itself, in place of its path.</summary>
    public Expression? Prefab;

    /// <summary>Copies that are removed are used again.</summary>
    public Expression? Pool;

    public Expression? Parent, Position, Rotation, Scale;

    /// <summary>Effects that know the copy as "spawned".</summary>
    public List<IExecutable>? Effects;

    public static new readonly StoredMembers<SpawnPrefabEffect> Stored = new(Effect.Stored)
    {
        { "Effects", effect => ref effect.Effects },
        { "Parent", effect => ref effect.Parent },
        { "Path", effect => ref effect.Path },
        { "Pool", effect => ref effect.Pool },
        { "Position", effect => ref effect.Position },
        { "Prefab", effect => ref effect.Prefab },
        { "Rotation", effect => ref effect.Rotation },
        { "Scale", effect => ref effect.Scale },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        bool isPooled = Pool?.Evaluate<bool>(context) == true;
        Hold.Wait(context.TaskManager(), hold =>
        {
            if (Path is null) Deliver(Prefab?.Evaluate<SceneObject?>(context), isPooled, context, hold);
            else Load(Path.Evaluate<string>(context), isPooled, context, hold);
        }, this);
    }

    private void Load(string path, bool isPooled, IScriptInspectable? context, Hold hold)
    {
        if (isPooled)
        {
            AddressablesManager.LoadAssetAsync<SceneObject>(path, handle => DeliverPooled(handle, context, hold));
            return;
        }
        AddressablesManager.LoadAssetAsyncForCVML<SceneObject>(path, handle =>
        {
            if (handle.Result is null) Log.Error("Failed to load asset! " + handle.Key);
            Deliver(handle.Result, false, context, hold);
        });
    }

    private void DeliverPooled(AssetHandle<SceneObject> handle, IScriptInspectable? context, Hold hold)
    {
        Dictionary<string, Operation> requests = _requests_.Current;
        SceneObject? template = handle.Result;
        if (template is null) Log.Error("Unable to load addressable " + handle.Key);
        // One claim keeps the template for all its copies.
        if (template is null || requests.GetValueOrDefault(handle.Key) is { IsValid: true }) handle.Release();
        else requests[handle.Key] = handle;
        Deliver(template, true, context, hold);
    }

    /// <summary>Makes the copy once its template is loaded, unless the caller was cancelled meanwhile, or its owner is gone.</summary>
    private void Deliver(SceneObject? template, bool isPooled, IScriptInspectable? context, Hold hold)
    {
        if (hold.IsOver) return;
        bool succeeds = false;
        try
        {
            if (!context.OwnerIsAlive()) return;
            SceneObject? copy = template is { IsAlive: true } ? isPooled ? PoolManager.Get(template) : template.Copy() : null;
            if (copy is not null) Place(copy, context);
            if (copy is not null && isPooled) copy.GetOrAddComponent<PoolOnRemove>()!.Prefab = template;
            succeeds = true;
            hold.Release(() => Effects.QueueAll(context.With("spawned", copy)));
        }
        finally
        {
            if (!succeeds) hold.Release();
        }
    }

    private void Place(SceneObject copy, IScriptInspectable? context)
    {
        Transform transform = copy.Transform;
        if (Parent is not null) transform.SetParent(Parent.Evaluate<Transform?>(context));
        if (Position is not null) transform.Position = Position.Evaluate<Vector3>(context);
        if (Rotation is not null) transform.EulerAngles = Rotation.Evaluate<Vector3>(context);
        if (Scale is not null) transform.LocalScale = Scale.Evaluate<Vector3>(context);
    }
}

/// <summary>Stands on a copy of a template, and gives it back to the template's pool when scripts remove it.</summary>
public class PoolOnRemove : ScriptBehaviour, IDelayedRemovable
{
    /// <summary>The template. Null while the copy is in the pool.</summary>
    public SceneObject? Prefab;

    /// <summary>Lets scripts remove such a copy like anything else: by the object itself, or by one of its parts.</summary>
    public static void Register()
    {
        ScriptConvert.Register<SceneObject, IDelayedRemovable>(
            static (object? value, Type _, out object? result) => Find((SceneObject)value!, out result));
        ScriptConvert.Register<Behaviour, IDelayedRemovable>(
            static (object? value, Type _, out object? result) => Find(((Behaviour)value!).SceneObject, out result));
    }

    /// <summary>Acts at once, whatever time is given.</summary>
    public void Remove(IScriptInspectable? context, DateTime? specificTime, TimeSpan? delay)
    {
        if (!IsAlive || Prefab is not { } template) return;
        Prefab = null;
        // The pool goes with the scene in which it was made.
        if (PoolManager.HasPool(template)) PoolManager.Release(template, SceneObject);
        else SceneObject.Destroy();
    }

    private static bool Find(SceneObject copy, out object? result)
    {
        result = copy is { IsAlive: true } ? copy.Get<PoolOnRemove>() : null;
        return result is not null;
    }
}
