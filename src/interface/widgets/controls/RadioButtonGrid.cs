using System;
using System.Collections.Generic;
using CV.Praxel;
using Stage;
using Stage.UI;

namespace Corvane.UI.VisualElements;

/// <summary>
/// Lets the player choose one of several texts, which stand in rows. Its value is the index; -1 for none. Offered to stories.
/// </summary>
public class RadioButtonGrid : ValueControl<int>
{
    private readonly List<Toggle> _radioButtons = [];
    private readonly List<SceneObject> _rows = [];
    private bool _isWoken;

    public RadioButtonGrid() => SetSilently(-1);

    /// <summary>An inactive toggle with a label.</summary>
    [Authored]
    public Toggle? Template { get; set; }

    /// <summary>Between buttons, and between rows.</summary>
    [Authored]
    public float Spacing { get; set; } = 16;

    /// <summary>How many stand side by side; at least one.</summary>
    [Authored]
    public int RowLength
    {
        get;
        set
        {
            field = Math.Max(1, value);
            if (_isWoken) ConstructGrid();
        }
    } = 1;

    [Authored]
    public List<string> Choices
    {
        get;
        set
        {
            field = value;
            if (_isWoken) MakeButtons();
        }
    } = [];

    /// <summary>Puts the buttons into new rows.</summary>
    public void ConstructGrid()
    {
        List<SceneObject> before = [.. _rows];
        _rows.Clear();
        for (int i = 0; i < _radioButtons.Count; i++)
        {
            if (i % RowLength == 0)
            {
                SceneObject row = Engine.Current.Scenes.Create("Row", rectangle: true);
                row.Transform.SetParent(Transform, keepWorld: false);
                var layout = row.Add<RowLayout>();
                (layout.Spacing, layout.Alignment) = (Spacing, ChildAlignment.MiddleCenter);
                _rows.Add(row);
            }

            _radioButtons[i].Transform.SetParent(_rows[^1].Transform, keepWorld: false);
        }

        foreach (SceneObject row in before) row.Destroy();
    }

    protected override void WhenWoken()
    {
        _isWoken = true;
        if (SceneObject.Get<LayoutGroup>() is null)
        {
            var column = SceneObject.Add<ColumnLayout>();
            (column.Spacing, column.Alignment) = (Spacing, ChildAlignment.MiddleCenter);
        }

        MakeButtons();
    }

    /// <summary>A value that no button has switches all of them off.</summary>
    protected override void Show(int value)
    {
        for (int i = 0; i < _radioButtons.Count; i++) _radioButtons[i].SetSilently(i == value);
    }

    private void MakeButtons()
    {
        foreach (Toggle button in _radioButtons) button.SceneObject.Destroy();
        _radioButtons.Clear();
        if (Template is not { } template) return;
        for (int i = 0; i < Choices.Count; i++)
        {
            int index = i;
            Toggle button = template.Copy(Transform);
            GuiHelper.SetLabelText(button, Choices[i]);
            button.OnChange.Add(isOn =>
            {
                // A second click leaves the choice as it is.
                if (isOn) Value = index;
                ShowValue();
            });
            button.SceneObject.SetActive(true);
            _radioButtons.Add(button);
        }

        ConstructGrid();
        ShowValue();
    }
}
