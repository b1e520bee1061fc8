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

    /// <summary>Finds the handlers of an event by what they subscribed to. A handler's token takes it out of all lists.</summary>
    private class EventIndex : StoredObject
    {
        private readonly HashSet<IEventHandler> _dispatched = [];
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

        public void Add(IEventHandler handler_, IEventSubscription subscription_)
        {
            SerializableCallbackToken token = (_tokens ??= []).GetOrCreate(handler_);
            switch (subscription_)
            {
                case GlobalSubscription:
                case ScopedSubscription { Scope: GlobalScope }:
                    (_globalHandlers ??= new()).AddLast(handler_, token);
                    break;
                case ScopedSubscription { Scope: var scope }:
                    AddScoped(_scopedHandlers ??= [], scope);
                    break;
                case NamedSubscription { Name: var name }:
                    (_namedHandlers ??= []).GetOrCreate(name).AddLast(handler_, token);
                    break;
                case NamedScopedSubscription { Name: var name, Scope: GlobalScope }:
                    (_namedHandlers ??= []).GetOrCreate(name).AddLast(handler_, token);
                    break;
                case NamedScopedSubscription { Name: var name, Scope: var scope }:
                    AddScoped((_namedScopedHandlers ??= []).GetOrCreate(name), scope);
                    break;
                case TypedSubscription { Type: var type }:
                    (_typedHandlers ??= []).GetOrCreate(type).AddLast(handler_, token);
                    break;
            }

            void AddScoped(Dictionary<IEventScope, CVLinkedList<IEventHandler>> index, IEventScope scope)
            {
                CVLinkedList<IEventHandler> handlers = index.GetOrCreate(scope);
                handlers.AddLast(handler_, token);
                token.OnInvoke(new RemoveScopeOperation(index, handlers, scope));
            }
        }

        public void Remove(IEventHandler handler_)
        {
            if (_tokens is not null && _tokens.Remove(handler_, out SerializableCallbackToken? token)) token.Invoke();
        }

        public void Deliver(IEventScope?[] scopes_, Event event_)
        {
            try
            {
                Deliver(_globalHandlers, scopes_, event_);
                DeliverScoped(_scopedHandlers, scopes_, event_);
                foreach (string? name in event_.Names)
                {
                    if (string.IsNullOrEmpty(name)) continue;
                    Deliver(_namedHandlers.GetOrDefault(name), scopes_, event_);
                    DeliverScoped(_namedScopedHandlers.GetOrDefault(name), scopes_, event_);
                }
                Deliver(_typedHandlers.GetOrDefault(event_.GetType()), scopes_, event_);
            }
            finally
            {
                _dispatched.Clear();
            }
        }

        private void DeliverScoped(
            Dictionary<IEventScope, CVLinkedList<IEventHandler>>? handlers_, IEventScope?[] scopes_, Event event_)
        {
            if (handlers_ is null) return;
            foreach (IEventScope? scope in scopes_) Deliver(handlers_.GetOrDefault(scope), scopes_, event_);
        }

        private void Deliver(CVLinkedList<IEventHandler>? handlers_, IEventScope?[] scopes_, Event event_)
        {
            for (CVLinkedList<IEventHandler>.NodeImpl? node = handlers_?.First; node is not null; node = node.Next)
            {
                if (_dispatched.Add(node.Value)) node.Value.OnEvent(scopes_, event_);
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
                Dictionary<IEventScope, CVLinkedList<IEventHandler>> index_, CVLinkedList<IEventHandler> list_, IEventScope scope_)
            {
                _index = index_;
                _list = list_;
                _scope = scope_;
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
