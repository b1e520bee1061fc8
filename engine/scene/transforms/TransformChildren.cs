using System.Collections;
using System.Collections.Generic;

namespace Stage;

/// <summary>The children of a transform, read live: one that is added while they are walked is met too.</summary>
public readonly struct TransformChildren : IReadOnlyList<Transform>
{
    private readonly List<Transform>? _children;

    internal TransformChildren(List<Transform>? children) => _children = children;

    public int Count => _children?.Count ?? 0;

    public Transform this[int index] => (_children ?? [])[index];

    public Enumerator GetEnumerator() => new(this);

    IEnumerator<Transform> IEnumerable<Transform>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public struct Enumerator(TransformChildren children) : IEnumerator<Transform>
    {
        private int _index = -1;

        public readonly Transform Current => children[_index];

        readonly object IEnumerator.Current => Current;

        public bool MoveNext() => ++_index < children.Count;

        public void Reset() => _index = -1;

        public readonly void Dispose()
        {
        }
    }
}
