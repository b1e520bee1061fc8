using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using Stage;
using Stage.Particles;

namespace CV.Praxel;

/// <summary>Shows the particles of an object, and knows those that run by the ids that scripts gave them.</summary>
public class FXEffectHandler(ScriptableUXObject uxObject) : FXEffect.Handler, IScriptInspectable
{
    private const string NoId = "_null_";

    private readonly TaskCollection _tasks = new();

    public virtual void StartFX(string? id, string? path, string? attach, bool child, FXEffect.FXDescriptor fxDesc)
    {
        string? part = attach is null ? null : uxObject.Proto?.Model?.Bones?.GetValueOrDefault(attach) ?? attach;
        Start(id, path, fxDesc, template => FXManager.SpawnFX(template, uxObject.GameObject, part, child));
    }

    public virtual void StartFX(string? id, string? path, FVector3 position, FXEffect.FXDescriptor fxDesc) =>
        Start(id, path, fxDesc, template => FXManager.SpawnFX(template, position.ToVector3()));

    public virtual void StopFX(string? id, bool immediate)
    {
        if (string.IsNullOrEmpty(id)) _tasks.ForEach(Stop);
        else _tasks.ForEach(id, Stop);

        void Stop(Task task) => ((FXTask)task).Stop(immediate);
    }

    /// <summary>Shows or hides the objects of all effects.</summary>
    public virtual void SetActive(bool active) => _tasks.ForEach(task => ((FXTask)task).FX?.SetActive(active));

    /// <summary>The objects of the effects with that id.</summary>
    public virtual bool ScriptTryGet(object? key, out object? result)
    {
        List<SceneObject> found =
            [.. _tasks.Tasks.GetValueOrDefault(key?.ToString() ?? "")?.Select(static task => ((FXTask)task).FX).OfType<SceneObject>() ?? []];
        result = found.Count > 0 ? found : null;
        return found.Count > 0;
    }

    /// <summary>
    /// The task begins with the load, so that the queue waits for the effect in its place, and the effect can be stopped before it is seen.
    /// </summary>
    private void Start(string? id, string? path, FXEffect.FXDescriptor fxDesc, Func<SceneObject, SceneObject?> spawn)
    {
        ArgumentNullException.ThrowIfNull(fxDesc.TaskManager, "fxDesc.TaskManager");
        FXTask task = FXTask.Get(this);
        int run = task.Runs;
        fxDesc.TaskManager.Run(task, null, null, fxDesc.StopToken);
        _tasks.Add(string.IsNullOrEmpty(id) ? NoId : id, task);
        FXManager.GetFX(path, template =>
        {
            // The effect was stopped, or its caller cancelled.
            if (task.Runs != run) return;
            SceneObject? fx = null;
            try
            {
                if (uxObject.Destroyed) return;
                if (template is not null) fx = uxObject.Manager.MakeAtHome(() => spawn(template));
                if (fx is not null) SetUp(fx, task, fxDesc);
                fxDesc.Callback?.Invoke(fx);
            }
            finally
            {
                if (fx is null) task.Callback();
            }
        });
    }

    private void SetUp(SceneObject fx, FXTask task, in FXEffect.FXDescriptor fxDesc)
    {
        CVParticleSystem particles = fx.GetOrAddComponent<CVParticleSystem>();
        particles.Rate = fxDesc.Rate;
        if (fxDesc.Duration > TimeSpan.Zero) particles.Loop = FXEffect.Loop.True;
        else if (fxDesc.Loop != FXEffect.Loop.Default) particles.Loop = fxDesc.Loop;
        task.Show(particles, fxDesc.Duration);

        if (uxObject.GameObject is not { IsAlive: true } owner) return;
        if (fxDesc.Rotation is { } rotation) fx.Transform.EulerAngles = rotation.ToVector3();
        else if (fxDesc.RotateToTarget) fx.Transform.Rotation = owner.Transform.Rotation;
        if (!fxDesc.ScaleToTarget) return;
        Vector3 scale = owner.Transform.LocalScale * (fxDesc.UseGenericScale ? uxObject.Param("generic_fx_scale", 1f) : 1);
        // The moved part can be the body itself.
        if (uxObject.Model is { IsAlive: true } model && model != owner) scale *= model.Transform.LocalScale;
        fx.Transform.LocalScale = scale;
    }

    /// <summary>Lasts as long as an effect: until its time is over, its particles are gone, or something stops it.</summary>
    public class FXTask : WaitTask
    {
        private static readonly ConcurrentQueue<FXTask> _pool_ = new();

        private SceneObject? _fx;
        private bool _immediate;

        private FXTask(object? instigator) : base(instigator, null)
        {
        }

        /// <summary>The effect's object. Null while it is loading.</summary>
        public SceneObject? FX => _fx is { IsAlive: true } ? _fx : null;

        /// <summary>A hidden effect stands still until something shows it.</summary>
        public override Awaited AwaitedNow => base.AwaitedNow | (FX is { IsActiveInHierarchy: false } ? Awaited.Stop : Awaited.Nothing);

        /// <summary>Takes a task from the pool. It waits for its effect.</summary>
        public static new FXTask Get(object? instigator, ITimeProvider? time = null)
        {
            if (_pool_.TryDequeue(out FXTask? task)) task.State = TaskState.Pending;
            else task = new FXTask(instigator);
            task.Time = time;
            task.WaitForCallback = true;
            return task;
        }

        /// <param name="immediate">Otherwise its particles die out.</param>
        public void Stop(bool immediate)
        {
            _immediate = immediate;
            Cancel();
        }

        public override string ToString() => FX?.Name ?? nameof(FXTask);

        /// <param name="duration">Counted from now. Zero means until the particles are gone.</param>
        internal void Show(CVParticleSystem particles, TimeSpan duration)
        {
            _fx = particles.SceneObject;
            if (duration > TimeSpan.Zero)
            {
                Duration = State == TaskState.Active ? Elapsed + duration : duration;
                WaitForCallback = false;
                return;
            }
            if (particles.IsEndless) Awaits = Awaited.Stop;
            particles.Token.OnInvoke(Callback, ResetToken);
        }

        protected override void Reset()
        {
            (SceneObject? fx, bool immediate) = (FX, _immediate);
            (_fx, _immediate) = (null, false);
            base.Reset();
            if (fx is null) return;
            // Objects that are hidden or have no particles go at once: nothing would tell later that they aren't needed any more.
            if (immediate || !fx.IsActiveInHierarchy || fx.GetBelow<ParticleSystem>() is null) fx.Destroy();
            else fx.GetOrAddComponent<CVParticleSystem>().FadeOut();
        }

        protected override void Pool()
        {
            State = TaskState.Pooled;
            _pool_.Enqueue(this);
        }
    }
}
