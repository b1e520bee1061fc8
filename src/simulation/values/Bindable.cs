using CV.Core;

namespace CV.Ivra;

/// <summary>A runtime value of one type.</summary>
public abstract class Bindable<T> : WatchedValue, IBindable<T>
{
    public abstract T Get();

    object? IGettable.Get() => Boxed.Of(Get());

    public static implicit operator T(Bindable<T> bindable_) => bindable_.Get();

    public override string? ToString() => this.UnwrapGettable()?.ToString();
}
