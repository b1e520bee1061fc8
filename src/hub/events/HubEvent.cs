using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Hub.Core;

/// <summary>The base of what the hub's parts tell each other. Handlers get it by its type or within <see cref="HubEventScope"/>.</summary>
public class HubEvent(string? source) : NamedEvent(Name!, (Dictionary<string, object?>?)null)
{
    /// <summary>Hub events have no names.</summary>
    public static string? Name => null;

    /// <summary>The kind of event, or who published it.</summary>
    public string? Source { get; } = source;

    public Action? SuccessCallback { get; set; }

    public float SuccessTimeoutFrames { get; set; } = 3;
}

/// <summary>Marks events that concern the whole hub.</summary>
public sealed class HubEventScope : IEventScope
{
    public static HubEventScope Instance { get; } = new();
}

/// <summary>Asks for every event that concerns the whole hub.</summary>
public static class HubScopedSubscription
{
    public static ScopedSubscription Instance { get; } = new(HubEventScope.Instance);
}
