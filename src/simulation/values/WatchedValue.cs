using CV.Core;

namespace CV.Ivra;

/// <summary>A runtime value that tells of its changes.</summary>
public abstract class WatchedValue : BaseValue, IBindable
{
    public virtual WeakEvent OnChange { get; set; } = new();

    public virtual void AddDependency(IBindable? value) => value?.OnChange?.Add(OnChange);

    public virtual void RemoveDependency(IBindable? value) => value?.OnChange?.Remove(OnChange);
}

/// <summary>A runtime value of one type.</summary>
public abstract class Bindable<T> : WatchedValue, IBindable<T>
{
    public abstract T Get();

    object? IGettable.Get() => Boxed.Of(Get());

    public static implicit operator T(Bindable<T> bindable) => bindable.Get();

    public override string? ToString() => this.UnwrapGettable()?.ToString();
}
