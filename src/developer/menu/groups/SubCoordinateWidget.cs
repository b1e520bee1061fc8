using System;

namespace CV.Praxel;

/// <summary>The second list. It has the group of the first one, which also shows and hides it.</summary>
public class SubCoordinateWidget : DropdownWidget
{
    private CoordinateWidget? _primaryCoordinate;

    public override string Type => "secondaryCoordinate";

    public void AssignPrimaryCoordinate(CoordinateWidget primaryCoordinate)
    {
        _primaryCoordinate = primaryCoordinate;
        Content = primaryCoordinate.GetContent();
    }

    public override void GetLinkedWidgets(SetupWidgetData data) => LinkedWidgets = _primaryCoordinate?.GetLinkedWidgetsList()
        ?? throw new InvalidOperationException("A second coordinate only stands in a \"coordinate\".");

    public override void BroadcastOptionSelection(int index) => TellGroup(index);

    public override void Broadcast(RequestWidget widget, int index)
    {
        _primaryCoordinate!.Coordinate.y = Options[index - 1];
        Assign(widget, _primaryCoordinate.Coordinate);
    }

    protected override void WhenEnabled()
    {
    }
}
