namespace Stage.Particles;

/// <summary>What follows when a system has stopped and the last of its particles is gone.</summary>
public enum StopAction
{
    None,
    /// <summary>Its object is deactivated.</summary>
    Disable,
    /// <summary>Its object is destroyed.</summary>
    Destroy,
    /// <summary>The components of its object are told.</summary>
    Callback,
}
