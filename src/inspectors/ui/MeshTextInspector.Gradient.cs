/*
 * Splits the colour gradient of a text into corners and edges that scripts can write one by one.
 * Each part is a view without a colour of its own: it reads the whole gradient through Get, and a
 * write puts a changed copy back through Set.
 */
using System;
using CV.Core;
using Stage;
using Stage.Text;

namespace CV.Praxel;

public partial class MeshTextInspector
{
    /// <summary>
    /// The colours in the corners of each letter. An edge reads as the middle between its corners, and writes both. Every write is one
    /// change of the whole.
    /// </summary>
    public sealed class VertexGradientInspector(MeshText? label)
        : PartedGetterSetter<CornerGradient>(() => label?.Gradient ?? default, gradient => label!.Gradient = gradient, "UX", true)
    {
        private static readonly ScriptMembers<VertexGradientInspector> _members =
            new ScriptMembers<VertexGradientInspector>(CommonMembers)
                .Kept("top_left", it => it.Part(g => g.TopLeft, VertexGradientExtensions.WithTopLeft))
                .Kept("top_right", it => it.Part(g => g.TopRight, VertexGradientExtensions.WithTopRight))
                .Kept("bottom_left", it => it.Part(g => g.BottomLeft, VertexGradientExtensions.WithBottomLeft))
                .Kept("bottom_right", it => it.Part(g => g.BottomRight, VertexGradientExtensions.WithBottomRight))
                .Kept("top", it => it.Part(g => Middle(g.TopLeft, g.TopRight), VertexGradientExtensions.WithTop))
                .Kept("bottom", it => it.Part(g => Middle(g.BottomLeft, g.BottomRight), VertexGradientExtensions.WithBottom))
                .Kept("left", it => it.Part(g => Middle(g.TopLeft, g.BottomLeft), VertexGradientExtensions.WithLeft))
                .Kept("right", it => it.Part(g => Middle(g.TopRight, g.BottomRight), VertexGradientExtensions.WithRight));

        protected override ScriptMembers Members => _members;

        /// <summary>
        /// Halfway in every channel: 0.2 and 0.6 give 0.4. Writing that back to the edge therefore
        /// levels both corners to 0.4.
        /// </summary>
        private static Colour Middle(Colour a, Colour b) => a + (b - a) * 0.5f;

        /// <summary>
        /// The whole is read afresh at each write, so that writing "top_left" and then "right"
        /// keeps both changes. A gradient read once and held would undo the first.
        /// </summary>
        private ColorGetterSetter Part(Func<CornerGradient, Colour> get, Func<CornerGradient, Colour, CornerGradient> with) =>
            new(() => get(Get()), colour => Set(with(Get(), colour)), Scope);
    }
}
