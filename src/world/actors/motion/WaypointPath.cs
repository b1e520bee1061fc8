using System.Collections.Generic;
using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>A way through a scene: its children are the places on it. Offered to stories.</summary>
public class WaypointPath : ScriptBehaviour
{
    public List<WaypointPathPoint> GetWaypoints()
    {
        var points = new List<WaypointPathPoint>(Transform.Children.Count);
        foreach (Transform child in Transform.Children)
        {
            if (child.SceneObject.Get<WaypointPathPoint>() is { } point) points.Add(point);
        }
        return points;
    }
}

/// <summary>A place on a way. Its marker is only seen by those who make the scene.</summary>
public class WaypointPathPoint : ScriptBehaviour, ITransform
{
    /// <summary>How a group stands here.</summary>
    public string FormationName = "ally_default";

    public float FormationScale = 1;

    /// <summary>The effect that brings an object here.</summary>
    public string NavigationEffect = "walk";

    public IVector3 Position => ToFTransform().Position;

    public IVector3 Rotation => ToFTransform().Rotation;

    public IVector3 Scale => ToFTransform().Scale;

    public FTransform ToFTransform() => Transform.ToFTransform();

    protected override void WhenStarted() => SceneObject.SetActive(false);
}
