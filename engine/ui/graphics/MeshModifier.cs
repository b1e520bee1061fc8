namespace Stage.UI;

/// <summary>Changes the vertices of the graphic on its object, each time that one is built.</summary>
public abstract class MeshModifier : UIElement
{
    /// <summary>The graphic on the same object, if any.</summary>
    public Graphic? Graphic => SceneObject.Get<Graphic>();

    public abstract void ModifyMesh(GraphicMesh mesh);

    /// <summary>The graphic is built again before the next picture.</summary>
    protected void MarkChanged() => Graphic?.MarkChanged();

    /// <summary>Writes a property that shows in the picture.</summary>
    private protected void Redraw<T>(ref T field, T value)
    {
        if (Change(ref field, value)) MarkChanged();
    }

    private protected override void SwitchOn()
    {
        base.SwitchOn();
        MarkChanged();
    }

    private protected override void SwitchOff()
    {
        base.SwitchOff();
        MarkChanged();
    }
}
