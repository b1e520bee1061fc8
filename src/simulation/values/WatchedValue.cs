using CV.Core;

namespace CV.Ivra;

/// <summary>A runtime value that tells of its changes.</summary>
public abstract class WatchedValue : BaseValue, IBindable
{
    public virtual WeakEvent OnChange { get; set; } = new();

    public virtual void AddDependency(IBindable? value_) => value_?.OnChange?.Add(OnChange);

    public virtual void RemoveDependency(IBindable? value_) => value_?.OnChange?.Remove(OnChange);
}
