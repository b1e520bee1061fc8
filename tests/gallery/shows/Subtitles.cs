using Stage;
using Stage.Text;

namespace Gallery;

/// <summary>Shows the words of a timeline, letter by letter.</summary>
internal sealed class Subtitles : ScriptBehaviour
{
    public void Say(string text) => SceneObject.Get<TextAnimation>()!.SetText(text, hides: true);
}
