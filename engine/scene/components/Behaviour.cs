namespace Stage;

/// <summary>A component that can be switched off.</summary>
public abstract class Behaviour : Component
{
    private bool _enabled = true;

    /// <summary>Its own switch: it only counts while the object is active.</summary>
    [Authored]
    public bool Enabled
    {
        get => IsAlive && _enabled;
        set
        {
            if (!IsAlive || _enabled == value) return;
            _enabled = value;
            Refresh();
        }
    }

    public bool IsActiveAndEnabled => Enabled && SceneObject.IsActiveInHierarchy;

    private protected sealed override bool IsSwitchedOn => _enabled;
}
