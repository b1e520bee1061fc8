using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <remarks>How an object begins and ends, and what it does for scripts.</remarks>
public partial class UXObject
{
    public IEnumerable<IEventSubscription>? Subscriptions => throw Missing(nameof(Subscriptions));

    /// <summary>The definition's named places, for this object. Null where it has none.</summary>
    public virtual IScriptInspectable? Offsets => throw Missing(nameof(Offsets));

    /// <summary>The definition's texts, in the object's scope. Null where it has none.</summary>
    public LocalizedStringExpression.Evaluator? Strings => throw Missing(nameof(Strings));

    public void AddChild(UXObject child_) => Children.Add(child_);

    public void RemoveChild(UXObject child_) => Children.Remove(child_);

    /// <param name="create_">Makes one where there is none.</param>
    public Ivra.EventHandler? GetEventHandler(bool create_) => throw Missing(nameof(GetEventHandler));

    /// <summary>Runs the action when the tasks of now are over, where the object's scope runs them: at once where there are none.</summary>
    public void QueueAction(Action? action_) => throw Missing(nameof(QueueAction));

    public IExecutable? GetNamedEffect(string? name_) => throw Missing(nameof(GetNamedEffect));

    /// <param name="parameters_">Names and values in turn.</param>
    public void Execute(string name_, params object?[] parameters_) => Execute(name_, parameters_.ToNamedValues());

    /// <summary>Runs the named effect at once. An unknown name does nothing.</summary>
    public virtual void Execute(string name_, Dictionary<string, object?>? parameters_) => throw Missing(nameof(Execute));

    /// <summary>Whether the definition's requirement of that name is met; one that it doesn't have is.</summary>
    public bool EvaluateRequirement(string name_, Dictionary<string, object?>? params_ = null, List<LocalizedString>? messages_ = null) =>
        throw Missing(nameof(EvaluateRequirement));

    public virtual void Remove(IScriptInspectable? context_, DateTime? specificTime_, TimeSpan? delay_) => throw Missing(nameof(Remove));

    /// <summary>Runs all the steps below, in this order.</summary>
    protected virtual void Initialize() => throw Missing(nameof(Initialize));

    protected virtual void InitializeContext() => throw Missing(nameof(InitializeContext));

    protected virtual void InitializeScriptedObject() => throw Missing(nameof(InitializeScriptedObject));

    protected virtual void InitializeParams() => throw Missing(nameof(InitializeParams));

    protected virtual void InitializeValues() => throw Missing(nameof(InitializeValues));

    /// <summary>Comes when <see cref="Values"/> is there, and still empty.</summary>
    protected virtual void InitializeSerializedValues()
    {
    }

    protected virtual void InitializeEventHandlers() => throw Missing(nameof(InitializeEventHandlers));

    /// <param name="manage_">Whether the object has tasks and a clock of its own.</param>
    /// <param name="index_">Whether it knows its tasks by their ids.</param>
    protected virtual void InitializeTaskManagement(bool manage_, bool index_) => throw Missing(nameof(InitializeTaskManagement));

    protected virtual void InitializeSoundHandler() => throw Missing(nameof(InitializeSoundHandler));

    protected virtual void ExecuteCreateEffect() => throw Missing(nameof(ExecuteCreateEffect));

    /// <summary>
    /// Runs once, when <see cref="Destroyed"/> is set. Each step of it is a <see cref="Teardown.Step"/> of the manager's, so that all of them
    /// run.
    /// </summary>
    protected virtual void OnDestroy() => throw Missing(nameof(OnDestroy));

    private void MoveTo(UXObject? parent) => throw Missing(nameof(Parent));

    private bool ScriptEvaluateRequirement(string name_, Dictionary<string, object?>? params_ = null) => EvaluateRequirement(name_, params_);

    private static NotSupportedException Missing(string member) => new($"UXObject.{member} is missing");
}

public static class UXObjectExtensions
{
    /// <summary>The default also stands in for a value that doesn't convert.</summary>
    public static T? Param<T>(this UXObject? object_, string name_, T? default_ = default) =>
        object_ is null ? default_ : object_.Params.GetOrDefaultAs(name_, default_);
}
