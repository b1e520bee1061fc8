using System;
using System.Collections.Generic;

namespace CV.Hub.Core.ActionPaths;

/// <summary>Runs action paths.</summary>
public sealed class ActionPathManager
{
    /// <summary>Made at its first use. It runs nothing before <see cref="Initialize"/>.</summary>
    public static ActionPathManager Instance => throw new NotImplementedException("ActionPathManager.Instance is missing");

    public bool IsInitialized { get; private set; }

    /// <summary>For a reset of the hub: the next use makes a new one.</summary>
    public static void Cleanup() => throw new NotImplementedException("ActionPathManager.Cleanup is missing");

    /// <param name="initParams">The tree of paths, where events go, further handlers and their extensions.</param>
    public void Initialize(params object?[] initParams) => throw new NotImplementedException("ActionPathManager.Initialize is missing");

    /// <param name="data">What the path is about, such as an entry of the catalog.</param>
    public void HandleActionPath(string? inputActionPath, IReadOnlyList<object?>? data) =>
        throw new NotImplementedException("ActionPathManager.HandleActionPath is missing");
}
