using System;

namespace CV.Core;

/// <summary>Says which events a handler wants. A dispatcher knows the kinds below and files handlers by them.</summary>
public interface IEventSubscription
{
    bool Match(IEventScope?[] scopes_, Event event_);
}

public sealed record GlobalSubscription : IEventSubscription
{
    public bool Match(IEventScope?[] scopes_, Event event_) => true;
}

public sealed record ScopedSubscription(IEventScope Scope) : IEventSubscription
{
    public IEventScope Scope { get; } = Scope ?? throw new ArgumentNullException("scope_");

    public bool Match(IEventScope?[] scopes_, Event event_) => Array.IndexOf(scopes_, Scope) >= 0;
}

public sealed record NamedSubscription(string Name) : IEventSubscription
{
    public string Name { get; } = string.IsNullOrEmpty(Name) ? throw new ArgumentNullException("name_") : Name;

    public bool Match(IEventScope?[] scopes_, Event event_) => Array.IndexOf(event_.Names, Name) >= 0;
}

public sealed record NamedScopedSubscription(string Name, IEventScope Scope) : IEventSubscription
{
    public string Name { get; } = string.IsNullOrEmpty(Name) ? throw new ArgumentNullException("name_") : Name;

    public IEventScope Scope { get; } = Scope ?? throw new ArgumentNullException("scope_");

    public bool Match(IEventScope?[] scopes_, Event event_) =>
        Array.IndexOf(event_.Names, Name) >= 0 && Array.IndexOf(scopes_, Scope) >= 0;
}

/// <summary>A dispatcher delivers events of exactly this type; derived ones only match.</summary>
public sealed record TypedSubscription(Type Type) : IEventSubscription
{
    public bool Match(IEventScope?[] scopes_, Event event_) => Type.IsInstanceOfType(event_);
}
