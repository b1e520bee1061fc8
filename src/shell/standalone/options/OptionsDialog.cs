/*
 * Shows named tabs and, for the selected one, a row for each of its options. Setup stores the
 * options, builds the tabs and selects the first; a click on a tab goes through SelectTab, which
 * rebuilds the rows when the tab has changed. Each row is an OptionsWidget that is handed one
 * Option and does the reading and writing of its value. The nested Option classes hold no
 * controls: their type tells the widget which panel to show, and their callbacks are run from
 * there.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Text;
using Stage.UI;

namespace Corvane.Kelvar.UI;

/// <summary>Tabs with settings. A program that uses it registers it, and says what there is to set.</summary>
public class OptionsDialog : DialogBase<OptionsDialog.SetupState>
{
    public MeshText? TitleLabel;
    public RectTransform? TabContainer, OptionsContainer;

    /// <summary>Both are copied. A tab can have parts named "Selected", "Unselected" and "TapArea".</summary>
    public SceneObject? TabTemplate;

    public OptionsWidget? OptionsTemplate;

    private Dictionary<string, IEnumerable<Option>>? _options;
    /// <summary>
    /// The key into _options, and also the object name by which SelectTab finds the tab to mark.
    /// </summary>
    private string? _selectedTab;

    public override void Setup(SetupStateBase? state)
    {
        base.Setup(state);
        GuiHelper.SetTextSafe(TitleLabel, TypedSetupState?.Title);
        _options = TypedSetupState?.Options;
        if (_options is { Count: > 0 } && TabContainer is { IsAlive: true } container && TabTemplate is { IsAlive: true } template)
        {
            // Immediate, because SelectTab walks the container's children later in this same call.
            container.DestroyAllChildren(immediate: true);
            foreach (string tab in _options.Keys) AddTab(template, container, tab);
        }

        // Another setup may have tabs of the same names.
        _selectedTab = "";
        SelectTab(_options?.Keys.FirstOrDefault());
    }

    public void SelectTab(string? tabName)
    {
        // Selecting the current tab again keeps its rows, and with them a text that is being
        // typed. The marks below are set either way.
        if (tabName != _selectedTab)
        {
            _selectedTab = tabName;
            ShowOptions();
        }

        if (TabContainer is not { IsAlive: true } container) return;
        foreach (Transform tab in container.Children)
        {
            bool isSelected = tab.SceneObject.Name == _selectedTab;
            // The selected tab loses its tap area, the others get theirs back. A tab without one
            // of these parts is fine, as a part that isn't found is passed on as null.
            ReadOnlySpan<(string, bool)> parts = [("Selected", isSelected), ("Unselected", !isSelected), ("TapArea", !isSelected)];
            foreach ((string part, bool isShown) in parts)
                tab.Children.FirstOrDefault(child => child.SceneObject.Name == part).SetGameObjectActive(isShown);
        }
    }

    /// <summary>Puts the preferences of the tab back to their defaults.</summary>
    public void Reset()
    {
        if (_selectedTab is null || _options?.GetValueOrDefault(_selectedTab) is not { } options) return;
        // Values that aren't preferences have no default to go back to and stay as they are.
        foreach (Option option in options) (option.Value as IPrefValue)?.Reset();
        if (OptionsContainer is not { IsAlive: true } container) return;
        // The values changed behind the widgets' backs, so each is told to show its value anew.
        foreach (Transform child in container.Children) child.SceneObject.Get<OptionsWidget>()?.Apply();
    }

    public void CloseDialog() => UIManager.Instance?.ReleaseDialog(this, true);

    private void AddTab(SceneObject template, RectTransform container, string name)
    {
        SceneObject tab = template.Copy(container);
        tab.Name = name;
        tab.SetActive(true);
        GuiHelper.SetTextSafe(tab.GetBelow<TextGraphic>(includeInactive: true), name);
        // Inactive objects are searched too, since SelectTab switches parts of a tab on and off.
        tab.GetBelow<EventTrigger>(includeInactive: true)?.Add(PointerEventKind.Click, _ => SelectTab(name));
    }

    private void ShowOptions()
    {
        if (OptionsContainer is not { IsAlive: true } container) return;
        // Cleared before the checks below, so that a missing tab or template leaves an empty list
        // and not the rows of the last tab.
        container.DestroyAllChildren(immediate: true);
        if (_selectedTab is null || OptionsTemplate is not { IsAlive: true } template) return;
        foreach (Option option in _options?.GetValueOrDefault(_selectedTab) ?? [])
        {
            OptionsWidget widget = template.Copy(container);
            widget.SceneObject.SetActive(true);
            // Setting the option is what fills the row: the setter picks the panel and shows the
            // value.
            widget.Option = option;
        }
    }

    public class SetupState : SetupStateBase
    {
        public string Title { get; set; } = "Options";

        /// <summary>By the names of the tabs, in their order.</summary>
        public Dictionary<string, IEnumerable<Option>>? Options { get; set; }
    }

    /// <summary>A setting, by its label.</summary>
    public class Option
    {
        public string? Name { get; set; }

        /// <summary>For programs that show it.</summary>
        public string? Tooltip { get; set; }

        public IValue? Value { get; set; }
    }

    public class Input : Option
    {
        /// <summary>For programs that read the text themselves.</summary>
        public Func<string, object?>? Parse { get; set; }

        /// <summary>
        /// When this is missing or returns null, the value is converted to text in the ordinary
        /// way.
        /// </summary>
        public Func<object?, string?>? Print { get; set; }

        /// <summary>
        /// Gets the text of the stored value, which can differ from what was typed.
        /// </summary>
        public Action<string>? OnEndEdit { get; set; }
    }

    public class Checkbox : Option
    {
        /// <summary>
        /// Called at each refresh, the first one included, and not just when the player clicks. It
        /// must bear being called again with the same state.
        /// </summary>
        public Action<bool>? Changed { get; set; }
    }

    /// <summary>A box for each bit of a number.</summary>
    public class CheckboxGroup : Option
    {
        /// <summary>
        /// Gets the bit and its box at each refresh, just before Changed, so whatever it adds to
        /// the box must not pile up.
        /// </summary>
        public Action<int, Toggle>? Setup { get; set; }

        public Action<int, Toggle>? Changed { get; set; }

        /// <summary>
        /// An upper limit: no more boxes are used than the panel has, and no more than the 32 bits
        /// of an int.
        /// </summary>
        public int DesiredCheckboxCount { get; set; }
    }

    public class Slider : Option
    {
        public float Min { get; set; } = float.MinValue;

        public float Max { get; set; } = float.MaxValue;
    }

    public class Stepper : Option
    {
        /// <summary>
        /// Both limits start at 0, so a stepper needs them set, or each step is clamped to 0.
        /// </summary>
        public float Min { get; set; }

        public float Max { get; set; }

        public float Step { get; set; } = 1;
    }

    public class Dropdown : Option
    {
        /// <summary>The names under which the player sees the values.</summary>
        public List<string> Names { get; set; } = [];

        /// <summary>
        /// Goes by position with Names: choosing the third name stores the third value. A choice
        /// beyond the end of this list changes nothing.
        /// </summary>
        public List<object?> Values { get; set; } = [];
    }

    public class Button : Option
    {
        public Action? Action { get; set; }
    }

    public class Table : Option
    {
        public Action<TableWidget>? Setup { get; set; }

        public Action<TableWidget>? Populate { get; set; }

        public Action<TableWidget>? Selected { get; set; }
    }

    public class Chart : Option
    {
        /// <summary>
        /// Handed to the ChartWidget, which calls it when it starts.
        /// </summary>
        public Action<ChartWidget>? Setup { get; set; }
    }
}
