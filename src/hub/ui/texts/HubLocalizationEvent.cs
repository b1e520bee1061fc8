using Stage;
using Stage.Localization;
using Stage.Text;

namespace CV.Hub.UI;

/// <summary>Shows an entry of the hub's tables, in the player's language.</summary>
public abstract class HubLocalizationEvent : ScriptBehaviour
{
    /// <summary>Empty for what the object shows by itself.</summary>
    [Authored]
    public string entryName = "";

    /// <summary>Shows another entry.</summary>
    public void ManuallyLocalize(string? entryName)
    {
        this.entryName = entryName ?? "";
        Show();
    }

    protected abstract void Show();
}

/// <summary>A text on the same object.</summary>
public class HubStringLocalizationEvent : HubLocalizationEvent
{
    public MeshText? TargetTextObject => SceneObject.Get<MeshText>();

    protected override void WhenEnabled()
    {
        Stage.Engine.Current.Localizer.SelectedChanged += WhenLanguageChanged;
        Show();
    }

    protected override void WhenDisabled()
    {
        if (Stage.Engine.Running is { } engine) engine.Localizer.SelectedChanged -= WhenLanguageChanged;
    }

    protected override void Show()
    {
        if (entryName.Length > 0 && TargetTextObject is { } label) label.Text = Stage.Engine.Current.Localizer.GetText("HubStringTable", entryName);
    }

    private void WhenLanguageChanged(Locale locale) => Show();
}
