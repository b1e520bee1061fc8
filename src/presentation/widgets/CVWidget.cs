using CV.Praxel;
using Stage;

namespace Corvane.Kelvar.UI;

/// <summary>The base of widgets that follow values and events. What they follow ends with them.</summary>
public class CVWidget : ScriptBehaviour
{
    protected const string cSoundEventClickDefault = "Play_ui_button_medium";
    protected const string cSoundEventErrorDefault = "Play_ui_error";

    private DialogBase? _dialog;

    public BindingManager BindingManager { get; } = new();

    /// <summary>The one that it lies in.</summary>
    public virtual DialogBase? Dialog => _dialog is { IsAlive: true } ? _dialog : _dialog = GuiHelper.GetDialog(this);

    protected override void WhenDestroyed() => BindingManager.UnbindAll();
}
