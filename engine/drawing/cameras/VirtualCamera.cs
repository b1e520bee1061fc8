using System.Collections.Generic;

namespace Stage.Animation;

/// <summary>A view that cameras with a brain can take: the one of its own place.</summary>
public sealed class VirtualCamera : Behaviour
{
    /// <summary>In the order of their enabling.</summary>
    private static readonly List<VirtualCamera> _on = [];

    /// <summary>The highest one is shown; of equals, the one that was switched on last.</summary>
    [Authored]
    public int Priority { get; set; }

    [Authored]
    public float FieldOfView { get; set; } = 60;

    /// <summary>Whether a camera shows it, alone or on the way from one view to another.</summary>
    public bool IsLive => CameraBrain.IsLiveAnywhere(this);

    internal static VirtualCamera? First
    {
        get
        {
            VirtualCamera? first = null;
            foreach (VirtualCamera camera in _on)
            {
                if (first is null || camera.Priority >= first.Priority) first = camera;
            }

            return first;
        }
    }

    internal CameraView View => new(Transform.Position, Transform.Rotation, FieldOfView);

    protected override void WhenEnabled() => _on.Add(this);

    protected override void WhenDisabled() => _on.Remove(this);
}
