using System;
using System.Collections.Generic;
using CV.Core;
using Stage;
using Stage.UI;

namespace CV.Hub.Behaviours.ActionPaths;

/// <summary>Lets a click on any button below an object run that button's action path.</summary>
public class HubActionPathButtonHandler : IEventHandler
{
    public HubActionPathButtonHandler()
    {
    }

    public HubActionPathButtonHandler(SceneObject go, params object?[]? actionData) => Initialize(go, actionData);

    public bool IsInitialized { get; private set; }

    /// <summary>Runs a path as a press on a button does: one that comes too early, or with several fingers, is dropped.</summary>
    /// <param name="buttonName">For telemetry.</param>
    public static void HandleActionPath(string? actionPathId, IReadOnlyList<object?>? actionData, string? buttonName) =>
        throw new NotImplementedException("HubActionPathButtonHandler.HandleActionPath is missing");

    /// <param name="actionData">Comes before what the button has itself.</param>
    public virtual void Initialize(SceneObject go, params object?[]? actionData) =>
        throw new NotImplementedException("HubActionPathButtonHandler.Initialize is missing");

    public void Cleanup() => throw new NotImplementedException("HubActionPathButtonHandler.Cleanup is missing");

    /// <summary>A button that is known already stays as it is.</summary>
    public virtual void AddButton(Button button, params object?[]? actionData) =>
        throw new NotImplementedException("HubActionPathButtonHandler.AddButton is missing");

    public virtual void AddOrReplaceButton(Button button, params object?[]? actionData) =>
        throw new NotImplementedException("HubActionPathButtonHandler.AddOrReplaceButton is missing");

    public virtual void HandleButton(Button? button, object?[]? initData) =>
        throw new NotImplementedException("HubActionPathButtonHandler.HandleButton is missing");

    public virtual void OnEvent(IEventScope?[] scopes_, Event event_) =>
        throw new NotImplementedException("HubActionPathButtonHandler.OnEvent is missing");
}
