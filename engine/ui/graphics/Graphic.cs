using System.Numerics;
using Stage.Drawing;

namespace Stage.UI;

/// <summary>Something that is drawn in a canvas.</summary>
public abstract class Graphic : UIElement
{
    [Authored]
    public virtual Colour Colour
    {
        get => Read(field);
        set => Redraw(ref field, value);
    } = Colour.White;

    /// <summary>None for the usual one.</summary>
    [Authored]
    public virtual Material? Material
    {
        get => Read(field);
        set => Redraw(ref field, value);
    }

    /// <summary>Whether pointers hit it.</summary>
    [Authored]
    public bool TakesHits
    {
        get => Read(field);
        set => Change(ref field, value);
    } = true;

    /// <summary>What the mesh is drawn with; none for plain colour.</summary>
    protected internal virtual Texture? DrawnTexture => null;

    /// <summary>Has the mesh built again before the next picture.</summary>
    public void MarkChanged()
    {
    }

    /// <summary>Whether a pointer over the rectangle really is over the graphic. No camera stands for an overlay.</summary>
    public virtual bool IsHit(Vector2 screenPoint, Camera? camera) => true;

    /// <summary>Fills the mesh, which comes empty. Mesh modifiers on the object work on it afterwards.</summary>
    protected internal virtual void BuildMesh(GraphicMesh mesh)
    {
    }

    /// <summary>Writes a property that shows in the picture.</summary>
    private protected void Redraw<T>(ref T field, T value)
    {
        if (Change(ref field, value)) MarkChanged();
    }
}
