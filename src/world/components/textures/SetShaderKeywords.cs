using System.Collections.Generic;
using Stage;
using Stage.Drawing;

namespace CV.Praxel.UX;

/// <summary>Switches features of the shaders on for its own object. Offered to stories.</summary>
public class SetShaderKeywords : ScriptBehaviour
{
    [Authored]
    private List<string> enableKeywords = [];

    protected override void WhenWoken()
    {
        if (SceneObject.Get<Renderer>() is not { } renderer) return;
        foreach (Material? material in renderer.Materials)
        {
            foreach (string keyword in enableKeywords) material?.SetKeyword(keyword, true);
        }
    }
}
