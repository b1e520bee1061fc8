using System.Collections.Generic;
using Corvane.Kelvar.UI;
using CV.Core;
using Stage;
using Stage.Drawing;
using Stage.Text;

namespace Gallery;

/// <summary>Fills the settings dialog with a setting of each kind.</summary>
internal sealed class OptionsShow : ScriptBehaviour
{
    [Authored] private OptionsDialog? _dialog = null;

    private List<OptionsDialog.Option> Story =>
    [
        new OptionsDialog.Input { Name = "Your name", Value = Pref("name", "Mira") },
        new OptionsDialog.Checkbox { Name = "Subtitles", Value = Pref("subtitles", true) },
        new OptionsDialog.CheckboxGroup { Name = "Weather", Value = Pref("weather", 5), DesiredCheckboxCount = 3, Setup = static (i, toggle) =>
            toggle.SceneObject.GetBelow<MeshText>()!.Text = ((string[])["Sun", "Fog", "Frost"])[i] },
        new OptionsDialog.Slider { Name = "Music", Value = Pref("music", 0.7f), Min = 0, Max = 1 },
        new OptionsDialog.Stepper { Name = "Lines at once", Value = Pref("lines", 2f), Min = 1, Max = 4 },
        new OptionsDialog.Dropdown { Name = "Language", Value = Pref("language", "de"), Names = ["English", "Deutsch"], Values = ["en", "de"] },
        new OptionsDialog.Button { Name = "Back to the defaults", Action = () => _dialog!.Reset() },
    ];

    private static List<OptionsDialog.Option> Figures =>
    [
        new OptionsDialog.Chart { Name = "Cards", Setup = static chart =>
        {
            (chart.ChartName, chart.Filters, chart.GroupNames) = ("Cards of each night", 3, ["First", "Second", "Third"]);
            (chart.DataSets, chart.Colors) = ([[4, 7, 2], [10, 3, 0]], [new Colour(1, 0.75f, 0.36f), new Colour(0.49f, 0.7f, 1)]);
            chart.Draw();
        } },
        new OptionsDialog.Table { Name = "Words", Setup = static table => table.AddColumns([new() { Name = "Word" }, new() { Name = "Times" }]), Populate = static table =>
        {
            table.Table!.Clear();
            table.Table.AddRow("Rain", "31");
            table.Table.AddRow("Change", "12");
        } },
    ];

    protected override void WhenStarted()
    {
        _dialog!.Setup(new OptionsDialog.SetupState { Title = "Options", Options = new() { ["Story"] = Story, ["Figures"] = Figures } });
        _dialog.Show();
    }

    protected override void EachFrame()
    {
        // The second tab comes by itself.
        if (Time.Frame == 90) _dialog!.SelectTab("Figures");
    }

    private static PrefValue<T> Pref<T>(string name, T value) => new(CVPlayerPrefs.Instance, $"gallery_{name}", value);
}
