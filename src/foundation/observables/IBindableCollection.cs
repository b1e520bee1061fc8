using System.Collections;

namespace CV.Core.Collections;

/// <summary>A collection that can be watched. The add and remove events carry the value.</summary>
public interface IBindableCollection : IBindable, IEnumerable
{
    int Count { get; }

    WeakEvent OnAdd { get; }

    WeakEvent OnRemove { get; }
}
