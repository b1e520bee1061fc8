/*
 * Makes scenes from JSON and works their widgets by calling the handlers directly, without real
 * input. The constructor builds an options dialog; Show fills it and returns the widgets made for
 * the options, and Pref supplies the values they change. The chart and table tests build scenes of
 * their own and run frames of the engine before they look at the result.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Corvane.Kelvar.UI;
using CV.Core;
using Lyrra.Tests.Presentation;
using Stage;
using Stage.Drawing;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Shell;

public sealed class OptionsTests : WidgetTest
{
    private readonly OptionsDialog _dialog;

    public OptionsTests()
    {
        // The tab and the option used as templates are inactive and stand outside both containers,
        // so a container's children are just the copies that the dialog made. The option holds a
        // panel for each kind of input shown below, and its group has three toggles, as many as
        // the checkbox option asks for.
        SceneObject root = Make("""
            "rect": {}, "components": { "Canvas": {}, "OptionsDialog": { "tabContainer": "#tabs", "optionsContainer": "#options", "tabTemplate": "#tab", "optionsTemplate": "#option:OptionsWidget" } }, "children": [
              { "id": "tabs", "rect": {} }, { "id": "options", "rect": {} },
              { "id": "tab", "active": false, "rect": {}, "components": { "MeshTextUI": {}, "EventTrigger": {} }, "children": [ { "name": "Selected", "rect": {} }, { "name": "Unselected", "rect": {} } ] },
              { "id": "option", "active": false, "rect": {}, "components": { "OptionsWidget": { "label": "#label:MeshTextUI", "inputPanel": "#input", "input": "#input:InputField",
                  "checkboxGroupPanel": "#group", "sliderPanel": "#slider", "slider": "#slider:Slider", "stepperPanel": "#stepper", "dropdownPanel": "#choice", "dropdown": "#choice:ChoiceList" } }, "children": [
                { "id": "label", "rect": {}, "components": { "MeshTextUI": {} } },
                { "id": "input", "rect": {}, "components": { "InputField": {} } },
                { "id": "group", "rect": {}, "children": [ { "rect": {}, "components": { "Toggle": {} } }, { "rect": {}, "components": { "Toggle": {} } }, { "rect": {}, "components": { "Toggle": {} } } ] },
                { "id": "slider", "rect": {}, "components": { "Slider": {} } },
                { "id": "stepper", "rect": {} },
                { "id": "choice", "rect": {}, "components": { "ChoiceList": {} } } ] } ]
            """);
        _dialog = root.Get<OptionsDialog>()!;
    }

    [Fact]
    public void What_the_player_changes_reaches_the_value_and_can_be_taken_back()
    {
        PrefValue<float> size = Pref(1f), wide = Pref(2f), steps = Pref(3f);
        PrefValue<int> bits = Pref(5);
        PrefValue<string> colour = Pref("red");
        // The widgets come back in the order of these options, which the indexes below rely on:
        // text field, checkboxes, slider, stepper, dropdown.
        OptionsWidget[] widgets = Show(
            new OptionsDialog.Input { Name = "Size", Value = size }, new OptionsDialog.CheckboxGroup { Value = bits, DesiredCheckboxCount = 3 },
            new OptionsDialog.Slider { Value = wide }, new OptionsDialog.Stepper { Value = steps, Max = 4 },
            new OptionsDialog.Dropdown { Value = colour, Names = ["Rot", "Blau"], Values = ["red", "blue"] });
        Assert.Equal("Size", widgets[0].Label!.Text);

        InputField field = widgets[0].Input!;
        widgets[0].Input_Changed("1.5");
        Assert.Equal(1.5f, size.Get());
        // "12a" is no number: the value stays 1.5, and the end of the editing writes it back into
        // the field.
        widgets[0].Input_Changed("12a");
        widgets[0].Input_EndEdit("12a");
        Assert.Equal((1.5f, "1.5"), (size.Get(), field.Text));

        // 5 is 101 in binary, so the first and third boxes are ticked. Ticking the second adds 2,
        // which makes 7.
        Toggle[] boxes = [.. widgets[1].CheckboxGroupPanel!.Transform.Children.Select(static child => child.SceneObject.Get<Toggle>()!)];
        Assert.Equal([true, false, true], boxes.Select(static box => box.Value));
        boxes[1].Value = true;
        Assert.Equal(7, bits.Get());

        // The widest range is longer than any float.
        Assert.Equal(0.5f, widgets[2].Slider!.NormalizedValue);
        // The handler takes the value itself and not a share from 0 to 1: 8 goes in and 8 is
        // stored.
        widgets[2].Slider_Changed(8);
        Assert.Equal(8, wide.Get());

        // From 3, with a Max of 4, two steps up end at 4 and not beyond it.
        widgets[3].Stepper_Up();
        widgets[3].Stepper_Up();
        Assert.Equal(4, steps.Get());

        // Names and Values belong together by index: "red" is shown as "Rot", and choosing 1
        // stores "blue" and shows "Blau".
        Assert.Equal("Rot", widgets[4].Dropdown!.ChosenText);
        widgets[4].Dropdown_Select(1);
        Assert.Equal(("blue", "Blau"), (colour.Get(), widgets[4].Dropdown!.ChosenText));

        // Taking back must reach the widgets as well as the values: the field reads "1" again and
        // the boxes show 5.
        _dialog.Reset();
        Assert.Equal((1, 5, "red", "1"), (size.Get(), bits.Get(), colour.Get(), field.Text));
        Assert.Equal([true, false, true], boxes.Select(static box => box.Value));
    }

    [Fact]
    public void A_tab_shows_its_own_options()
    {
        Show(new OptionsDialog.Input { Name = "Size", Value = Pref(1f) });
        _dialog.SelectTab("More");
        Transform tabs = _dialog.TabContainer!;
        // Each line has the name of a tab, then whether its Selected and Unselected parts are
        // active, in the order of the template's children.
        Assert.Equal(["Main False True", "More True False"], tabs.Children.Select(static tab => $"{tab.Name} {string.Join(' ', tab.Children.Select(static part => part.SceneObject.IsActive))}"));
        Assert.Empty(_dialog.OptionsContainer!.Children);
        // The tab that was there before takes other options.
        _dialog.SelectTab("Main");
        // The dialog is set up again while Main is shown. Single would fail if the old "Size"
        // widget stayed beside the new one.
        Assert.Equal("Weight", Assert.Single(Show(new OptionsDialog.Input { Name = "Weight", Value = Pref(2f) })).Label!.Text);
        _dialog.Setup(new OptionsDialog.SetupState());
        Assert.Empty(_dialog.OptionsContainer.Children);
    }

    /// <summary>
    /// The largest number of both sets, 100, is drawn 100 units long, and each bar is one unit
    /// longer than its share: 10 gives 11 and 0 gives 1. With a scale for each set, 10 would be as
    /// tall as 100.
    /// </summary>
    [Fact]
    public void All_bars_of_a_chart_have_one_scale()
    {
        SceneObject root = Make("""
            "rect": { "size": [200, 140] }, "components": { "Canvas": {} }, "children": [ { "rect": { "size": [200, 140] }, "components": { "ChartWidget": {} } } ]
            """);
        ChartWidget chart = root.GetBelow<ChartWidget>()!;
        (chart.DataSets, chart.Colors, chart.Filters) = ([[10, 0], [100, 50]], [Colour.White, Colour.White], 3);
        // Drawn twice on purpose: six children at the end show that the second drawing replaces
        // the lines of the first.
        chart.Draw();
        Engine.Run(frames: 1);
        chart.Draw();
        Engine.Run(frames: 1);
        // Two axes, and a bar for each number.
        Assert.Equal([11, 1, 101, 51, 1, 100], chart.Transform.Children.Select(static line => ((RectTransform)line).Size.Y));

        (chart.DataSets, chart.Filters) = ([[0, 0]], 1);
        // With nothing but zeros the largest number is 0 and gives no scale, yet the bars must
        // keep their one unit.
        chart.Draw();
        Engine.Run(frames: 1);
        Assert.Equal([1, 1, 1, 100], chart.Transform.Children.Select(static line => ((RectTransform)line).Size.Y));
    }

    [Fact]
    public void A_table_shows_its_rows_and_tells_which_was_chosen()
    {
        SceneObject root = Make("""
            "rect": {}, "components": { "Canvas": {}, "Table": { "rowTemplate": "#row", "cellTemplate": "#cell:MeshTextUI" }, "TableWidget": {} },
            "children": [ { "id": "row", "name": "row", "active": false, "rect": {} }, { "id": "cell", "name": "cell", "active": false, "rect": {}, "components": { "MeshTextUI": {} } } ]
            """);
        TableWidget widget = root.Get<TableWidget>()!;
        root.Get<Table>()!.CellTemplate!.Font = Font;
        // The count of fills becomes the text of a cell, so the rows tell how often Populate ran.
        // -1 can't be mistaken for row 0.
        int fills = 0, chosen = -1;
        widget.Setup = static table => table.AddColumns([new() { Name = "Word", Color = Colour.Black }, new() { Name = "Count" }]);
        widget.Populate = table =>
        {
            table.Table!.Clear();
            table.Table.AddRow("lamp", $"{++fills}");
        };
        widget.Selected = table => chosen = table.SelectedRow;
        Engine.Run(frames: 2);
        Assert.Equal("Word Count lamp 1", ReadRows());
        // Within these three frames the table is filled just once more, not once in each frame.
        widget.EnableAutoUpdate(true);
        Engine.Run(frames: 3);
        Assert.Equal("Word Count lamp 2", ReadRows());
        widget.OnTableSelected(0);
        Assert.Equal(0, chosen);

        string ReadRows()
        {
            // The joined text would have extra spaces if the inactive template cell were gathered
            // too.
            List<MeshText> cells = [];
            root.GetAllBelow(cells);
            return string.Join(' ', cells.Select(static cell => cell.Text));
        }
    }

    /// <summary>
    /// The preferences are one shared instance, so a fresh key keeps a value from meeting what
    /// another test stored; the value given is the default that Reset returns to.
    /// </summary>
    private static PrefValue<T> Pref<T>(T value) => new(CVPlayerPrefs.Instance, Guid.NewGuid().ToString(), value);

    /// <summary>
    /// Returns the widgets of the tab now shown, so Main has to be the chosen one. More has no
    /// options, which gives the tab test an empty page.
    /// </summary>
    private OptionsWidget[] Show(params OptionsDialog.Option[] options)
    {
        _dialog.Setup(new OptionsDialog.SetupState { Options = new() { ["Main"] = options, ["More"] = [] } });
        return [.. _dialog.OptionsContainer!.Children.Select(static child => child.SceneObject.Get<OptionsWidget>()!)];
    }
}
