using System.IO;

namespace CV.Core;

// A list is stored as its first node, and a node as its value and the node after it. The rest follows from these.
public partial class CVLinkedList<T>
{
    public static readonly StoredMembers<CVLinkedList<T>> Stored = new()
    {
        { "first", list => list.First, (list, first) => list.First = first },
    };

    protected override StoredMembers Members => Stored;

    public static void RegisterTypes(CVSerializableTypeRegistry typeRegistry)
    {
        typeRegistry.RegisterObjectType<NodeImpl>();
        typeRegistry.RegisterObjectType<RemoveNodeOperation>();
    }

    public override void PostObjectDeserialize()
    {
        Last = null;
        Count = 0;
        for (NodeImpl? node = First; node is not null; node = node.Next)
        {
            bool isNew = node.List is null || node.List == this && node.Previous == Last;
            if (!isNew) throw new InvalidDataException("A node stands in a linked list twice, or in two lists.");
            node.List = this;
            node.Previous = Last;
            Last = node;
            Count++;
        }
    }

    public class NodeImpl : StrictStoredObject
    {
        private T _value = default!;
        private NodeImpl? _next;

        public static readonly StoredMembers<NodeImpl> Stored = new()
        {
            { "value", node => ref node._value, Unless.Never },
            { "next", node => ref node._next },
        };

        public NodeImpl()
        {
        }

        public NodeImpl(CVLinkedList<T> list, T value)
        {
            List = list;
            _value = value;
        }

        public T Value => _value;

        /// <summary>Null once the node has left its list.</summary>
        public CVLinkedList<T>? List { get; internal set; }

        public NodeImpl? Next
        {
            get => _next;
            internal set => _next = value;
        }

        public NodeImpl? Previous { get; internal set; }

        protected override StoredMembers Members => Stored;
    }

    /// <summary>Removes a node, unless it has left the list by then. Survives a save together with its token.</summary>
    public class RemoveNodeOperation : StrictStoredObject, ICallbackOperation
    {
        private NodeImpl? _node;
        private CVLinkedList<T>? _list;

        public static readonly StoredMembers<RemoveNodeOperation> Stored = new()
        {
            { "node", operation => ref operation._node },
            { "list", operation => ref operation._list },
        };

        public RemoveNodeOperation()
        {
        }

        public RemoveNodeOperation(NodeImpl node)
        {
            _node = node;
            _list = node.List;
        }

        protected override StoredMembers Members => Stored;

        public bool IsValid() => _list is not null && _node?.List == _list;

        public void Execute()
        {
            if (IsValid()) _list!.Remove(_node!);
            _node = null;
            _list = null;
        }

        public override void Serialize(ICVMemberSerializer serializer)
        {
            if (IsValid()) base.Serialize(serializer);
        }
    }
}
