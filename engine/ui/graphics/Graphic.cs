using System.Collections.Generic;
using System.Numerics;
using Stage.Drawing;

namespace Stage.UI;

/// <summary>Something that is drawn in a canvas.</summary>
public abstract class Graphic : UIElement
{
    private bool _isMarked;
    private Rect _covered;
    private int _coveredBuild;

    [Authored]
    public virtual Colour Colour { get => Read(field); set => Redraw(ref field, value); } = Colour.White;

    /// <summary>The factor by which a control changes the colour, to show its state.</summary>
    internal Colour Tint { get => Read(field); set => Redraw(ref field, value); } = Colour.White;

    /// <summary>None for the usual one.</summary>
    [Authored]
    public virtual Material? Material { get => Read(field); set => Redraw(ref field, value); }

    /// <summary>Whether pointers hit it.</summary>
    [Authored]
    public bool TakesHits { get => Read(field); set => Change(ref field, value); } = true;

    /// <summary>The texture of the mesh; none for plain colour.</summary>
    protected internal virtual Texture? DrawnTexture => null;

    /// <summary>The colour of the mesh.</summary>
    protected Colour DrawnColour => Colour * Tint;

    /// <summary>Whether what reaches out of the rectangle isn't seen.</summary>
    internal virtual bool EndsAtRect => false;

    /// <summary>Whether the mesh is only built when a script asks for it.</summary>
    internal virtual bool IsBuiltByOthers => false;

    /// <summary>The place of its picture, for a graphic that is nothing but a picture: only such a one masks with soft edges.</summary>
    internal virtual PictureParts? Parts => null;

    /// <summary>The box around the mesh, in the space of the rectangle.</summary>
    internal Rect Covered
    {
        get
        {
            if (_coveredBuild == BuildCount) return _covered;
            _coveredBuild = BuildCount;
            return _covered = Mesh.Measure();
        }
    }

    /// <summary>As it was built last, in the space of the rectangle.</summary>
    internal GraphicMesh Mesh { get; } = new();

    /// <summary>How often the mesh was built.</summary>
    internal int BuildCount { get; private protected set; }

    /// <summary>Whether the mesh waits to be built again.</summary>
    internal bool IsMarked => _isMarked;

    /// <summary>Has the mesh built again before the next picture.</summary>
    public void MarkChanged()
    {
        if (!IsOn || _isMarked) return;
        _isMarked = true;
        Engine.Current.UI.Meshes.Add(this);
    }

    /// <summary>Builds the mesh now, and lets the modifiers on the object change it.</summary>
    internal void Build()
    {
        _isMarked = false;
        BuildCount++;
        Mesh.Clear();
        Mesh.Rect = Canvas is { SnapsToPixels: true } canvas ? canvas.Snap(RectTransform) : RectTransform.Rect;
        BuildMesh(Mesh);
        List<Component> components = SceneObject.ComponentList;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is MeshModifier { IsActiveAndEnabled: true } modifier) modifier.ModifyMesh(Mesh);
        }

        Mesh.Finish();
    }

    /// <summary>Whether a pointer over the rectangle really is over the graphic. No camera stands for an overlay.</summary>
    public virtual bool IsHit(Vector2 screenPoint, Camera? camera) => true;

    /// <summary>Fills the mesh, which comes empty. Mesh modifiers on the object work on it afterwards.</summary>
    protected internal virtual void BuildMesh(GraphicMesh mesh)
    {
    }

    protected override void WhenResized() => MarkChanged();

    private protected override void SwitchOn()
    {
        base.SwitchOn();
        _isMarked = false;
        MarkChanged();
    }

    /// <summary>Writes a property that shows in the picture.</summary>
    private protected void Redraw<T>(ref T field, T value)
    {
        if (Change(ref field, value)) MarkChanged();
    }

    /// <summary>Writes a property that also changes how much room the graphic wants.</summary>
    private protected void Remeasure<T>(ref T field, T value)
    {
        if (!Change(ref field, value)) return;
        MarkChanged();
        if (IsOn) Layout.MarkDirty(RectTransform);
    }
}
