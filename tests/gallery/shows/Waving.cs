using System;
using Stage;
using Stage.Text;

namespace Gallery;

/// <summary>Sends a wave through the letters of the text on its object.</summary>
internal sealed class Waving : ScriptBehaviour
{
    [Authored] private float _height = 8;

    protected override void WhenEnabled() => SceneObject.Get<MeshText>()!.Rendering = MeshRendering.LeaveToCaller;

    protected override void EachFrame()
    {
        MeshText text = SceneObject.Get<MeshText>()!;
        text.Rebuild();
        TextInfo info = text.Info;
        foreach (LetterInfo letter in info.Characters)
        {
            for (int corner = 0; corner < 4 && letter.IsVisible; corner++)
                info.Letters.Positions[letter.FirstVertex + corner].Y += MathF.Sin(Time.Now * 4 - letter.Index * 0.5f) * _height;
        }

        text.SetMesh(info.Letters.Mesh);
    }
}
