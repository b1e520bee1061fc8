namespace Stage.UI;

/// <summary>Says how much room an object needs. Of several on an object, the largest answers count.</summary>
public interface ILayoutElement
{
    /// <summary>Of several on an object, only those of the highest priority that say something count.</summary>
    int LayoutPriority => 0;

    /// <summary>Works out the sizes of an axis: the width first, and after everything below.</summary>
    void Measure(Axis axis);

    /// <summary>-1 where it has nothing to say, here and in the other sizes.</summary>
    float MinSize(Axis axis);

    float PreferredSize(Axis axis);

    /// <summary>The object's share of the room that is left over.</summary>
    float FlexibleSize(Axis axis);
}
