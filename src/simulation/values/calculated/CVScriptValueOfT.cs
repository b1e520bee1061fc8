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

    /// <param name="expression_">Without one, the value is the type's default.</param>
    /// <param name="dependenciesExp_">Names further bindables to depend on. It is asked each time the value is computed.</param>
    public CVScriptValue(
        Expression? expression_, IScriptInspectable? context_, bool cached_ = true, bool strictOnChange_ = false,
        Expression? dependenciesExp_ = null)
    {
        (_expression, _context, _dependenciesExp) = (expression_, context_, dependenciesExp_);
        UpdateDependencies();
        Init(Calculate, cached_, strictOnChange_, null);
    }

    /// <param name="context_">Names that come before those of the value's own scope.</param>
    public T Evaluate(IScriptInspectable? context_ = null) =>
        _expression is null ? default! : _expression.Evaluate<T>(context_ is null ? _context : Context.Create(context_, _context));

    protected override void Init(Func<T> calculate_, bool cached_, bool strictOnChange_, string? scope_) =>
        base.Init(calculate_, cached_, strictOnChange_, scope_ ?? _context.ScriptGetOrDefault<string>("value_scope"));

    private T Calculate()
    {
        T result = Evaluate();
        UpdateDependencies();
        return result;
    }

    private void UpdateDependencies() => DynamicDependencies.Update(this, _context, ref _dependencies, _dependenciesExp);
}
