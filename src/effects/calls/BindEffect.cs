using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Keeps a value, or what effects do, in step with other values.</summary>
public class BindEffect : Effect
{
    /// <summary>The id of bindings that have none of their own.</summary>
    public const string DEFAULT_ID = "BindEffectDefaultId";

    /// <summary>One value or several. Values that can't tell of their changes are asked in each frame.</summary>
    public Expression? From;

    /// <summary>The value that follows.</summary>
    public Expression? To;

    /// <summary>The content that the value is set to, if not that of <see cref="From"/> itself.</summary>
    public Expression? As;

    public Expression? ID;

    /// <summary>True, or the time between two looks at the value.</summary>
    public Expression? Poll;

    /// <summary>Ends the binding.</summary>
    public Expression? Token;

    /// <summary>Whether the binding acts at once, and not only at the first change. It does unless told otherwise.</summary>
    public Expression? Immediate;

    public List<Effect>? Effects;

    public static new readonly StoredMembers<BindEffect> Stored = new(Effect.Stored)
    {
        { "As", effect => ref effect.As },
        { "Effects", effect => ref effect.Effects },
        { "From", effect => ref effect.From },
        { "ID", effect => ref effect.ID },
        { "Immediate", effect => ref effect.Immediate },
        { "Poll", effect => ref effect.Poll },
        { "To", effect => ref effect.To },
        { "Token", effect => ref effect.Token },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (context.ScriptGetOrDefault<string>("value_scope") != "UX") throw new InvalidOperationException("BindEffect is only supported in the UX");
        CallbackToken.Registry registry = FindRegistry(context);

        IBindable?[]? values = null;
        TimeSpan interval = TimeSpan.Zero;
        if (Poll is null) values = FindValues(context);
        else if (Poll.Evaluate(context).UnwrapGettable() is not bool polls) interval = Poll.Evaluate<TimeSpan>(context);
        else if (!polls) return;

        ISettable? target = null;
        if (To is not null && To.TryFind(context, out object? found))
        {
            target = ScriptConvert.Convert<ISettable?>(found);
            if (target is null && To is not OptionalExpression) throw new InvalidOperationException($"Unable to evaluate 'to': {To}");
        }
        string id = ID?.Evaluate<string?>(context) ?? DEFAULT_ID;
        bool isImmediate = Immediate?.Evaluate<bool>(context) ?? true;
        CallbackToken? owner = Token?.Evaluate<CallbackToken?>(context) ?? context.ScriptGet("bind_token") as CallbackToken;

        var removal = new CallbackToken();
        if (values is null)
        {
            StartPolling(context, target, interval, isImmediate, removal);
        }
        else
        {
            foreach (IBindable? value in values)
            {
                Action<object?> follow = Follow(target, context);
                // The token keeps the binding alive.
                if (value.Bind(() => follow(value), isImmediate) is { } binding) removal.OnInvoke(binding.Unbind);
            }
        }
        registry.Register(id, removal, removal);
        owner?.OnInvoke(removal.Invoke, removal);
    }

    internal static CallbackToken.Registry FindRegistry(IScriptInspectable? context) =>
        context.ScriptGet("bind_registry") as CallbackToken.Registry ?? throw new InvalidOperationException("Unable to find bind_registry");

    /// <summary>Null where the source can't tell of its changes, as one that isn't there yet.</summary>
    private IBindable?[]? FindValues(IScriptInspectable? context)
    {
        if (From is null || !From.TryEvaluateSafely(context, out object? source, null)) return null;
        IBindable?[]? values = null;
        // A list value is followed itself, not what happens to be in it.
        if (!ScriptConvert.TryConvert(source, out IBindable? value)) ScriptConvert.TryConvertToArray(source, out values);
        else if (value is not null) values = [value];
        else if (From is OptionalExpression) values = [];
        return values;
    }

    /// <summary>Looks at the value again and again. A look that fails is the last.</summary>
    private void StartPolling(
        IScriptInspectable? context, ISettable? target, TimeSpan interval, bool isImmediate, CallbackToken removal)
    {
        ITaskManager taskManager = context.AsyncTaskManager()
            ?? throw new InvalidOperationException("Unable to find async_task_manager for binding with interval");
        Action<object?> follow = Follow(target, context);
        WaitTask task = WaitTask.Get(this);
        TimeSpan? last = isImmediate ? null : TimeSpan.Zero;
        bool isStart = true;
        task.Until = () =>
        {
            bool isDue = last is null || !isStart && task.Elapsed - last >= interval;
            isStart = false;
            if (!isDue) return false;
            last = task.Elapsed;
            try
            {
                follow(From?.Evaluate(context));
                return false;
            }
            catch (Exception error)
            {
                Stage.Log.Exception(error);
                return true;
            }
        };
        int run = task.Runs;
        taskManager.AddOrCancel(task);
        if (task.Runs != run) return;
        removal.OnInvoke(task.Cancel, task.ResetToken);
        task.ResetToken.OnInvoke(removal.Invoke, removal);
    }

    /// <summary>Gives what takes the value, at once and at each change.</summary>
    private Action<object?> Follow(ISettable? target, IScriptInspectable? context)
    {
        Context? scope = Effects is null && As is null ? null : CV.Core.Context.Create(context);
        IScriptInspectable? late = scope;
        return value =>
        {
            scope?.Set("value", value);
            if (target is not null)
            {
                scope?.Set("from", value).Set("to", target);
                target.Set(As is null ? value.UnwrapGettable() : As.Evaluate(scope));
            }
            Effects?.ExecuteAll(late = late.WhenLate());
        };
    }
}

/// <summary>Ends bindings by their ids.</summary>
public class UnbindEffect : Effect
{
    public Expression? ID, IDs;

    public static new readonly StoredMembers<UnbindEffect> Stored = new(Effect.Stored)
    {
        { "ID", effect => ref effect.ID },
        { "IDs", effect => ref effect.IDs },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        CallbackToken.Registry registry = BindEffect.FindRegistry(context);
        if (ID is not null)
        {
            string? id = ID.Evaluate<string?>(context);
            if (id is null && ID is not OptionalExpression) throw new InvalidOperationException($"Unable to evaluate id: {ID}");
            registry.Invoke(id);
        }
        else if (IDs is not null)
        {
            string?[]? ids = IDs.EvaluateAsArrayOrNull<string?>(context);
            if (ids is null && IDs is not OptionalExpression) throw new InvalidOperationException($"Unable to evaluate ids: {IDs}");
            foreach (string? id in ids ?? [])
            {
                // Without an id the registry would end all.
                if (id is not null) registry.Invoke(id);
            }
        }
    }
}
