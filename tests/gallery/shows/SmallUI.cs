using CV.Praxel;

namespace Gallery;

/// <summary>Knows the dialogs of the program.</summary>
internal sealed class SmallUI : UIManager
{
    public override void RegisterAppSpecificDialogs()
    {
        RegisterDialogType<TitleDialog>(TitleLayerRoot, "UI/Base/TitleDialog", DialogMode.Fullscreen);
        RegisterDialogType<ScriptedDialog>(MainLayerRoot, "UI/Dialogs/ScriptedDialog", DialogMode.Fullscreen);
        RegisterDialogType<MessageBox>(TopLayerRoot, "UI/Dialogs/MessageBox", DialogMode.ExclusivePopup);
        AppSpecificDialogsRegistered = true;
    }
}
