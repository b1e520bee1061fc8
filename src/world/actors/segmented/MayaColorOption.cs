using CV.Praxel;
using Stage;
using Stage.Drawing;

namespace CV.MayaSkinData;

/// <summary>How a gradient joins the shades of its layer.</summary>
public enum TextureBlendModes
{
    Alpha = 0,
    Multiply = 1,
    Overlay = 2,
}

/// <summary>A colour for meshes of a modelled character: each shade of a layer gets its place in a gradient.</summary>
[Authored]
public sealed class MayaColorOption
{
    public string name = "";
    public Assignment[] assignments = [];

    public void Apply(ActorControllerMaya actor)
    {
        foreach (Assignment assignment in assignments) assignment.Apply(actor);
    }

    [Authored]
    public sealed class Assignment
    {
        public string mesh = "";
        public int layer;
        public Texture? gradient;
        public TextureBlendModes blend;

        public void Apply(ActorControllerMaya actor)
        {
            if (actor.GetRenderer(mesh) is not { } renderer || actor.GetRenderedMaterial(renderer) is not { } material)
            {
                Log.Warning($"Material not returned for {mesh} in color option step.");
                return;
            }
            if (!MayaSkinPart.HasLayer(layer, mesh)) return;
            material.SetTexture(MayaSkinPart.Gradients[layer], gradient);
            material.SetInt(MayaSkinPart.Blends[layer], (int)blend);
            ShaderProperty mask = MayaSkinPart.LayerMask[layer];
            if (!material.Has(mask)) Log.Warning($"Incorrect shader interface on {material.Name} expected property {mask}");
            // A layer without a mask is coloured as a whole.
            else if (material.GetTexture(mask) is not { } texture || texture == Texture.Black) material.SetTexture(mask, Texture.White);
        }
    }
}
