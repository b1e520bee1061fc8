using System.Numerics;
using Stage;

namespace CV.Praxel.UX;

/// <summary>
/// Keeps a projector on the bright side of its object, so that the shadow falls as the scene's main light does. Offered to stories.
/// </summary>
public class MainLightShadowProjector : ScriptBehaviour
{
    private static Transform? _lightTransform;

    public float MoveRadius = 1;

    public Transform? Projector;

    protected override void AfterFrame()
    {
        if (Projector is not { IsAlive: true } projector) return;
        if (_lightTransform is not { IsAlive: true, SceneObject.IsActiveInHierarchy: true })
            _lightTransform = CVLightingManager.CurrentRenderSettings?.Transform;
        Vector3 way = -Vector3.UnitY;
        if (_lightTransform is null)
        {
            projector.Rotation = Rotation.Look(way);
        }
        else if (_lightTransform.Forward is { Y: > 0 } upwards)
        {
            // A light from below throws its shadows level. One from straight below has nowhere to throw them.
            way = (upwards with { Y = 0 }).Normalized();
            if (way != Vector3.Zero) projector.Rotation = Rotation.Look(way);
        }
        else
        {
            (way, projector.Rotation) = (_lightTransform.Forward, _lightTransform.Rotation);
        }

        projector.Position = Transform.Position - way * MoveRadius;
    }
}
