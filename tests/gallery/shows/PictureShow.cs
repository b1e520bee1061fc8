using System.Collections.Generic;
using CV.Praxel;
using Stage;

namespace Gallery;

/// <summary>What the buttons of the picture's page do. One of the cast stands out, or all.</summary>
internal sealed class PictureShow : ScriptBehaviour
{
    [Authored] private MaskedPostProcess? _picture = null;
    [Authored] private List<SceneObject> _cast = [];

    public void Choose(string name) =>
        _cast.ForEach(actor => actor.SetLayer(name == "all" || actor.Name == name ? SceneLayers.Heroes : 0, recursive: true));

    public void Grey(float strength) => _picture!.DesaturateStrength = strength;

    public void Outline(float width) => _picture!.OutlineWidth = (int)(width * 10);

    public void Corners(float power) => _picture!.VignettePower = power;

    protected override void WhenStarted() => Choose("pim");
}
