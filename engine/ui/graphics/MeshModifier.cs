namespace Stage.UI;

/// <summary>Changes the vertices of the graphic on its object, each time that one is built.</summary>
public abstract class MeshModifier : UIElement
{
    /// <summary>The graphic on the same object, if any.</summary>
    public Graphic? Graphic => SceneObject.Get<Graphic>();

    public abstract void ModifyMesh(GraphicMesh mesh);

    /// <summary>The graphic is built again before the next picture.</summary>
    protected void MarkChanged() => Graphic?.MarkChanged();
}
