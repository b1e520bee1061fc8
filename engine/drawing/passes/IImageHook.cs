namespace Stage.Drawing;

/// <summary>
/// A component of a camera's object that changes the finished picture. Several work one after the other, in the order of the components,
/// each on what the one before has made.
/// </summary>
public interface IImageHook
{
    /// <param name="source">The picture so far, in 32-bit colours.</param>
    /// <param name="destination">Of the same size, to be filled; it comes with any picture in it.</param>
    void WhenPictureDrawn(RenderTarget source, RenderTarget destination);
}
