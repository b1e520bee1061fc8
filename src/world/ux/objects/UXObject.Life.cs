using System;
using System.Runtime.CompilerServices;
using CV.Core;
using CV.Ivra;
using Stage;

namespace CV.Praxel;

/// <remarks>How an object begins, moves in the tree and ends.</remarks>
public partial class UXObject
{
    public void AddChild(UXObject child) => Children.Add(child);

    public void RemoveChild(UXObject child) => Children.Remove(child);

    /// <summary>Ends the object with its children. A second call does nothing.</summary>
    public void Destroy()
    {
        if (Destroyed) return;
        Destroyed = true;
        Manager.Teardown.Run(OnDestroy);
    }

    /// <summary>Removes the object for a script. An object that ends with what it shows can't be removed alone.</summary>
    public virtual void Remove(IScriptInspectable? context, DateTime? specificTime, TimeSpan? delay)
    {
        if (ScriptedObject is not null && Proto?.AutoDestroy is { } condition && ScriptConvert.Convert<bool>(condition.Evaluate(ScriptedObject.Context)))
            throw new InvalidOperationException("Cannot <remove> a UXObject with auto_destroy=\"true\"");
        if (specificTime is not null || delay is not null) throw new NotImplementedException("Delayed UXObject removal is not supported");
        Destroy();
    }

    /// <summary>Initializes the object. One that can't be made leaves nothing behind.</summary>
    protected void InitializeOrDestroy()
    {
        bool succeeds = false;
        try
        {
            Initialize();
            succeeds = true;
        }
        finally
        {
            if (!succeeds) Abandon();
        }
    }

