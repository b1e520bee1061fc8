using Stage;
using Stage.Localization;
using Stage.Text;

namespace CV.Hub.UI;

/// <summary>Words that a series brings, in the player's language. The label that they are put into says what they look like.</summary>
public class SeriesWords : ScriptBehaviour
{
    [Authored] public string table = "", entry = "";

    public void Show()
    {
        if (SceneObject.GetAbove<MeshText>() is { } label) label.Text = Stage.Engine.Current.Localizer.GetText(table, entry);
    }

    protected override void WhenEnabled()
    {
        Stage.Engine.Current.Localizer.SelectedChanged += WhenLanguageChanged;
        Show();
    }

    protected override void WhenDisabled()
    {
        if (Stage.Engine.Running is { } engine) engine.Localizer.SelectedChanged -= WhenLanguageChanged;
    }

    private void WhenLanguageChanged(Locale locale) => Show();
}
