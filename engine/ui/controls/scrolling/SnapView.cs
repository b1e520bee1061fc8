using System.Collections.Generic;

namespace Stage.UI;

/// <summary>A scroll view that comes to rest on one of its pages: the children of its content.</summary>
public abstract class SnapView : ScrollView
{
    /// <summary>In order.</summary>
    public IReadOnlyList<Transform> Pages => Content?.Children ?? default;

    /// <summary>The number of the page that is shown, or gone to.</summary>
    [Authored]
    public int Page
    {
        get => Read(field);
        set => Change(ref field, value);
    }

    /// <summary>Raised with the number of the page, as soon as another one is chosen.</summary>
    [Authored]
    public SceneEvent<int> OnPageChange { get; set; } = new();

    /// <summary>Adds an object as the last page.</summary>
    public void AddChild(SceneObject page)
    {
    }

    /// <summary>Numbers beyond the ends mean the ends.</summary>
    public void GoTo(int page)
    {
    }

    public void Next() => GoTo(Page + 1);

    public void Previous() => GoTo(Page - 1);
}