    /// <summary>Runs all the steps below, in this order. One of them may end the object.</summary>
    protected virtual void Initialize()
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        InitializeContext();
        InitializeScriptedObject();
        InitializeParams();
        if (!Destroyed) InitializeValues();
        if (!Destroyed) InitializeEventHandlers();
        if (!Destroyed) InitializeTaskManagement(this.Param("manage_tasks", false), this.Param("index_tasks", true));
        if (!Destroyed) InitializeSoundHandler();
        if (!Destroyed) _parent?.Children.Add(this);
        if (!Destroyed) ExecuteCreateEffect();
    }

    protected virtual void InitializeContext()
    {
        Context.Import(ScopeAbove)
            .Set("context_name", ToString())
            .Set("this", this)
            .Set("bind_token", _bindToken);
        if (!string.IsNullOrEmpty(Proto?.ScriptName)) Context.Set(Proto.ScriptName, this);
        Context.MergeNamedEffects(Proto?.NamedEffects);
    }

    protected virtual void InitializeScriptedObject()
    {
        if (ScriptedObject is null) return;
        Manager.SetUXForSim(ScriptedObject, this);
        Context.Set(ScriptedObject.ScriptName, ScriptedObject).Set($"ux_{ScriptedObject.ScriptName}", this);
    }

    protected virtual void InitializeParams() => Params.Merge(Proto?.Params, Context, "params");

    protected virtual void InitializeEventHandlers()
    {
        if (Proto?.EventHandlers is { } handlers) GetEventHandler(true)?.Subscribe(handlers, Context, ScriptedObject ?? (IEventScope)this);
    }

    /// <param name="manage">Whether the object has tasks and a clock of its own.</param>
    /// <param name="index">Whether it knows its tasks by their ids.</param>
    protected virtual void InitializeTaskManagement(bool manage, bool index)
    {
        if (manage)
        {
            Time = new ScaledTimeProvider(Context.ScriptGetOrDefault<ITimeProvider>("time_provider") ?? Manager);
            (AsyncTasks, SerialTasks) = (new ParallelTaskScheduler(Time), new SerialTaskScheduler(Time));
            Context.Set("time_provider", Time).Set("async_task_manager", AsyncTasks).Set("task_manager", SerialTasks);
            Manager.OnUpdate += AsyncTasks.Update;
            Manager.OnUpdate += SerialTasks.Update;
        }
        if (index) Context.Set("task_index", TaskIndex = new TaskCollection());
    }

    protected virtual void InitializeSoundHandler()
    {
        SoundHandler = new SoundEffectHandler(null, Proto?.Sounds, Proto?.AudioEvents);
        Context.Set("play_sound_handler", SoundHandler);
    }

    protected virtual void ExecuteCreateEffect() => Proto?.CreateEffect?.Execute(Context);

    /// <summary>
    /// Runs once, when <see cref="Destroyed"/> is set. Each step of it is a <see cref="Teardown.Step"/> of the manager's, so that all of them
    /// run.
    /// </summary>
    protected virtual void OnDestroy()
    {
        Teardown teardown = Manager.Teardown;
        teardown.Step(StopMirroring);
        teardown.Step(() => SoundHandler?.StopSound());
        teardown.Step(() =>
        {
            if (ScriptedObject is not null && Manager.GetUXForSim(ScriptedObject) == this) Manager.SetUXForSim(ScriptedObject, null);
        });
        teardown.Step(() => _eventHandler?.Unsubscribe());
        teardown.Step(() => Manager.RemoveUXObject(this));
        teardown.Step(() => Manager.RemoveHandler(this));
        teardown.Step(() => _parent?.Children.Remove(this));
        foreach (UXObject child in (UXObject[])[.. Children])
        {
            // The views of actions end with their actions.
            if (child is ActionUX) continue;
            if (HasLeft(child)) teardown.Step(child.FollowObject);
            else child.Destroy();
        }
        EndTasks(AsyncTasks, "async_task_manager");
        AsyncTasks = null;
        EndTasks(SerialTasks, "task_manager");
        SerialTasks = null;
        teardown.Step(() => Proto?.DestroyEffect?.Execute(Context));
        Context.Clear("task_index");
        teardown.Step(() => TaskIndex?.Cancel());
        TaskIndex = null;
        // Scripts of the effect that still run bind their values to the objects above from now on.
        Context.Clear("bind_token");
        teardown.Step(_bindToken.Invoke);
    }

    private IScriptInspectable ScopeAbove => _parent?.Context ?? Episode?.Context ?? Manager.Context;

    /// <summary>Ends an object that couldn't be made. Errors are only logged: the one that kept it from being made comes first.</summary>
    private void Abandon()
    {
        try
        {
            Destroy();
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
    }

    /// <summary>
    /// Whether the simulation has moved the child's object to where it doesn't go with this one's. Only a view that comes and goes with its
    /// object lives on with it then.
    /// </summary>
    private bool HasLeft(UXObject child) =>
        child is { ScriptedObject: { HasGone: false } moved, Proto: { } proto } && !TakesAlong(moved)
        && proto.AutoCreate.EvaluateAs<bool>(moved.Context) && proto.AutoDestroy.EvaluateAs<bool>(moved.Context);

    /// <summary>
    /// Whether the view is ending, and it or one that ends with it shows what the object is below. One that shows no object takes all along.
    /// </summary>
    private bool TakesAlong(SimObject below) =>
        Destroyed && (ScriptedObject?.IsAncestorOf(below) != false || _parent?.TakesAlong(below) == true);

    /// <summary>Puts the view below that of its object's parent, where a load would make it.</summary>
    private void FollowObject()
    {
        UXObject? above = Manager.FindClosestUXAncestor(ScriptedObject);
        // That one may still be below this, if it hasn't followed its own object yet.
        while (IsAbove(above)) above = Manager.FindClosestUXAncestor(above!.ScriptedObject);
        Parent = above;
    }

    private bool IsAbove(UXObject? other)
    {
        while (other is not null && other != this) other = other._parent;
        return other is not null;
    }

    private void EndTasks(ITaskManager? tasks, string name)
    {
        if (tasks is null) return;
        Context.Clear(name);
        Manager.OnUpdate -= tasks.Update;
        // A task that fails to be cancelled ends the round.
        for (int left = tasks.Count; left > 0 && tasks.Count > 0; left--) Manager.Teardown.Step(tasks.CancelAll);
        tasks.Discard();
    }

    private void MoveTo(UXObject? parent)
    {
        if (parent == _parent || Destroyed) return;
        if (parent is not null && parent.Manager != Manager) throw new InvalidOperationException();
        if (IsAbove(parent)) throw new InvalidOperationException($"{this} can't be moved below {(parent == this ? "itself" : parent)}");
        UXObject? previous = _parent;
        bool isThere = parent is { Destroyed: false };
        Context.RemoveImport(ScopeAbove);
        _parent = parent;
        Context.Import(ScopeAbove);
        try
        {
            previous?.Children.Remove(this);
        }
        finally
        {
            // Who hears that it leaves may end it, move it elsewhere and back, or end its new parent, with which it goes.
            if (!Destroyed && _parent == parent)
            {
                if (isThere && parent!.Destroyed) Destroy();
                else if (parent?.Children.Contains(this) == false) parent.Children.Add(this);
            }
        }
    }
}
