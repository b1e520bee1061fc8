using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// The result of an expression, of any type. Further dependencies are only asked for when a cached value is computed for a read.
/// </summary>
public class CVScriptValue : ComputedValue<object?>, IGettable<IScriptInspectable?>
{
    private readonly IScriptInspectable? _context;
    private readonly Expression? _dependenciesExp;
    private List<WeakRef<IBindable>>? _dependencies;

    /// <inheritdoc cref="CVScriptValue{T}(Expression, IScriptInspectable, bool, bool, Expression)"/>
    public CVScriptValue(
        Expression? expression, IScriptInspectable? context, bool cached = true, bool strictOnChange = false,
        Expression? dependenciesExp = null)
    {
        (Expression, _context, _dependenciesExp) = (expression, context, dependenciesExp);
        Dirty.Scope = context.ScriptGetOrDefault<string>("value_scope");
        OnRefresh();
        SetMode(cached, strictOnChange);
    }

    public Expression? Expression { get; }

    /// <inheritdoc cref="CVScriptValue{T}.Evaluate"/>
    public object? Evaluate(IScriptInspectable? context = null) =>
        Expression?.Evaluate(context is null ? _context : Context.Create(context, _context));

    /// <summary>The names of the result's members, when the value serves as a scope.</summary>
    IScriptInspectable? IGettable<IScriptInspectable?>.Get() => Get().AsScriptInspectable();

    public override string ToString() => this.UnwrapGettable()?.ToString() ?? "<null>";

    protected override object? Compute() => Evaluate();

    protected override void OnRefresh() => DynamicDependencies.Update(this, _context, ref _dependencies, _dependenciesExp);
}
