using System.Numerics;
using CV.Core;
using Stage;
using Stage.Drawing;
using Stage.Physics;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Tells the story which object of the scene was tapped through this surface. Offered to stories.</summary>
public class UXTapHandler : ScriptBehaviour, IClickHandler
{
    public void OnPointerClick(PointerData data)
    {
        if (ObjectAtScreenPosition(data.Position) is not { } tapped) TapFXManager.Instance.PlayTapClickFX(TapFXManager.TapQuality.Default, data.Position);
        else GameManager.UX?.Manager.Publish(new NamedEvent(["game_object_tapped", $"{tapped.Name}_tapped"], "game_object", tapped));
    }

    /// <summary>The nearest one whose collider is seen there.</summary>
    /// <param name="given">By default the main camera.</param>
    public SceneObject? ObjectAtScreenPosition(Vector2 pos, Camera? given = null) =>
        (given ?? Camera.Main) is { IsAlive: true } camera && Stage.Engine.Current.Physics.Cast(camera.ScreenRay(pos), out RayHit nearest)
            ? nearest.Collider.SceneObject
            : null;
}
