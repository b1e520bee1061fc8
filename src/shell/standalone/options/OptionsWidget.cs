/*
 * Binds one option to the control for its type, in both directions. Setting Option hooks up the
 * checkboxes of a group and refreshes the view; the handlers for the controls then write to the
 * option's value. Nearly all of it goes through Apply, which makes the change, reads the value
 * back and redraws, so the controls show what was stored and not what was asked for. A flag drops
 * calls to Apply that come in while one is running, which keeps control events and callbacks from
 * looping.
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

/// <summary>Shows a setting with the control that fits it, and writes back what the player changes.</summary>
public class OptionsWidget : ScriptBehaviour
{
    public MeshText? Label, SliderMin, SliderMax;
    public SceneObject? InputPanel, CheckboxPanel, CheckboxGroupPanel, SliderPanel, StepperPanel, DropdownPanel, Table, Chart;
    public InputField? Input, StepperInput;
    public Toggle? Checkbox;
    public Slider? Slider;
    public ChoiceList? Dropdown;
    public Button? Button;

    /// <summary>
    /// The position in the list is the bit that the box stands for. The listener is kept because
    /// removing it later takes the same delegate.
    /// </summary>
    private readonly List<(Toggle Toggle, Action<bool> Listener)> _boxes = [];
    private bool _applying, _isButtonReady;

    public OptionsDialog.Option? Option
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            // Must come before Apply, whose refresh walks the boxes collected here.
            ListenToBoxes();
            Apply();
        }
    }

    private IValue? Value => Option?.Value;

    /// <summary>Makes a change, then shows what has become of it.</summary>
    public void Apply(Action? apply = null)
    {
        // The controls report changes also while they are brought up to date: those aren't the player's.
        if (_applying) return;
        // Callbacks that run during the refresh are covered as well: a change they make through
        // Apply is dropped.
        _applying = true;
        try
        {
            apply?.Invoke();
            Refresh();
        }
        finally
        {
            // In a finally, because a setter or callback that throws would otherwise leave the
            // flag on, and the widget would ignore the player from then on.
            _applying = false;
        }
    }

    /// <summary>
    /// The refresh that follows leaves a focused field alone, so half-typed text isn't replaced.
    /// </summary>
    public void Input_Changed(string text) => Apply(() => Write(text));

    /// <summary>
    /// The text passed in isn't used: the field is set to what the value holds. OnEndEdit runs
    /// after Apply has finished, so it can make changes through the widget.
    /// </summary>
    public void Input_EndEdit(string text)
    {
        // A text that the value didn't take goes.
        Apply(() => Input?.SetSilently(Print(Option as OptionsDialog.Input)));
        (Option as OptionsDialog.Input)?.OnEndEdit?.Invoke(TextOf(Value?.Get()));
    }

    public void Checkbox_Toggle(bool isChecked) => Apply(() => Value?.Set(isChecked));

    public void Slider_Changed(float value) => Apply(() => Value?.Set(value));

    public void Stepper_Up() => Step(1);

    public void Stepper_Down() => Step(-1);

    /// <summary>
    /// With limits 0 and 10, a 25 is stored as 10. Text that isn't a number is dropped, and the
    /// refresh shows the old value once the field has lost focus.
    /// </summary>
    public void Stepper_Set(string text) => Apply(() =>
    {
        if (Option is OptionsDialog.Stepper stepper && ScriptConvert.TryConvert(text, out float number))
            Write(ScriptFunctions.Clamp(number, stepper.Min, stepper.Max));
    });

    public void Dropdown_Select(int index) => Apply(() =>
    {
        // A list with nothing chosen can report a negative index, and Names can be longer than
        // Values; neither may reach the indexer.
        if (Option is OptionsDialog.Dropdown { Values: { } values } && index >= 0 && index < values.Count) Value?.Set(values[index]);
    });

    private static string TextOf(object? value) => ScriptConvert.ConvertOrDefault<string>(value) ?? "";

    private string Print(OptionsDialog.Input? option) => option?.Print?.Invoke(Value?.Get()) ?? TextOf(Value?.Get());

    private void Step(int direction) => Apply(() =>
    {
        // At 9.5 with a step of 1 and a maximum of 10, a step up gives 10, not 10.5. Without a
        // value the arguments aren't evaluated either, so Get isn't called on null.
        if (Option is OptionsDialog.Stepper stepper)
            Value?.Set(ScriptFunctions.Clamp(ScriptFunctions.Add(Value.Get(), direction * stepper.Step), stepper.Min, stepper.Max));
    });

    /// <summary>Sets the option. Text that doesn't read as a value of the same kind changes nothing: the player is still typing.</summary>
    private void Write(object? value)
    {
        // The current value sets the type: for an int, the text "12" is stored as the number 12.
        // When it is null there is no type to go by, and what came in is stored unconverted.
        if (Value?.Get() is { } current && !ScriptConvert.TryConvert(value, current.GetType(), out value)) return;
        Value?.Set(value);
    }

    private void Refresh()
    {
        GuiHelper.SetTextSafe(Label, Option?.Name);
        // A button bears the name on itself, so the label beside it is hidden.
        Label.SetGameObjectActive(Option is not OptionsDialog.Button);

        InputPanel.SetGameObjectActive(Option is OptionsDialog.Input);
        // Skipped while the player types, or the printed value would replace the text under the
        // cursor.
        if (Option is OptionsDialog.Input input && Input is { IsAlive: true, IsFocused: false } field) field.SetSilently(Print(input));

        CheckboxPanel.SetGameObjectActive(Option is OptionsDialog.Checkbox);
        if (Option is OptionsDialog.Checkbox checkbox && Checkbox is { IsAlive: true } box)
        {
            box.SetSilently(ScriptConvert.ConvertOrDefault<bool>(Value?.Get()));
            checkbox.Changed?.Invoke(box.Value);
        }

        CheckboxGroupPanel.SetGameObjectActive(Option is OptionsDialog.CheckboxGroup);
        if (Option is OptionsDialog.CheckboxGroup group) RefreshGroup(group);

        SliderPanel.SetGameObjectActive(Option is OptionsDialog.Slider);
        if (Option is OptionsDialog.Slider range && Slider is { IsAlive: true } slider)
        {
            (slider.Min, slider.Max) = (range.Min, range.Max);
            GuiHelper.SetTextSafe(SliderMin, slider.Min);
            GuiHelper.SetTextSafe(SliderMax, slider.Max);
            // Set after this option's limits are in place, as the slider may still have had those
            // of another option.
            slider.SetSilently(ScriptConvert.ConvertOrDefault<float>(Value?.Get()));
        }

        StepperPanel.SetGameObjectActive(Option is OptionsDialog.Stepper);
        if (Option is OptionsDialog.Stepper && StepperInput is { IsAlive: true, IsFocused: false } steps) steps.SetSilently(TextOf(Value?.Get()));

        DropdownPanel.SetGameObjectActive(Option is OptionsDialog.Dropdown);
        if (Option is OptionsDialog.Dropdown choices && Dropdown is { IsAlive: true } list)
        {
            list.Options = [.. choices.Names];
            object? current = Value?.Get();
            // Gives -1 when the value isn't among the choices. Equals also compares types, so an
            // int 1 doesn't match a float 1.
            list.SetSilently(choices.Values.FindIndex(value => Equals(value, current)));
        }

        Button.SetGameObjectActive(Option is OptionsDialog.Button);
        if (Option is OptionsDialog.Button && Button is { IsAlive: true } button) RefreshButton(button);

        if (Option is OptionsDialog.Table table && Table?.Get<TableWidget>() is { } rows)
            (rows.Setup, rows.Populate, rows.Selected) = (table.Setup, table.Populate, table.Selected);
        Table.SetGameObjectActive(Option is OptionsDialog.Table);
        // Handed over before the chart is switched on, because ChartWidget calls Setup as it
        // starts.
        if (Option is OptionsDialog.Chart chart && Chart?.Get<ChartWidget>() is { } bars) bars.Setup = chart.Setup;
        Chart.SetGameObjectActive(Option is OptionsDialog.Chart);
    }

    private void RefreshGroup(OptionsDialog.CheckboxGroup group)
    {
        int bits = ScriptConvert.ConvertOrDefault<int>(Value?.Get());
        for (int i = 0; i < _boxes.Count; i++)
        {
            Toggle toggle = _boxes[i].Toggle;
            toggle.SceneObject.SetActive(true);
            // A value of 5 ticks boxes 0 and 2.
            toggle.SetSilently((bits >> i & 1) != 0);
            group.Setup?.Invoke(i, toggle);
            group.Changed?.Invoke(i, toggle);
        }
    }

    private void RefreshButton(Button button)
    {
        Transform? label = button.Transform.Children.FirstOrDefault(static child => child.SceneObject.Name == "Text");
        GuiHelper.SetTextSafe(label?.SceneObject.Get<TextGraphic>(), Option?.Name);
        if (_isButtonReady) return;
        _isButtonReady = true;
        // Added once per widget, as a second handler would run the action twice. It looks up
        // Option at the click, so it also serves an option set later.
        button.SceneObject.Get<EventTrigger>()?.Add(PointerEventKind.Click, _ => (Option as OptionsDialog.Button)?.Action?.Invoke());
    }

    /// <summary>Once for each option: refreshing must not add more.</summary>
    private void ListenToBoxes()
    {
        // The boxes belong to the panel and outlive the option, so old listeners would go on
        // writing alongside the new ones.
        foreach ((Toggle toggle, Action<bool> listener) in _boxes) toggle.OnChange.Remove(listener);
        _boxes.Clear();
        if (Option is not OptionsDialog.CheckboxGroup group || CheckboxGroupPanel is not { IsAlive: true } panel) return;
        // Children without a Toggle are left out before counting, so they don't use up a bit.
        IEnumerable<Toggle> toggles = panel.Transform.Children.Select(static child => child.SceneObject.Get<Toggle>()).OfType<Toggle>();
        foreach (Toggle toggle in toggles.Take(Math.Min(group.DesiredCheckboxCount, 32)))
        {
            // Fixed here for the listener: the count goes on growing as more boxes are added.
            int bit = _boxes.Count;
            Action<bool> listener = isOn => Apply(() =>
            {
                int bits = ScriptConvert.ConvertOrDefault<int>(Value?.Get());
                // With 5 stored, ticking box 1 gives 7 and clearing box 0 gives 4. The number is
                // read afresh at each click, so the other bits keep their latest state.
                Value?.Set(isOn ? bits | 1 << bit : bits & ~(1 << bit));
            });
            toggle.OnChange.Add(listener);
            _boxes.Add((toggle, listener));
        }
    }
}
