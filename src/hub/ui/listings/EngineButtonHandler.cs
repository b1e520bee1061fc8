using System.Collections.Generic;
using CV.Core;
using CV.Hub.Behaviours.ActionPaths;
using CV.Hub.Core.Util;
using CV.Praxel;
using Quorrel.UI;
using Stage;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>Tells the story of clicks on buttons that have no action of their own.</summary>
public class EngineButtonHandler : HubActionPathButtonHandler
{
    public override void Initialize(SceneObject go, params IReadOnlyList<object?>? actionData)
    {
        if (IsInitialized) return;
        List<Button> buttons = [];
        go.GetAllBelow(buttons, includeInactive: true);
        foreach (Button button in buttons) AddButton(button);
        IsInitialized = true;
    }

    public override void AddButton(Button button, params IReadOnlyList<object?>? actionData)
    {
        if (ButtonHandlers.ContainsKey(button)) HubDebug.LogWarning($"{button} already added");
        else base.AddButton(button, actionData);
    }

    public override void HandleButton(Button? button, IReadOnlyList<object?>? initData)
    {
        if (button is not { IsAlive: true }) return;
        string name = button.SceneObject.Name;
        if (button is CVButton { UXEvent.Length: > 0 } || button.SceneObject.Get<HubActionPathBehaviour>() is { ActionPathId.Length: > 0 })
            HubDebug.Log($"{name} has existing behavior, not overriding.");
        else GameManager.UX?.Manager?.Publish(new NamedEvent("episode_details_dialog_action", "button_name", name));
    }
}
