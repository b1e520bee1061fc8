using System.Numerics;
using Stage;
using Stage.Drawing;

namespace CV.Praxel.UX;

/// <summary>Keeps a projector straight above its object, for a shadow that lies below it however it turns. Offered to stories.</summary>
public class ProjectorShadow : ScriptBehaviour
{
    public float Offset = 2.5f;

    /// <summary>Unless it is set, the projector of the same object throws the shadow.</summary>
    public Transform? Projector;

    protected override void AfterFrame()
    {
        if (Projector is not { IsAlive: true } && SceneObject.Get<Projector>() is { } own) Projector = Raise(own);
        if (Projector is not { IsAlive: true } projector) return;
        (projector.Position, projector.Rotation) = (Transform.Position + Vector3.UnitY * Offset, Rotation.FromEuler(90, 0, 0));
    }

    /// <summary>A projector that moves alone: the own one would take the object along, higher with each frame.</summary>
    private Transform Raise(Projector own)
    {
        var raised = new SceneObject("Projector").Add<Projector>();
        raised.Transform.SetParent(Transform);
        (raised.Material, raised.Size, raised.Range, raised.Layers) = (own.Material, own.Size, own.Range, own.Layers);
        own.Enabled = false;
        return raised.Transform;
    }
}
