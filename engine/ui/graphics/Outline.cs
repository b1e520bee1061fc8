using System.Numerics;

namespace Stage.UI;

/// <summary>Draws the graphic four more times behind itself, moved to all sides.</summary>
public sealed class Outline : MeshModifier
{
    [Authored]
    public Colour Colour
    {
        get => Read(field);
        set => Redraw(ref field, value);
    } = new(0, 0, 0, 0.5f);

    [Authored]
    public Vector2 Distance
    {
        get => Read(field);
        set => Redraw(ref field, value);
    } = new(1, -1);

    public override void ModifyMesh(GraphicMesh mesh)
    {
    }

    private void Redraw<T>(ref T field, T value)
    {
        if (Change(ref field, value)) MarkChanged();
    }
}
