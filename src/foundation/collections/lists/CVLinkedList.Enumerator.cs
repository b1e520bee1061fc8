using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core;

public partial class CVLinkedList<T>
{
    public struct Enumerator : IEnumerator<T>
    {
        private readonly CVLinkedList<T> _list;
        private int _version;
        private NodeImpl? _node;
        private bool _end;

        public Enumerator(CVLinkedList<T> list_)
        {
            ArgumentNullException.ThrowIfNull(list_);
            _list = list_;
            _version = list_._version;
        }

        public readonly T Current => _version == _list._version && _node is not null
            ? _node.Value
            : throw new InvalidOperationException("_invalid || _node == null");

        readonly object? IEnumerator.Current => Current;

        public bool MoveNext()
        {
            if (_end) return false;
            if (_version != _list._version) throw new InvalidOperationException("_invalid");
            _node = _node is null ? _list.First : _node.Next;
            _end = _node is null;
            return !_end;
        }

        public void Dispose() => _version = -1;

        public readonly void Reset() => throw new NotImplementedException();
    }
}
