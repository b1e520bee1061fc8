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

    /// <param name="create">Makes one where there is none. An object that has ended gets none any more.</param>
    public Ivra.EventHandler? GetEventHandler(bool create) =>
        create && !Destroyed ? _eventHandler ??= new Ivra.EventHandler(Manager) : _eventHandler;

    /// <summary>Runs the action when the tasks of now are over, where the object's scope runs them: at once where there are none.</summary>
    public void QueueAction(Action? action) => QueueAction(action, null);

    public IExecutable? GetNamedEffect(string? name) => Context.ScriptInspect<IExecutable>(IExecutableExtensions.NAMED_EFFECTS, name);

    /// <param name="parameters">Names and values in turn.</param>
    public void Execute(string name, params object?[] parameters) => Execute(name, parameters.ToNamedValues());

    /// <summary>Runs the named effect at once. An unknown name does nothing.</summary>
    public virtual void Execute(string name, Dictionary<string, object?>? parameters) => GetNamedEffect(name)?.Execute(Context, parameters);

    /// <summary>Whether the definition's requirement of that name is met; one that it doesn't have is.</summary>
    /// <param name="messages">Takes the texts that say what isn't met.</param>
    public bool EvaluateRequirement(string name, Dictionary<string, object?>? parameters = null, List<LocalizedString>? messages = null) =>
        Proto?.Requirements.GetOrDefault(name)?.Evaluate(Context.With(parameters), messages) != false;

    private bool ScriptEvaluateRequirement(string name, Dictionary<string, object?>? parameters = null) => EvaluateRequirement(name, parameters);

    /// <param name="whenCancelled">Runs in place of the action where that is cancelled with the tasks before it.</param>
    /// <inheritdoc cref="QueueAction(Action)"/>
    internal void QueueAction(Action? action, Action? whenCancelled)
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
    public class OffsetIndex(Dictionary<string, ProtoOffset> protoOffsets, Context context) : IScriptInspectable
    {
        private Dictionary<string, OffsetGetter>? _getters;

        public bool ScriptTryGet(object? key, out object? result)
        {
            bool found = TryGet(key?.ToString(), out OffsetGetter? getter);
            result = getter;
            return found;
        }

        private bool TryGet(string? name, [NotNullWhen(true)] out OffsetGetter? getter)
        {
            getter = null;
            if (name is null) return false;
            _getters ??= new Dictionary<string, OffsetGetter>(protoOffsets.Count);
            if (_getters.TryGetValue(name, out getter)) return true;
            if (!protoOffsets.TryGetValue(name, out ProtoOffset? proto)) return false;
            _getters[name] = getter = new OffsetGetter(context, proto);
            return true;
        }

        /// <summary>Reads as the place. A call can give an origin, from which the place counts.</summary>
        public class OffsetGetter(Context context, ProtoOffset proto) : IInvokableGetter
        {
            public bool EvaluateArgs => true;

            public object? Get()
            {
                TryInvoke(out object? result, null, []);
                return result;
            }

            public bool TryInvoke(out object? result, List<string>? errors, object?[] args)
            {
                result = null;
                FVector3? origin = null;
                if (args.Length > 0 && args[0] is not null && !ScriptConvert.TryConvert(args[0], out origin))
                {
                    errors?.Add($"{args[0]} is no place");
                    return false;
                }
                result = proto.BuildTransform(context, origin);
                return true;
            }
        }
    }
}
