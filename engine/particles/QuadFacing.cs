namespace Stage.Particles;

/// <summary>How the picture of a particle stands.</summary>
public enum QuadFacing
{
    /// <summary>It faces the camera.</summary>
    Camera,
    /// <summary>It faces the camera and is drawn out along the way that it flies, its upper side to the front.</summary>
    Stretched,
    /// <summary>It lies in the plane of its system's x and y.</summary>
    Flat,
}
