namespace Stage.UI;

/// <summary>Pages as large as the view, side by side or below each other.</summary>
public class PagedSnapView : SnapView
{
    [Authored]
    public Axis Axis { get; set; }
}
