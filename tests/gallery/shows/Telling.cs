using Stage;
using Stage.Text;

namespace Gallery;

/// <summary>Tells the text on its object letter by letter, again and again.</summary>
internal sealed class Telling : ScriptBehaviour
{
    private const float Pause = 3;

    private float _next;

    protected override void EachFrame()
    {
        TextAnimation told = SceneObject.Get<TextAnimation>()!;
        if (!told.IsComplete) _next = Time.Now + Pause;
        else if (Time.Now >= _next) told.SetText(told.Text, hides: true);
    }
}
