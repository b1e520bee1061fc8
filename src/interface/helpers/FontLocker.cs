using Stage;
using Stage.Text;

namespace CV.Praxel;

/// <summary>Keeps fonts in memory, across all scenes. Offered to stories.</summary>
public class FontLocker : ScriptBehaviour
{
    [Authored]
    public FontFamily[] FontAssets { get; set; } = [];

    protected override void WhenStarted()
    {
        Transform.SetParent(null);
        Stage.Engine.Current.Scenes.Keep(SceneObject);
    }
}
