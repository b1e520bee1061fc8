using System;
using CV.Hub.Core.Util;
using CV.Praxel;
using CV.Praxel.Helpshift;

namespace CV.Hub.UI;

/// <summary>Opens menus and questions beside the stack, one of each at a time: a second press may come while the first one's dialog loads.</summary>
internal static class MenuDialogs
{
    /// <summary>Whether the dialog is open, or on its way.</summary>
    public static bool IsOpen<T>(string? address = null) where T : DialogBase =>
        UIManager.Instance?.GetDialogTypeInfo<T>()?.requests.Exists(request => request.overridePrefabPath == address) == true;

    public static void Show<T>(string? address = null) where T : DialogBase
    {
        if (!IsOpen<T>(address)) UIManager.Instance?.ShowDialog<T>(overridePrefabPath: address);
    }

    /// <summary>Also those that are still on their way.</summary>
    public static void Close<T>() where T : DialogBase
    {
        if (UIManager.Instance is not { } ui) return;
        foreach (DialogRequest request in (DialogRequest[])[.. ui.GetDialogTypeInfo<T>()?.requests ?? []]) ui.Forget(request);
    }

    /// <param name="whenReady">Gets the question before the player sees it.</param>
    public static void Ask(string address, HubConfirmDialogSetup setup, Action<HubConfirmDialog>? whenReady = null)
    {
        if (IsOpen<HubConfirmDialog>(address)) return;
        UIManager.Instance?.RequestDialog<HubConfirmDialog>(setup, address, (dialog, state) => dialog.PreShow(() => dialog.SetupFromObject(state, () =>
        {
            whenReady?.Invoke(dialog);
            dialog.Show();
        })));
    }

    public static void ShowHelp(HelpshiftConnector? help)
    {
        if (help is not { IsAlive: true }) help = Stage.Engine.Current.Scenes.Find<HelpshiftConnector>();
        if (help is null) HubDebug.LogError("The support desk is not available.", true);
        else help.StartFAQ();
    }
}
