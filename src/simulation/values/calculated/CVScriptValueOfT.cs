using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>A value that an expression computes in the scope where the value was made.</summary>
public class CVScriptValue<T> : CalculatedValue<T>
{
    private readonly Expression? _expression;
    private readonly IScriptInspectable? _context;
    private readonly Expression? _dependenciesExp;
    private List<WeakRef<IBindable>>? _dependencies;

    /// <param name="expression">Without one, the value is the type's default.</param>
    /// <param name="dependenciesExp">Names further bindables to depend on. It is asked each time the value is computed.</param>
    public CVScriptValue(
        Expression? expression, IScriptInspectable? context, bool cached = true, bool strictOnChange = false,
        Expression? dependenciesExp = null)
    {
        (_expression, _context, _dependenciesExp) = (expression, context, dependenciesExp);
        UpdateDependencies();
        Init(Calculate, cached, strictOnChange, null);
    }

    /// <param name="context">Names that come before those of the value's own scope.</param>
    public T Evaluate(IScriptInspectable? context = null) =>
        _expression is null ? default! : _expression.Evaluate<T>(context is null ? _context : Context.Create(context, _context));

    protected override void Init(Func<T> calculate_, bool cached, bool strictOnChange, string? scope) =>
        base.Init(calculate_, cached, strictOnChange, scope ?? _context.ScriptGetOrDefault<string>("value_scope"));

    private T Calculate()
    {
        T result = Evaluate();
        UpdateDependencies();
        return result;
    }

    private void UpdateDependencies() => DynamicDependencies.Update(this, _context, ref _dependencies, _dependenciesExp);
}
