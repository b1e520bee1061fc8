using System;

namespace CV.Core;

/// <summary>Wires one bindable to many. Missing ones are passed over.</summary>
public static class BindableHelperExtensions
{
    public static void AddDependenciesToBindable(this IBindable? bindable_, params IBindable?[]? dependencies_) =>
        Each(bindable_, dependencies_, static (bindable, dependency) => bindable.AddDependency(dependency));

    public static void RemoveDependenciesFromBindable(this IBindable? bindable_, params IBindable?[]? dependencies_) =>
        Each(bindable_, dependencies_, static (bindable, dependency) => bindable.RemoveDependency(dependency));

    public static void AddDependencyToBindables(this IBindable? dependency_, params IBindable?[]? bindables_) =>
        Each(dependency_, bindables_, static (dependency, bindable) => bindable.AddDependency(dependency));

    public static void RemoveDependencyFromBindables(this IBindable? dependency_, params IBindable?[]? bindables_) =>
        Each(dependency_, bindables_, static (dependency, bindable) => bindable.RemoveDependency(dependency));

    private static void Each(IBindable? one_, IBindable?[]? others_, Action<IBindable, IBindable> action_)
    {
        if (one_ is null) return;
        foreach (IBindable? other in others_ ?? [])
        {
            if (other is not null) action_(one_, other);
        }
    }
}
