namespace CV.Core;

/// <summary>Something that can change and be watched.</summary>
public interface IBindable
{
    /// <summary>Raised without arguments after every change. Written back by the event's + and - operators.</summary>
    WeakEvent OnChange { get; set; }

    /// <summary>Reports the changes of another bindable as changes of this one.</summary>
    void AddDependency(IBindable? value_);

    void RemoveDependency(IBindable? value_);
}
