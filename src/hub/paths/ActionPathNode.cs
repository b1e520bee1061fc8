using System.Collections.Generic;
using CV.Hub.Core.ActionPaths.Models;
using CV.Hub.Core.Util;

namespace CV.Hub.Core.ActionPaths.Config;

/// <summary>Decides which handlers run a path.</summary>
public enum ActionPathType
{
    None = 0,
    NavigateFlow = 1,
    NavigateRelative = 2,
    NavigatePlayEpisode = 3,
    EpisodeAction = 4,
}

/// <param name="actionIdentifier">The path, as far as the tree has it.</param>
/// <param name="primaryValue">The value that the tree has for the path.</param>
/// <param name="data">The caller's arguments.</param>
public delegate bool ActionPathDelegate(string actionIdentifier, ActionPathType actionPathType, object? primaryValue, IReadOnlyList<object?> data);

/// <summary>The action behind a path.</summary>
public sealed record ActionPathDelegateInfo(ActionPathDelegate? Delegate, object? DelegateParam, ActionPathType ActionPathType)
{
    public ActionPathDelegateInfo(object? param, ActionPathType type) : this(null, param, type)
    {
    }

    public ActionPathDelegateInfo(ActionPathType type = ActionPathType.None) : this(null, null, type)
    {
    }

    public bool IsValid => Delegate is not null && ActionPathType != ActionPathType.None;

    /// <summary>Joins the actions of two nodes: the inner one fills what the outer one leaves open.</summary>
    public static ActionPathDelegateInfo Merge(ActionPathDelegateInfo? outer, ActionPathDelegateInfo? inner) => new(
        outer?.Delegate ?? inner?.Delegate, outer?.DelegateParam ?? inner?.DelegateParam,
        outer is { ActionPathType: not ActionPathType.None } ? outer.ActionPathType : inner?.ActionPathType ?? ActionPathType.None);

    public void InvokeDelegate(ActionPathNode node, IReadOnlyList<object?> data)
    {
        if (IsValid) Delegate!(node.Identifier ?? "", ActionPathType, DelegateParam, data);
        else HubDebug.LogWarning("InvokeDelegate failed.");
    }
}

/// <summary>A word of the paths, with those that can follow. Words are written in small letters.</summary>
public sealed class ActionPathNode(string? identifier, ActionPathDelegateInfo? delegateInfo, IReadOnlyList<ActionPathNode>? subNodes = null)
{
    /// <summary>The root, which stands for no word.</summary>
    public ActionPathNode(params IReadOnlyList<ActionPathNode> subNodes) : this(null, null, subNodes) => IsRoot = true;

    public string? Identifier { get; } = identifier;

    public ActionPathDelegateInfo? DelegateInfo { get; } = delegateInfo;

    public IReadOnlyList<ActionPathNode>? SubNodes { get; } = subNodes;

    public bool IsRoot { get; }

    /// <summary>Follows a path as far as there are nodes for it.</summary>
    /// <returns>All nodes on the way in one. None where the path doesn't begin here.</returns>
    public ActionPathNode? Find(ActionPathInputModel model)
    {
        if (IsRoot) return FindSubNode(model);
        if (Identifier != model.CurrentSegment) return null;
        return model.NextSegment() && FindSubNode(model) is { } rest ? Merge(this, rest) : this;
    }

    public ActionPathNode? FindSubNode(ActionPathInputModel model)
    {
        foreach (ActionPathNode node in SubNodes ?? [])
        {
            if (node.Find(model) is { } found) return found;
        }

        return null;
    }

    private static ActionPathNode Merge(ActionPathNode outer, ActionPathNode inner) => new(
        $"{outer.Identifier}{ActionPathConstants.Separator}{inner.Identifier}", ActionPathDelegateInfo.Merge(outer.DelegateInfo, inner.DelegateInfo));
}

/// <summary>The tree of paths.</summary>
public sealed class ActionPathConfig(ActionPathNode? configurationMap = null)
{
    public ActionPathNode? ConfigurationMap { get; private set; } = configurationMap;

    public bool IsInitialized => ConfigurationMap is not null;

    /// <summary>Once.</summary>
    public void Initialize(ActionPathNode? map) => ConfigurationMap ??= map;

    public ActionPathNode? FindEntry(string? path) => FindEntry(ActionPathInputModel.Create(path));

    public ActionPathNode? FindEntry(ActionPathInputModel? model) => model is null ? null : ConfigurationMap?.Find(model);
}
