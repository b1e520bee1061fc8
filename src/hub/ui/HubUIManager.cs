using CV.Core;
using CV.Hub.App.FlowStates;
using CV.Hub.Core.Flow;
using CV.Hub.Core.UI;
using CV.Hub.Core.Util;
using CV.Praxel;
using Stage;
using Stage.Device;

namespace CV.Hub.UI;

/// <summary>The root of the hub's user interface.</summary>
public class HubUIManager : UIManager
{
    public static new HubUIManager? Instance => UIManager.Instance as HubUIManager;

    /// <summary>Menus and settings, in front of pages.</summary>
    public Transform? MenuLayerRoot;

    /// <summary>A story has asked for a shape of its own.</summary>
    private bool _isStoryShape;

    /// <summary>Whether the player sees a dialog in full.</summary>
    public bool IsAnyDialogShown => Requests.Exists(static request => request.dialog is { IsAlive: true, IsShowing: true, ShownBefore: true });

    /// <summary>The hub begins with its first page.</summary>
    public void StartUI()
    {
        HubDebug.Breadcrumb("Starting UI");
        if (UICamera is { IsAlive: true } camera) camera.Enabled = true;
        HubDebug.Breadcrumb("Request flow state: InitFlowState");
        HubFlow.Instance.RequestFlowState<InitFlowState>();
    }

    /// <summary>The hub has its own first page.</summary>
    public override void ShowTitleDialog(bool showTapToPlay_ = false) => StartUI();

    /// <summary>The hub fills the window, whatever its shape.</summary>
    public void SetScreenOrientationForHub() => _isStoryShape = false;

    public override void SetScreenOrientationForStory(bool playInPortrait_)
    {
        _isStoryShape = true;
        base.SetScreenOrientationForStory(playInPortrait_);
    }

    protected override void Turn()
    {
        if (_isStoryShape) base.Turn();
        else if (Screen.AllowedTurns != ScreenTurns.All) (Screen.AllowedTurns, Screen.Orientation) = (ScreenTurns.All, ScreenOrientation.Automatic);
    }

    protected override void WhenWoken()
    {
        Register<HubForceUpdateDialog>(TopLayerRoot, "hub/ui/Dialogs/App/HubForceUpdate.prefab");
        Register<HubSettingsDialog>(MenuLayerRoot, "hub/ui/Dialogs/Menus/HubSettingsDialog_Main.prefab");
        Register<HubAuthLandingDialog>(TitleLayerRoot, "hub/ui/Dialogs/App/HubAuthLandingDialog.prefab");
        Register<HubLoadingDialog>(TopLayerRoot, "hub/ui/Dialogs/App/HubLoadingDialog.prefab");
        Register<ScriptedDialog>(MainLayerRoot, "UI/Dialogs/ScriptedDialog");
        Register<ScriptedPopup>(MainLayerRoot, "UI/Dialogs/ScriptedPopup", DialogMode.Popup);
        Register<ScriptedExclusivePopup>(MainLayerRoot, "UI/Dialogs/ScriptedExclusivePopup", DialogMode.ExclusivePopup);
        Register<MessageBox>(TopLayerRoot, "UI/Dialogs/MessageBox", DialogMode.ExclusivePopup);
        RegisterDefaultGenericDialog(TitleLayerRoot, "UI/Dialogs/TemplateDialog", DialogMode.Fullscreen);
        base.WhenWoken();
    }

    private void Register<T>(Transform? parent, string path, DialogMode mode = DialogMode.Fullscreen) where T : DialogBase =>
        RegisterDialogType<T>(parent, path, mode);
}
