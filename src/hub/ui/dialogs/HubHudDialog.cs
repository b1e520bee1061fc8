using System;
using CV.Hub.Behaviours.ActionPaths;
using CV.Hub.Core.Util;
using Stage;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>The line at the top of the main pages.</summary>
public class HubHudDialog : HubGenericDialog
{
    /// <summary>The publisher's own button shows who plays.</summary>
    public Image? profileAvatar, testProfileImage;

    public PlayerLevelTopBar? playerLevelTopBar;

    /// <summary>The object in which the bar is looked for, where none is set.</summary>
    public SceneObject? playerLevelTopBarGameObject;

    public override void PreShow(Action? callback)
    {
        HubDebug.Log("HubHudDialog PreShow");
        VerifyPlayerLevelTopBar();
        if (playerLevelTopBar is { IsAlive: true } bar) bar.UpdatePlayerLevelInfo();
        base.PreShow(callback);
    }

    /// <summary>Hides the level where nothing can show it.</summary>
    public void VerifyPlayerLevelTopBar()
    {
        if (playerLevelTopBar is { IsAlive: true })
        {
            HubDebug.Log("HubHudDialog: PlayerLevelTopBar is all set up correctly.");
            return;
        }

        HubDebug.LogWarning("HubHudDialog: No PlayerLevelTopBar is set, attemping to get from GameObject now.");
        playerLevelTopBar = playerLevelTopBarGameObject?.Get<PlayerLevelTopBar>();
        if (playerLevelTopBar is not null)
        {
            HubDebug.LogWarning("HubHudDialog: PlayerLevelTopBar is now set.");
            return;
        }

        HubDebug.LogError("HubHudDialog: No PlayerLevelTopBar is set, hiding the Player Level information now.", true);
        playerLevelTopBarGameObject?.SetActive(false);
    }

    public void DisableButtonForNonSDKPlay()
    {
        if (profileAvatar?.SceneObject.Get<HubActionPathButtonBehaviour>() is { } button) button.Enabled = false;
    }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        profileAvatar?.SceneObject.SetActive(false);
        VerifyPlayerLevelTopBar();
    }
}
