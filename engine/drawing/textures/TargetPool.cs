using System.Collections.Generic;

namespace Stage.Drawing;

/// <summary>Targets that are needed for a short time only, again and again.</summary>
internal sealed class TargetPool
{
    private const int FramesKept = 60;

    private readonly List<(RenderTarget Target, long Since)> _free = [];

    public RenderTarget Take(int width, int height, int depth, TextureFormat format)
    {
        (width, height) = (Texture.Fit(width), Texture.Fit(height));
        for (int i = _free.Count - 1; i >= 0; i--)
        {
            RenderTarget target = _free[i].Target;
            if ((target.Width, target.Height, target.Depth, target.Format) != (width, height, depth, format)) continue;
            _free.RemoveAt(i);
            return target;
        }

        return new RenderTarget(width, height, depth, format) { Name = "Temporary", IsSmooth = false };
    }

    /// <summary>Takes a target back. One that is there already, or destroyed, is ignored.</summary>
    public void GiveBack(RenderTarget target)
    {
        if (!target.IsAlive || _free.Exists(free => ReferenceEquals(free.Target, target))) return;
        (target.Filter, target.Wrap) = (TextureFilter.Linear, TextureWrap.Clamp);
        _free.Add((target, Time.Frame));
    }

    /// <summary>Destroys targets that have been free for a while.</summary>
    public void Tidy()
    {
        while (_free.Count > 0 && _free[0].Since < Time.Frame - FramesKept)
        {
            _free[0].Target.DestroyNow();
            _free.RemoveAt(0);
        }
    }
}
