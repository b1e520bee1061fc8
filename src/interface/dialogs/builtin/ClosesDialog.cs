using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Ends the dialog that its button lies in.</summary>
public class ClosesDialog : ScriptBehaviour, IClickHandler
{
    public void OnPointerClick(PointerData data)
    {
        if (SceneObject.Get<Control>() is { IsInteractable: true } && GuiHelper.GetDialog(this) is { InputEnabled: true } dialog) dialog.Close();
    }
}
