using System.Collections.Generic;

namespace Stage.Drawing;

/// <summary>Adds passes of its own to the pictures of all cameras. It is asked once for each camera and frame.</summary>
public abstract class DrawFeature
{
    /// <summary>The features that work, in the order in which they are asked.</summary>
    public static IList<DrawFeature> All => Engine.Current.Drawn.Features;

    public abstract void AddPasses(PassRequest request);
}

/// <summary>A step that draws into the picture of a camera. Commands that run in it mean that picture by <see cref="TargetRef.Active"/>.</summary>
public abstract class DrawPass
{
    /// <summary>After everything that can be seen through.</summary>
    public const int AfterTransparent = 500;

    /// <summary>After the image hooks, too.</summary>
    public const int Last = 1000;

    /// <summary>When it comes; of equal ones, the one that was added first comes first.</summary>
    public int Event { get; set; } = AfterTransparent;

    public abstract void Draw(Camera camera);

    /// <summary>The camera's picture is finished: the time to let go of what was taken for it.</summary>
    public virtual void CleanUp(Camera camera)
    {
    }
}

/// <summary>A camera that is about to draw, and the passes that will follow.</summary>
public sealed class PassRequest
{
    internal PassRequest(Camera camera) => Camera = camera;

    public Camera Camera { get; }

    internal List<DrawPass> Passes { get; } = [];

    public void Add(DrawPass pass)
    {
        int index = Passes.Count;
        while (index > 0 && Passes[index - 1].Event > pass.Event) index--;
        Passes.Insert(index, pass);
    }
}
