namespace Stage.Drawing;

/// <summary>What a camera draws: a part of its target, in pixels.</summary>
internal readonly record struct CameraPicture(RenderTarget Target, Rect Area)
{
    public bool IsWhole => Area == new Rect(0, 0, Target.Width, Target.Height);
}
