using System;
using System.Collections.Generic;

namespace CV.Core;

public partial class EventDispatcher
{
    public static void RegisterEventDispatcherTypes(CVSerializableTypeRegistry typeRegistry)
    {
        typeRegistry.RegisterObjectType<EventIndex>();
        EventIndex.RegisterTypes(typeRegistry);
    }

    /// <summary>
    /// Finds the handlers of an event by what they subscribed to. A handler's token takes it out of all lists. Handlers and scopes are told
    /// apart by identity, even if they call themselves equal.
    /// </summary>
    private class EventIndex : StoredObject
    {
        private readonly HashSet<IEventHandler> _dispatched = new(ReferenceEqualityComparer.Instance);
        private Dictionary<IEventHandler, SerializableCallbackToken>? _tokens;
        private CVLinkedList<IEventHandler>? _globalHandlers;
        private Dictionary<string, CVLinkedList<IEventHandler>>? _namedHandlers;
        private Dictionary<IEventScope, CVLinkedList<IEventHandler>>? _scopedHandlers;
        private Dictionary<string, Dictionary<IEventScope, CVLinkedList<IEventHandler>>>? _namedScopedHandlers;
        private Dictionary<Type, CVLinkedList<IEventHandler>>? _typedHandlers;

        private static readonly StoredMembers<EventIndex> Stored = new()
        {
            { "globalHandlers", index => ref index._globalHandlers },
            { "namedHandlers", index => ref index._namedHandlers },
            { "namedScopedHandlers", index => ref index._namedScopedHandlers },
            { "scopedHandlers", index => ref index._scopedHandlers },
            { "tokens", index => ref index._tokens },
            { "typedHandlers", index => ref index._typedHandlers },
        };

        protected override StoredMembers Members => Stored;

        public int HandlerCount => _tokens?.Count ?? 0;

        public static void RegisterTypes(CVSerializableTypeRegistry typeRegistry)
        {
            typeRegistry.RegisterObjectType<CVLinkedList<IEventHandler>>();
            CVLinkedList<IEventHandler>.RegisterTypes(typeRegistry);
            typeRegistry.RegisterDictionaryType<IEventHandler, SerializableCallbackToken>();
            typeRegistry.RegisterDictionaryType<string, CVLinkedList<IEventHandler>>();
            typeRegistry.RegisterDictionaryType<IEventScope, CVLinkedList<IEventHandler>>();
            typeRegistry.RegisterDictionaryType<Type, CVLinkedList<IEventHandler>>();
            typeRegistry.RegisterDictionaryType<string, Dictionary<IEventScope, CVLinkedList<IEventHandler>>>();
            typeRegistry.RegisterObjectType<RemoveScopeOperation>();
        }

        public void Add(IEventHandler handler, IEventSubscription subscription)
        {
            SerializableCallbackToken token = (_tokens ??= new(ReferenceEqualityComparer.Instance)).GetOrCreate(handler);
            switch (subscription)
            {
                case GlobalSubscription:
                case ScopedSubscription { Scope: GlobalScope }:
                    (_globalHandlers ??= new()).AddLast(handler, token);
                    break;
                case ScopedSubscription { Scope: var scope }:
                    AddScoped(_scopedHandlers ??= new(ReferenceEqualityComparer.Instance), scope);
                    break;
                case NamedSubscription { Name: var name }:
                    (_namedHandlers ??= []).GetOrCreate(name).AddLast(handler, token);
                    break;
                case NamedScopedSubscription { Name: var name, Scope: GlobalScope }:
                    (_namedHandlers ??= []).GetOrCreate(name).AddLast(handler, token);
                    break;
                case NamedScopedSubscription { Name: var name, Scope: var scope }:
                    AddScoped((_namedScopedHandlers ??= []).GetOrCreate(name, static () => new(ReferenceEqualityComparer.Instance)), scope);
                    break;
                case TypedSubscription { Type: var type }:
                    (_typedHandlers ??= []).GetOrCreate(type).AddLast(handler, token);
                    break;
            }

            void AddScoped(Dictionary<IEventScope, CVLinkedList<IEventHandler>> index, IEventScope scope)
            {
                CVLinkedList<IEventHandler> handlers = index.GetOrCreate(scope);
                handlers.AddLast(handler, token);
                token.OnInvoke(new RemoveScopeOperation(index, handlers, scope));
            }
        }

        public void Remove(IEventHandler handler)
        {
            if (_tokens is not null && _tokens.Remove(handler, out SerializableCallbackToken? token)) token.Invoke();
        }

        public void Deliver(IEventScope?[] scopes, Event happened)
        {
            try
            {
                Deliver(_globalHandlers, scopes, happened);
                DeliverScoped(_scopedHandlers, scopes, happened);
                foreach (string? name in happened.Names)
                {
                    if (string.IsNullOrEmpty(name)) continue;
                    Deliver(_namedHandlers.GetOrDefault(name), scopes, happened);
                    DeliverScoped(_namedScopedHandlers.GetOrDefault(name), scopes, happened);
                }
                Deliver(_typedHandlers.GetOrDefault(happened.GetType()), scopes, happened);
            }
            finally
            {
                _dispatched.Clear();
            }
        }

        private void DeliverScoped(
            Dictionary<IEventScope, CVLinkedList<IEventHandler>>? handlers, IEventScope?[] scopes, Event happened)
        {
            if (handlers is null) return;
            foreach (IEventScope? scope in scopes) Deliver(handlers.GetOrDefault(scope), scopes, happened);
        }

        private void Deliver(CVLinkedList<IEventHandler>? handlers, IEventScope?[] scopes, Event happened)
        {
            for (CVLinkedList<IEventHandler>.NodeImpl? node = handlers?.First; node is not null; node = node.Next)
            {
                if (_dispatched.Add(node.Value)) node.Value.OnEvent(scopes, happened);
            }
        }

        /// <summary>Drops a scope whose last handler has left.</summary>
        private class RemoveScopeOperation : StrictStoredObject, ICallbackOperation
        {
            private Dictionary<IEventScope, CVLinkedList<IEventHandler>>? _index;
            private IEventScope? _scope;
            private CVLinkedList<IEventHandler>? _list;

            private static readonly StoredMembers<RemoveScopeOperation> Stored = new()
            {
                { "_index", operation => ref operation._index, Unless.Never },
                { "_scope", operation => ref operation._scope, Unless.Never },
                { "_list", operation => ref operation._list, Unless.Never },
            };

            public RemoveScopeOperation()
            {
            }

            public RemoveScopeOperation(
                Dictionary<IEventScope, CVLinkedList<IEventHandler>> index, CVLinkedList<IEventHandler> list, IEventScope scope)
            {
                _index = index;
                _list = list;
                _scope = scope;
            }

            protected override StoredMembers Members => Stored;

            public bool IsValid() => true;

            public void Execute()
            {
                if (_list is { Count: 0 }) _index!.Remove(_scope!);
                _index = null;
                _list = null;
                _scope = null;
            }
        }
    }
}
