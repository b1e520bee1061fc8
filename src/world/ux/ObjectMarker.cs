using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Says what an object of a scene is, for those who make the scene. Offered to stories.</summary>
public class ObjectMarker : ScriptBehaviour
{
    public string? Type;
    public string? Alias;
}

/// <summary>Takes clicks, so that it can be seen what lies on top.</summary>
public class InputDebugger : ScriptBehaviour, IClickHandler
{
    public void OnPointerClick(PointerData data)
    {
    }
}
