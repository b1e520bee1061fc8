using System.Numerics;
using Stage.Drawing;

namespace Stage.UI;

/// <summary>How near to the player something lies. What comes later lies in front.</summary>
public enum HitLayer
{
    /// <summary>Things in the world: the camera with the greatest depth first, and what is nearest to it.</summary>
    World,
    /// <summary>What fills the view of a camera.</summary>
    Camera,
    /// <summary>What lies above all cameras.</summary>
    Overlay,
}

/// <summary>An object under a pointer.</summary>
public readonly record struct Hit(SceneObject? Object)
{
    public HitLayer Layer { get; init; }

    /// <summary>The camera that sees it; none for overlays.</summary>
    public Camera? Camera { get; init; }

    /// <summary>How far from its camera it was hit.</summary>
    public float Distance { get; init; }

    /// <summary>Among things at the same place, higher ones lie in front.</summary>
    public int SortingOrder { get; init; }

    /// <summary>The place in the world.</summary>
    public Vector3 Point { get; init; }
}
