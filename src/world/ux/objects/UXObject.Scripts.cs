using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <remarks>The parts of its definition that an object's scripts use.</remarks>
public partial class UXObject
{
    /// <summary>Ends what the object's effects have bound.</summary>
    private readonly CallbackToken _bindToken = new();

    private Ivra.EventHandler? _eventHandler;
    private OffsetIndex? _offsetIndex;
    private LocalizedStringExpression.Evaluator? _strings;

    public IEnumerable<IEventSubscription>? Subscriptions => _eventHandler?.Subscriptions;

    /// <summary>The definition's named places, for this object. Null where it has none.</summary>
    public virtual IScriptInspectable? Offsets => _offsetIndex ??= Proto?.Offsets is { } offsets ? new(offsets, Context) : null;

    /// <summary>The definition's texts, in the object's scope. Null where it has none.</summary>
    public LocalizedStringExpression.Evaluator? Strings => _strings ??= Proto?.Strings is { } strings ? new(strings, Context) : null;

    /// <param name="create_">Makes one where there is none. An object that has ended gets none any more.</param>
    public Ivra.EventHandler? GetEventHandler(bool create_) =>
        create_ && !Destroyed ? _eventHandler ??= new Ivra.EventHandler(Manager) : _eventHandler;

    /// <summary>Runs the action when the tasks of now are over, where the object's scope runs them: at once where there are none.</summary>
    public void QueueAction(Action? action_) => QueueAction(action_, null);

    public IExecutable? GetNamedEffect(string? name_) => Context.ScriptInspect<IExecutable>(IExecutableExtensions.NAMED_EFFECTS, name_);

    /// <param name="parameters_">Names and values in turn.</param>
    public void Execute(string name_, params object?[] parameters_) => Execute(name_, parameters_.ToNamedValues());

    /// <summary>Runs the named effect at once. An unknown name does nothing.</summary>
    public virtual void Execute(string name_, Dictionary<string, object?>? parameters_) => GetNamedEffect(name_)?.Execute(Context, parameters_);

    /// <summary>Whether the definition's requirement of that name is met; one that it doesn't have is.</summary>
    /// <param name="messages_">Takes the texts that say what isn't met.</param>
    public bool EvaluateRequirement(string name_, Dictionary<string, object?>? params_ = null, List<LocalizedString>? messages_ = null) =>
        Proto?.Requirements.GetOrDefault(name_)?.Evaluate(Context.With(params_), messages_) != false;

    private bool ScriptEvaluateRequirement(string name_, Dictionary<string, object?>? params_ = null) => EvaluateRequirement(name_, params_);

    private void QueueAction(Action? action, Action? whenCancelled)
    {
        if (action is null) return;
        if (Context.TaskManager() is not { Count: > 0 } busy)
        {
            action();
            return;
        }
        WaitTask task = WaitTask.Get("QueueAction");
        (task.OnComplete, task.OnCancel) = (action, whenCancelled);
        busy.AddOrCancel(task);
    }

    /// <summary>Finds the places by their names.</summary>
    public class OffsetIndex(Dictionary<string, ProtoOffset> protoOffsets_, Context context_) : IScriptInspectable
    {
        private Dictionary<string, OffsetGetter>? _getters;

        public bool ScriptTryGet(object? key_, out object? result_)
        {
            bool found = TryGet(key_?.ToString(), out OffsetGetter? getter);
            result_ = getter;
            return found;
        }

        private bool TryGet(string? name, [NotNullWhen(true)] out OffsetGetter? getter)
        {
            getter = null;
            if (name is null) return false;
            _getters ??= new Dictionary<string, OffsetGetter>(protoOffsets_.Count);
            if (_getters.TryGetValue(name, out getter)) return true;
            if (!protoOffsets_.TryGetValue(name, out ProtoOffset? proto)) return false;
            _getters[name] = getter = new OffsetGetter(context_, proto);
            return true;
        }

        /// <summary>Reads as the place. A call can give an origin, from which the place counts.</summary>
        public class OffsetGetter(Context context_, ProtoOffset proto_) : IInvokableGetter
        {
            public bool EvaluateArgs => true;

            public object? Get()
            {
                TryInvoke(out object? result, null, []);
                return result;
            }

            public bool TryInvoke(out object? result_, List<string>? errors_, object?[] args_)
            {
                result_ = null;
                FVector3? origin = null;
                if (args_.Length > 0 && args_[0] is not null && !ScriptConvert.TryConvert(args_[0], out origin))
                {
                    errors_?.Add($"{args_[0]} is no place");
                    return false;
                }
                result_ = proto_.BuildTransform(context_, origin);
                return true;
            }
        }
    }
}
