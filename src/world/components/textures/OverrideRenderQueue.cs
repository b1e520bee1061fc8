using System.Linq;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>Has its renderer drawn earlier or later than the shaders of its materials say. Offered to stories.</summary>
public class OverrideRenderQueue : ScriptBehaviour
{
    public enum RenderQueueOverride
    {
        NoOverride = -1,
        Zero = 0,
        Background = 1000,
        Geometry = 2000,
        Cutout = 2450,
        Transparent = 3000,
        Overlay = 4000,
    }

    public RenderQueueOverride RenderQueue = RenderQueueOverride.NoOverride;

    /// <summary>Comes on top of the queue.</summary>
    public int Offset;

    private Material[] _materials = [];

    protected override void WhenStarted()
    {
        if (RenderQueue == RenderQueueOverride.NoOverride || SceneObject.Get<Renderer>() is not { } renderer) return;
        _materials = [.. renderer.Materials.OfType<Material>()];
        foreach (Material material in _materials) material.Queue = (int)RenderQueue + Offset;
    }

    protected override void WhenDestroyed()
    {
        foreach (Material material in _materials) material.DestroyNow();
    }
}
