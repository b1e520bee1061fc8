using System;

namespace CV.Core;

/// <summary>Gives what a function gives, anew at every read.</summary>
public class Getter<T> : IGettable<T>
{
    private readonly Func<T> _get;

    public Getter(Func<T> get_)
    {
        ArgumentNullException.ThrowIfNull(get_);
        _get = get_;
    }

    public virtual T Get() => _get();

    object? IGettable.Get() => Boxed.Of(Get());

    public static implicit operator T(Getter<T> getter_) => getter_.Get();

    public override string? ToString() => this.UnwrapGettable()?.ToString() ?? base.ToString();
}
