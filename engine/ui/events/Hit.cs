using System.Collections.Generic;
using System.Numerics;
using Stage.Drawing;

namespace Stage.UI;

/// <summary>How near to the player something lies: later ones lie in front.</summary>
public enum HitLayer
{
    /// <summary>In the scene. What the camera with the greatest depth sees comes first, and there what is nearest.</summary>
    World,
    /// <summary>In a canvas that fills the view of a camera.</summary>
    Camera,
    /// <summary>Above all cameras.</summary>
    Overlay,
}

/// <summary>An object under a pointer.</summary>
public readonly record struct Hit(SceneObject? Object)
{
    public HitLayer Layer { get; init; }

    /// <summary>The camera that sees it; none for overlays.</summary>
    public Camera? Camera { get; init; }

    /// <summary>How far in front of its camera it was hit.</summary>
    public float Distance { get; init; }

    /// <summary>Higher ones lie in front of others at the same distance.</summary>
    public int SortingOrder { get; init; }

    /// <summary>The point in the world.</summary>
    public Vector3 Point { get; init; }

    /// <summary>Below zero where the other one lies behind.</summary>
    internal int CompareTo(in Hit other)
    {
        if (Layer != other.Layer) return other.Layer - Layer;
        int order = (other.Camera?.Depth ?? 0).CompareTo(Camera?.Depth ?? 0);
        if (order == 0 && Layer == HitLayer.World) order = Distance.CompareTo(other.Distance);
        return order != 0 ? order : other.SortingOrder.CompareTo(SortingOrder);
    }
}

/// <summary>Finds objects of one kind under a pointer. Graphics are one source, others plug in theirs.</summary>
public interface IHitSource
{
    /// <summary>Adds everything under a point of the screen, what lies in front first.</summary>
    void Find(Vector2 screenPoint, List<Hit> hits);
}
