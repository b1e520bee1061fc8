using System;
using CV.Core;

namespace CV.Praxel;

/// <summary>Keys other than those of its components are asked of the vector itself.</summary>
public abstract class VectorGetterSetter<T>(Func<T> get_, Action<T> set_, string? scope_, bool strictSet_)
    : PartedGetterSetter<T>(get_, set_, scope_, strictSet_)
{
    /// <summary>Components that somebody holds already get it too.</summary>
    public override string? Scope
    {
        get => base.Scope;
        set
        {
            base.Scope = value;
            foreach (object? part in Parts)
            {
                if (part is IScoped component) component.Scope = value;
            }
        }
    }

    protected override bool TryGet(object? key_, out object? result_) => Get().ScriptTryGet(key_, out result_);
}
