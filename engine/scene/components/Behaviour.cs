namespace Stage;

/// <summary>A component that can be switched off.</summary>
public abstract class Behaviour : Component
{
    /// <summary>The behaviour's own switch: it only counts while the object is active.</summary>
    [Authored]
    public bool Enabled { get => IsSwitchedOn; set => IsSwitchedOn = value; }

    public bool IsActiveAndEnabled => Enabled && SceneObject.IsActiveInHierarchy;
}
