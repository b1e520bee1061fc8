namespace Stage.Text;

/// <summary>Who shows the mesh of a text after it was built.</summary>
public enum MeshRendering
{
    Render = 0,
    /// <summary>Whoever asked for the mesh, and may change it before.</summary>
    LeaveToCaller = 1,
}
