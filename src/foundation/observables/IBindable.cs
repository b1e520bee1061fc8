using System.Diagnostics.CodeAnalysis;

namespace CV.Core;

/// <summary>Something that can change and be watched.</summary>
public interface IBindable
{
    /// <summary>
    /// Raised after every change: with the previous value, or without arguments where a change may only be supposed. Null when there is
    /// nothing to watch, as for a member of an object that is gone. Written back by the event's + and - operators.
    /// </summary>
    [MaybeNull]
    WeakEvent OnChange { get; set; }

    /// <summary>Reports the changes of another bindable as changes of this one.</summary>
    void AddDependency(IBindable? value);

    void RemoveDependency(IBindable? value);
}
