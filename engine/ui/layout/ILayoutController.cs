namespace Stage.UI;

/// <summary>
/// Sizes its own object or places what lies below it. Both are called in each layout: for the width, then for the height.
/// </summary>
public interface ILayoutController
{
    void SetLayoutHorizontal();

    void SetLayoutVertical();
}
