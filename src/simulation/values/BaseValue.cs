using CV.Core;

namespace CV.Ivra;

/// <summary>
/// A value at run time, made from a definition or by code. It knows its definition and the collection that owns it, and runs the
/// definition's effect when it changes.
/// </summary>
public abstract class BaseValue
{
    /// <summary>The members that scripts read of every value.</summary>
    protected static readonly ScriptMembers<BaseValue> CommonMembers = new ScriptMembers<BaseValue>()
        .Value("collection", value => value.Collection)
        .Value("proto_value", value => value.ProtoValue)
        .Value("value_params", value => value.ValueParams);

    private IScriptInspectable? _onChangeContext;
    private string? _sharedKey;
    private ParamEvaluator? _params;

    /// <summary>Null for values that are made by code.</summary>
    public ProtoValue? ProtoValue { get; private set; }

    public ValueCollection? Collection { get; set; }

    /// <summary>The definition's parameters by name, evaluated at each read.</summary>
    protected IScriptInspectable ValueParams => _params ??= new ParamEvaluator(this);

    /// <summary>
    /// Ties the value to its definition and to what that depends on. Called right after the value is made. Shared values only hear
    /// of changes within their own collection.
    /// </summary>
    public void Init(ProtoValue? proto, IScriptInspectable? context)
    {
        ProtoValue = proto;
        _sharedKey = context.ScriptGetOrDefault<string>("SHARED_KEY");
        if (this is not IBindable bindable || proto?.DependsOn is not { } dependsOn) return;
        foreach (IBindable? dependency in BindablesOf(dependsOn.Evaluate(context)))
        {
            if (dependency is not BaseValue value || value._sharedKey == _sharedKey) bindable.AddDependency(dependency);
        }
    }

    /// <summary>From now on the definition's effect runs in this scope when the value changes; with none it doesn't run.</summary>
    public virtual void SetOnChangeContext(IScriptInspectable? context)
    {
        if (this is not IBindable { OnChange: { } onChange } || ProtoValue?.OnChange is not { } effect) return;
        _onChangeContext = context;
        if (effect.Params?.ContainsKey("previous_value") == true)
        {
            if (context is null) onChange.Remove<object?>(RunOnChange);
            else onChange.Add<object?>(RunOnChange);
        }
        else
        {
            if (context is null) onChange.Remove(RunOnChange);
            else onChange.Add(RunOnChange);
        }
    }

    /// <summary>Ends what the value does by itself, when its owner goes.</summary>
    public virtual void Retire() => SetOnChangeContext(null);

    /// <summary>A parameter of the definition. The default stands for one that it doesn't have, not for one that fails.</summary>
    public T? Param<T>(string name, T? fallback = default) =>
        ProtoValue?.Params.GetOrDefault(name) is { } expression ? expression.Evaluate<T>(Collection?.Context) : fallback;

    /// <summary>The dependencies that an expression names: one bindable, or a list in which some may be missing.</summary>
    internal static IBindable?[] BindablesOf(object? value)
    {
        if (value is null) return [];
        if (ScriptConvert.TryConvert(value, out IBindable? bindable)) return [bindable];
        return ScriptConvert.TryConvertToArray(value, out IBindable?[]? bindables) ? bindables : [];
    }

    private void RunOnChange()
    {
        if (_onChangeContext is not null) ProtoValue?.OnChange?.Execute(_onChangeContext);
    }

    private void RunOnChange(object? previousValue)
    {
        if (_onChangeContext is not null) ProtoValue?.OnChange?.Execute(_onChangeContext, "previous_value", previousValue);
    }

    private sealed class ParamEvaluator(BaseValue value) : IScriptInspectable
    {
        public bool ScriptTryGet(object? key, out object? result)
        {
            result = null;
            return ScriptConvert.TryConvert(key, out string? name)
                && value.ProtoValue?.Params.GetOrDefault(name) is { } expression
                && expression.TryEvaluateSafely(value.Collection?.Context, out result, null);
        }
    }
}
