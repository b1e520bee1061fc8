using Stage;
using Stage.Text;

namespace CV.Praxel;

/// <summary>A small badge with a text.</summary>
public class Pip : ScriptBehaviour
{
    [Authored] private SceneObject? _pipObject;
    [Authored] private MeshText? _pipLabel;

    /// <summary>An empty text hides the badge.</summary>
    public void Setup(string? label_)
    {
        bool isShown = !string.IsNullOrEmpty(label_);
        _pipObject.SetGameObjectActive(isShown);
        _pipLabel.SetGameObjectActive(isShown);
        GuiHelper.SetTextSafe(_pipLabel, label_);
    }
}
