using System;
using System.Collections.Generic;
using Stage;

namespace CV.Praxel;

/// <summary>Chooses an element of a table by two lists. Until the second is used, it stands at 1.</summary>
public class CoordinateWidget : DropdownWidget
{
    [Authored] private SubCoordinateWidget? _subCoordinateWidget = null;

    public override string Type => "coordinate";

    internal OrderedPair Coordinate { get; } = new();

    public override void SetupSelf(SetupWidgetData data_)
    {
        base.SetupSelf(data_);
        if (_subCoordinateWidget is null) return;
        _subCoordinateWidget.AssignPrimaryCoordinate(this);
        _subCoordinateWidget.SetupSelf(data_ with { widgetData = DataReader.GetValueFromData<object>(data_.widgetData, "subcoordinate") });
    }

    public override void Broadcast(RequestWidget widget_, int index_)
    {
        Coordinate.x = Options[index_ - 1];
        Assign(widget_, Coordinate);
    }

    public List<SceneObject> GetLinkedWidgetsList() => LinkedWidgets;

    public SceneObject? GetContent() => Content;
}

/// <summary>The second list. It has the group of the first one, which also shows and hides it.</summary>
public class SubCoordinateWidget : DropdownWidget
{
    private CoordinateWidget? _primaryCoordinate;

    public override string Type => "secondaryCoordinate";

    public void AssignPrimaryCoordinate(CoordinateWidget primaryCoordinate_)
    {
        _primaryCoordinate = primaryCoordinate_;
        Content = primaryCoordinate_.GetContent();
    }

    public override void GetLinkedWidgets(SetupWidgetData data_) => LinkedWidgets = _primaryCoordinate?.GetLinkedWidgetsList()
        ?? throw new InvalidOperationException("A second coordinate only stands in a \"coordinate\".");

    public override void BroadcastOptionSelection(int index_) => TellGroup(index_);

    public override void Broadcast(RequestWidget widget_, int index_)
    {
        _primaryCoordinate!.Coordinate.y = Options[index_ - 1];
        Assign(widget_, _primaryCoordinate.Coordinate);
    }

    protected override void WhenEnabled()
    {
    }
}

/// <summary>Where something stands in a table.</summary>
public class OrderedPair
{
    public object? x = 1;
    public object? y = 1;
}
