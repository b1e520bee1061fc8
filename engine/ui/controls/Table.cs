using System;
using System.Collections.Generic;
using Stage.Text;

namespace Stage.UI;

/// <summary>
/// Rows of texts under the names of their columns. Players can choose a row. It stands on an object that puts its children below each other.
/// </summary>
public sealed class Table : ScriptBehaviour
{
    private readonly List<TableColumn> _columns = [];
    private readonly List<string[]> _rows = [];
    private readonly List<SceneObject> _shown = [];
    private Action<int>? _chosen;
    private bool _isRendering, _isDirty;

    /// <summary>An inactive object that is copied for each row, and puts its children side by side.</summary>
    [Authored]
    public SceneObject? RowTemplate { get; set; }

    /// <summary>An inactive text that is copied for each cell.</summary>
    [Authored]
    public MeshText? CellTemplate { get; set; }

    public IReadOnlyList<TableColumn> Columns => _columns;

    /// <summary>The texts of each row, in the order of the columns.</summary>
    public IReadOnlyList<string[]> Rows => _rows;

    /// <summary>Takes away all columns and rows.</summary>
    public void Reset()
    {
        _columns.Clear();
        Clear();
    }

    /// <summary>Takes away all rows.</summary>
    public void Clear()
    {
        _rows.Clear();
        _isDirty = true;
    }

    public TableColumn AddTextColumn(string name, float minWidth = 0, float preferredWidth = 0)
    {
        var column = new TableColumn(name) { MinWidth = minWidth, PreferredWidth = preferredWidth };
        _columns.Add(column);
        _isDirty = true;
        return column;
    }

    public void AddRow(params string[] cells)
    {
        _rows.Add(cells);
        _isDirty = true;
    }

    /// <param name="chosen">Gets the index of the row that the player presses.</param>
    public void Initialize(Action<int>? chosen) => _chosen = chosen;

    /// <summary>Shows the table from now on, with its changes once in a frame. Before that nothing is shown.</summary>
    public void StartRendering() => (_isRendering, _isDirty) = (true, true);

    protected override void AfterFrame()
    {
        if (_isRendering && _isDirty) Render();
    }

    private void Render()
    {
        _isDirty = false;
        foreach (SceneObject row in _shown) row.Destroy();
        _shown.Clear();
        if (RowTemplate is not { IsAlive: true } || CellTemplate is not { IsAlive: true } || _columns.Count == 0) return;
        ShowRow(static (column, _) => column.Name, -1);
        for (int i = 0; i < _rows.Count; i++) ShowRow((_, place) => place < _rows[i].Length ? _rows[i][place] : "", i);
    }

    private void ShowRow(Func<TableColumn, int, string> textOf, int index)
    {
        SceneObject row = RowTemplate!.Copy(Transform);
        for (int i = 0; i < _columns.Count; i++)
        {
            TableColumn column = _columns[i];
            MeshText cell = CellTemplate!.Copy(row.Transform);
            cell.Text = textOf(column, i);
            if (index < 0 && column.HeaderColour is { } colour) cell.Colour = colour;
            LayoutElement room = cell.SceneObject.Get<LayoutElement>() ?? cell.SceneObject.Add<LayoutElement>();
            if (column.MinWidth > 0) room.MinWidth = column.MinWidth;
            // Equal shares, whatever the cells say, or the columns wouldn't stand below each other.
            (room.PreferredWidth, room.FlexibleWidth) = (column.PreferredWidth, column.PreferredWidth > 0 ? 0 : 1);
            cell.SceneObject.SetActive(true);
        }

        if (index >= 0) (row.Get<EventTrigger>() ?? row.Add<EventTrigger>()).Add(PointerEventKind.Click, _ => _chosen?.Invoke(index));
        row.SetActive(true);
        _shown.Add(row);
    }
}

public sealed class TableColumn(string name)
{
    public string Name { get; } = name;

    /// <summary>The colour of the name above the column. By default that of all cells.</summary>
    public Colour? HeaderColour { get; set; }

    public float MinWidth { get; init; }

    /// <summary>0 for an equal share of what is left.</summary>
    public float PreferredWidth { get; init; }
}
