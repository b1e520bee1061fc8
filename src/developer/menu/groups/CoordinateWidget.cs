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

/// <summary>Where something stands in a table.</summary>
public class OrderedPair
{
    public object? x = 1;
    public object? y = 1;
}
