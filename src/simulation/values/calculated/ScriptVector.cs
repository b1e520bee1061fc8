using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// A vector whose components are values of their own, which scripts watch, change and animate alone. Setting the vector sets them one
/// after the other, and each that changes is a change of the vector.
/// </summary>
public abstract class ScriptVector<T> : BindableValue<T>, IScriptInspectable
{
    private readonly IBindableValue<FixedPointNumber>[] _components;

    /// <param name="components">One that is missing starts at zero.</param>
    protected ScriptVector(params IBindableValue<FixedPointNumber>?[] components)
    {
        _components = Array.ConvertAll(components, static component => component ?? Value.Create(FixedPointNumber.Zero));
        foreach (IBindableValue<FixedPointNumber> component in _components) AddDependency(component);
    }

    public IBindableValue<FixedPointNumber> x => _components[0];

    public IBindableValue<FixedPointNumber> y => _components[1];

    /// <summary>The components belong to the same layer.</summary>
    public override string? Scope
    {
        get => base.Scope;
        set
        {
            foreach (IBindableValue<FixedPointNumber> component in _components) component.Scope = value;
            base.Scope = value;
        }
    }

    protected IBindableValue<FixedPointNumber> this[int axis] => _components[axis];

    public abstract bool ScriptTryGet(object? key, out object? result);
}
