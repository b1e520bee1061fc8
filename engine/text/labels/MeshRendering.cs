namespace Stage.Text;

/// <summary>Who shows the mesh of a text after it was built.</summary>
public enum MeshRendering
{
    Render = 0,
    /// <summary>
    /// Whoever set this. The text stays as it is seen, whatever changes, until he rebuilds it; then he may show other vertices.
    /// </summary>
    LeaveToCaller = 1,
}
