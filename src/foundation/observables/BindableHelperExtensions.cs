/*
 * Offers adding and removing of dependencies in both directions, one bindable with many
 * dependencies or one dependency for many bindables, all through the same loop in Each.
 */
using System;

namespace CV.Core;

/// <summary>Wires one bindable to many. Missing ones are passed over.</summary>
public static class BindableHelperExtensions
{
    public static void AddDependenciesToBindable(this IBindable? bindable, params IBindable?[]? dependencies) =>
        Each(bindable, dependencies, static (bindable, dependency) => bindable.AddDependency(dependency));

    public static void RemoveDependenciesFromBindable(this IBindable? bindable, params IBindable?[]? dependencies) =>
        Each(bindable, dependencies, static (bindable, dependency) => bindable.RemoveDependency(dependency));

    /// <summary>
    /// Here the single one is the dependency, so the lambda swaps the roles and calls AddDependency
    /// on each of the others.
    /// </summary>
    public static void AddDependencyToBindables(this IBindable? dependency, params IBindable?[]? bindables) =>
        Each(dependency, bindables, static (dependency, bindable) => bindable.AddDependency(dependency));

    public static void RemoveDependencyFromBindables(this IBindable? dependency, params IBindable?[]? bindables) =>
        Each(dependency, bindables, static (dependency, bindable) => bindable.RemoveDependency(dependency));

    private static void Each(IBindable? one, IBindable?[]? others, Action<IBindable, IBindable> action)
    {
        // With no single bindable there is nothing to wire. The list itself may be null too, as
        // when a caller passes a bare null for the params array, and counts as empty.
        if (one is null) return;
        foreach (IBindable? other in others ?? [])
        {
            if (other is not null) action(one, other);
        }
    }
}
