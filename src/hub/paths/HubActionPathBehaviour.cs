using System;
using System.Collections.Generic;
using Quorrel.UI;
using Stage;

namespace CV.Hub.Behaviours.ActionPaths;

/// <summary>Says what the button on the same object does.</summary>
public class HubActionPathBehaviour : ScriptBehaviour
{
    [Authored]
    public string? actionPath;

    /// <summary>What the path is about.</summary>
    public List<object?>? data;

    public string? ActionPathId => actionPath;

    public IReadOnlyList<object?>? ActionPathData => data;

    [Authored(false)]
    public bool IsInitialized { get; set; }

    /// <summary>Once.</summary>
    public void Initialize(string? action, params object?[]? actionData) => throw new NotImplementedException("HubActionPathBehaviour.Initialize is missing");

    public void ReInitialize(string? action, params object?[]? actionData) => throw new NotImplementedException("HubActionPathBehaviour.ReInitialize is missing");

    public void Clear() => throw new NotImplementedException("HubActionPathBehaviour.Clear is missing");
}

/// <summary>A button that runs an action path.</summary>
public class HubActionPathButtonBehaviour : CVButton
{
    /// <summary>Added where the object has none.</summary>
    public HubActionPathBehaviour ActionPath => SceneObject.Get<HubActionPathBehaviour>() ?? SceneObject.Add<HubActionPathBehaviour>();

    public void Initialize(string? actionPath, params object?[]? actionData) => ActionPath.Initialize(actionPath, actionData);

    /// <summary>Keeps the path.</summary>
    public void ReInitialize(object?[]? actionData) => ActionPath.ReInitialize(ActionPath.actionPath, actionData);

    public void ReInitialize(string? actionPath, params object?[]? actionData) => ActionPath.ReInitialize(actionPath, actionData);

    public void Cleanup() => ActionPath.Clear();
}
