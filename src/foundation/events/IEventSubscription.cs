using System;

namespace CV.Core;

/// <summary>Says which events a handler wants. A dispatcher knows the kinds below and files handlers by them.</summary>
public interface IEventSubscription
{
    bool Match(IEventScope?[] scopes, Event happened);
}

public sealed record GlobalSubscription : IEventSubscription
{
    public bool Match(IEventScope?[] scopes, Event happened) => true;
}

public sealed record ScopedSubscription(IEventScope Scope) : IEventSubscription
{
    public IEventScope Scope { get; } = Scope ?? throw new ArgumentNullException("scope_");

    public bool Match(IEventScope?[] scopes, Event happened) => Array.Exists(scopes, scope => scope == Scope);
}

public sealed record NamedSubscription(string Name) : IEventSubscription
{
    public string Name { get; } = string.IsNullOrEmpty(Name) ? throw new ArgumentNullException("name_") : Name;

    public bool Match(IEventScope?[] scopes, Event happened) => Array.IndexOf(happened.Names, Name) >= 0;
}

public sealed record NamedScopedSubscription(string Name, IEventScope Scope) : IEventSubscription
{
    public string Name { get; } = string.IsNullOrEmpty(Name) ? throw new ArgumentNullException("name_") : Name;

    public IEventScope Scope { get; } = Scope ?? throw new ArgumentNullException("scope_");

    public bool Match(IEventScope?[] scopes, Event happened) =>
        Array.IndexOf(happened.Names, Name) >= 0 && Array.Exists(scopes, scope => scope == Scope);
}

/// <summary>A dispatcher delivers events of exactly this type; derived ones only match.</summary>
public sealed record TypedSubscription(Type Type) : IEventSubscription
{
    public bool Match(IEventScope?[] scopes, Event happened) => Type.IsInstanceOfType(happened);
}
