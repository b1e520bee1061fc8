using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>Dependencies that an expression names, and may name anew as the data change.</summary>
public static class DynamicDependencies
{
    /// <summary>Follows what the expression names now, in place of what it named last time.</summary>
    /// <param name="dependencies">Belongs to the bindable, which keeps it from one call to the next.</param>
    public static void Update(
        IBindable bindable, IScriptInspectable? context, ref List<WeakRef<IBindable>>? dependencies, Expression? dependenciesExp)
    {
        foreach (WeakRef<IBindable> dependency in dependencies ?? []) bindable.RemoveDependency(dependency.Target);
        dependencies?.Clear();
        if (context is null || dependenciesExp is null) return;
        foreach (IBindable? dependency in BaseValue.BindablesOf(dependenciesExp.Evaluate(context)))
        {
            if (dependency is null) continue;
            bindable.AddDependency(dependency);
            (dependencies ??= []).Add(WeakRef.Create(dependency));
        }
    }
}
