using Stage;

namespace CV.Engine;

/// <summary>Names objects for reports.</summary>
public static class HierarchyUtility
{
    /// <summary>The names from the top of the hierarchy down to the object, with "/" between them.</summary>
    public static string ScenePath(this Transform transform) =>
        transform.Parent is { } parent ? $"{parent.ScenePath()}/{transform.Name}" : transform.Name;
}
