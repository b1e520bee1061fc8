using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>Dependencies that an expression names, and may name anew as the data change.</summary>
public static class DynamicDependencies
{
    /// <summary>Follows what the expression names now, in place of what it named last time.</summary>
    /// <param name="dependencies_">Belongs to the bindable, which keeps it from one call to the next.</param>
    public static void Update(
        IBindable bindable_, IScriptInspectable? context_, ref List<WeakRef<IBindable>>? dependencies_, Expression? dependenciesExp_)
    {
        foreach (WeakRef<IBindable> dependency in dependencies_ ?? []) bindable_.RemoveDependency(dependency.Target);
        dependencies_?.Clear();
        if (context_ is null || dependenciesExp_ is null) return;
        foreach (IBindable? dependency in BaseValue.BindablesOf(dependenciesExp_.Evaluate(context_)))
        {
            if (dependency is null) continue;
            bindable_.AddDependency(dependency);
            (dependencies_ ??= []).Add(WeakRef.Create(dependency));
        }
    }
}
