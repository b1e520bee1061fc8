using System;
using System.Collections.Generic;
using Stage;
using Stage.Drawing;
using Stage.UI;

namespace Corvane.Kelvar.UI;

/// <summary>An option that shows a table, and can keep it up to date.</summary>
public class TableWidget : ScriptBehaviour
{
    private DateTime _nextUpdateTime;
    private bool _autoUpdateEnabled;
    private TimeSpan _updateInterval = TimeSpan.FromSeconds(10);

    public Table? Table { get; private set; }

    /// <summary>Makes the columns, once.</summary>
    public Action<TableWidget>? Setup { get; set; }

    /// <summary>Fills the rows, each time anew.</summary>
    public Action<TableWidget>? Populate { get; set; }

    /// <summary>Runs when the player has chosen a row.</summary>
    public Action<TableWidget>? Selected { get; set; }

    /// <summary>The index of the row that was chosen last.</summary>
    public int SelectedRow { get; set; } = -1;

    public void AddColumns(List<ColumnHeader> headers)
    {
        if (Table is not { } table) return;
        table.Reset();
        foreach (ColumnHeader header in headers) table.AddTextColumn(header.Name).HeaderColour = header.Color;
        table.Initialize(OnTableSelected);
    }

    public void OnTableSelected(int row)
    {
        SelectedRow = row;
        Selected?.Invoke(this);
    }

    public void EnableAutoUpdate(bool state) => (_autoUpdateEnabled, _nextUpdateTime) = (state, default);

    public void SetUpdateInterval(int seconds) => (_updateInterval, _nextUpdateTime) = (TimeSpan.FromSeconds(seconds), default);

    protected override void WhenStarted()
    {
        Table = SceneObject.Get<Table>();
        if (Table is not { } table) return;
        Setup?.Invoke(this);
        Populate?.Invoke(this);
        table.StartRendering();
    }

    protected override void EachFrame()
    {
        if (!_autoUpdateEnabled || DateTime.UtcNow <= _nextUpdateTime) return;
        _nextUpdateTime = DateTime.UtcNow + _updateInterval;
        Populate?.Invoke(this);
        Log.Info($"NextUpdateTime: {_nextUpdateTime}");
    }

    public class ColumnHeader
    {
        public string Name { get; set; } = "";

        public Colour Color { get; set; } = Colour.White;
    }
}
