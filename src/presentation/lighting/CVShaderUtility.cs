namespace CV.Praxel;

/// <summary>The shaders that were found by name.</summary>
public static class CVShaderUtility
{
    /// <summary>None are kept yet.</summary>
    public static void ClearShaders()
    {
    }
}
