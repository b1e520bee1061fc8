using System.Collections.Generic;
using System.Numerics;

namespace Stage.UI;

/// <summary>Finds objects of one kind under a pointer. Graphics are one source, others plug in theirs.</summary>
public interface IHitSource
{
    /// <summary>Adds everything under a point of the screen, what lies in front first.</summary>
    void Find(Vector2 screenPoint, List<Hit> hits);
}
