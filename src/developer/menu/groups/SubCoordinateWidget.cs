using System;

namespace CV.Praxel;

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
