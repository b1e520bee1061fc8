using System;
using System.Collections.Generic;
using System.Reflection;
using System.Runtime.CompilerServices;
using CV.Core;

namespace CV.Ivra;

// The scopes in which values are made and in which the effects of their changes run.
public partial class ValueCollection
{
    private static readonly ProtoDataScope _sharedContext = new(static data => Core.Context.Create(ScriptFunctions.Context)
        .Set(data?.ScriptNames ?? [], data)
        .Set("SHARED", true)
        .Set("value_scope", SharedScope));

    private static readonly NativeMethod _subscribe =
        new(typeof(ValueCollection).GetMethod(nameof(Subscribe), BindingFlags.Instance | BindingFlags.NonPublic)!);

    private const string SharedScope = "SHARED";

    private CreateParams _defaultCreateParams = new(null, null);
    private Dictionary<IProtoValue, CreateParams>? _createParams;
    private ValueContext? _valueContext;

    /// <summary>
    /// Errors of parameters, as long as the values wait. After a load, what they read may have gone: the values go on without them.
    /// </summary>
    private List<Exception>? _paramFailures;

    private IScriptInspectable? _onChangeContext;
    private Func<EventHandler?>? _getEventHandler;

    /// <summary>The scope for the definitions' expressions: they see the other values by name, then the owner's scope.</summary>
    public IScriptInspectable? Context => _defaultCreateParams.Context;

    private ValueContext NamedValues => _valueContext ??= new ValueContext(this);

    /// <summary>From now on the values' change effects run, in this scope. Shared collections run none.</summary>
    public void SetOnChangeContext(IScriptInspectable? context)
    {
        if (Proto?.SharedKey is not null) return;
        _onChangeContext = Core.Context.Create(NamedValues, context);
        foreach (IGettable value in new List<IGettable>(_values.Values))
        {
            // Shared objects take no scope themselves, but their values do when they are there already.
            if (value is IGettable<ValueCollection> nested) nested.Get().SetOnChangeContext(ContextFor(nested.Get().Proto));
            else SetOnChangeContext(value, ContextFor((value as BaseValue)?.ProtoValue));
        }

        Context ContextFor(IProtoValue? proto) => Core.Context.Create(ParamsOf(proto).Context, _onChangeContext);
    }

    /// <summary>
    /// Ends what the values do by themselves, when their owner goes: their timers and their change effects. After a load they aren't there
    /// either.
    /// </summary>
    public void Retire()
    {
        if (Proto?.SharedKey is not null) return;
        _onChangeContext = null;
        foreach (IGettable value in new List<IGettable>(_values.Values))
        {
            if (value is IGettable<ValueCollection> nested) nested.Get().Retire();
            else (value as BaseValue)?.Retire();
        }
    }

    /// <summary>The value of the collection itself, where its definition gives one.</summary>
    protected object? Evaluate() => Proto?.Value?.Evaluate(Context);

    private static void SetOnChangeContext(IGettable value, IScriptInspectable context)
    {
        if (value is BaseValue baseValue) baseValue.SetOnChangeContext(context);
        else if (value is IChangeContextual contextual) contextual.SetOnChangeContext(context);
    }

    private static string? ScopeOf(IScriptInspectable? context) => context.ScriptGetOrDefault<string>("value_scope");

    private CreateParams ParamsOf(IProtoValue? proto) => _createParams.GetOrDefault(proto) ?? _defaultCreateParams;

    private void SetDefaultContext(IScriptInspectable? context, string? scope, Func<EventHandler?>? getEventHandler)
    {
        _getEventHandler = getEventHandler ?? _getEventHandler;
        _paramFailures = WaitsForReaders && Proto?.Params is not null ? [] : null;
        _defaultCreateParams = new CreateParams(BuildContext(context, Proto?.Params.Evaluate(context, failures: _paramFailures)), scope);
    }

    private Context BuildContext(IScriptInspectable? context, Dictionary<string, object?>? parameters)
    {
        Context built = Core.Context.Create(NamedValues, parameters, context).Set("value_collection", this);
        return _getEventHandler is null ? built : built.Set("event", new ScriptFunction(this, _subscribe, null, false, true));
    }

    /// <summary>Backs the script function "event": something to depend on that changes with every such event.</summary>
    private IBindable? Subscribe(IScriptInspectable? context, Expression name, Expression? scope = null) =>
        _getEventHandler?.Invoke()?.Subscribe(
            name.Evaluate<string>(context), scope.EvaluateAsEventScope(context, GlobalScope.Instance));

    /// <summary>Registers the collection, and gives the context and the scope that shared values have instead of their owner's.</summary>
    private (IScriptInspectable Context, string Scope) Share(ProtoValueCollection proto, IScriptInspectable? context)
    {
        SharedIdentity.EnsureNotNested(context);
        if (SharedIdentity.Register(context, proto.SharedSchemaID, proto.SharedKeyParams, this) is { } identity)
            (SharedInstanceID, SharedKeyParams) = (identity.InstanceID, identity.KeyParams);
        return (_sharedContext.Value, SharedScope);
    }

    /// <summary>The scope for a definition's expressions, and the layer that owns its value.</summary>
    private sealed record CreateParams(IScriptInspectable? Context, string? Scope);

    /// <summary>Answers the values by name and nothing else.</summary>
    private sealed class ValueContext(ValueCollection values) : IScriptInspectable
    {
        public bool ScriptTryGet(object? key, out object? result)
        {
            // Content decides how deep collections lie within each other. A lookup goes through all of them.
            RuntimeHelpers.EnsureSufficientExecutionStack();
            return values.TryGetValue(key, out result, false);
        }
    }

    /// <summary>Knows the shared collections, so that what the server sends reaches them.</summary>
    public interface ISharedValuesRegistry
    {
        void RegisterSharedValues(int key, ValueCollection values_);
    }
}

/// <summary>Holds values whose change effects run in a scope that the owner gives.</summary>
public interface IChangeContextual
{
    void SetOnChangeContext(IScriptInspectable? context);
}
