namespace Stage.Particles;

/// <summary>Where particles begin, and which way they fly. The system's own axes count.</summary>
public enum ShapeKind
{
    /// <summary>In one spot, upwards.</summary>
    Point,
    /// <summary>In a disc upright in front of the viewer, away from its centre.</summary>
    Circle,
    /// <summary>In a ball, away from its centre.</summary>
    Sphere,
    /// <summary>In a lying disc, upwards, and by the angle to the sides.</summary>
    Cone,
    /// <summary>In a box, upwards.</summary>
    Box,
    /// <summary>On a line to the left and to the right, upwards.</summary>
    Edge,
}
