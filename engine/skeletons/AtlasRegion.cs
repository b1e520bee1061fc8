using System.Numerics;
using Stage.Drawing;

namespace Stage.Skeletons;

/// <summary>A part of a page, in pixels from its lower left corner.</summary>
[Authored]
public sealed class AtlasRegion
{
    [Authored] private string _page = "";

    public Rect Rect;

    public AtlasPage? Page { get; private set; }

    internal string PageName => _page;

    internal bool IsOnPage => Page is { Size: var size }
        && Rect is { Min: { X: >= 0, Y: >= 0 }, Max: var end }
        && end.X <= size.X && end.Y <= size.Y;

    /// <summary>Turns a point of the region, from (0, 0) to (1, 1), into one of the page's texture.</summary>
    internal Vector2 UVAt(Vector2 share) => (Rect.Min + Rect.Size * share) / (Page?.Size ?? Vector2.One);

    internal void Connect(AtlasPage page) => Page = page;
}

/// <summary>A picture that holds parts of a character. Its material may get its texture later.</summary>
[Authored]
public sealed class AtlasPage
{
    public Material? Material;

    /// <summary>In pixels, as the regions are measured.</summary>
    public Vector2 Size;
}
