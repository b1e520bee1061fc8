using System.Collections.Generic;
using Stage;

namespace CV.Praxel;

/// <summary>Chooses an element of a table by two lists. Until the second is used, it stands at 1.</summary>
public class CoordinateWidget : DropdownWidget
{
    [Authored] private SubCoordinateWidget? _subCoordinateWidget = null;

    public override string Type => "coordinate";

    internal OrderedPair Coordinate { get; } = new();

    public override void SetupSelf(SetupWidgetData data)
    {
        base.SetupSelf(data);
        if (_subCoordinateWidget is null) return;
        _subCoordinateWidget.AssignPrimaryCoordinate(this);
        _subCoordinateWidget.SetupSelf(data with { widgetData = DataReader.GetValueFromData<object>(data.widgetData, "subcoordinate") });
    }

    public override void Broadcast(RequestWidget widget, int index)
    {
        Coordinate.x = Options[index - 1];
        Assign(widget, Coordinate);
    }

    public List<SceneObject> GetLinkedWidgetsList() => LinkedWidgets;

    public SceneObject? GetContent() => Content;
}

/// <summary>Where something stands in a table.</summary>
public class OrderedPair
{
    public object? x = 1;
    public object? y = 1;
}
