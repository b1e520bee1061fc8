using CV.Core;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Tells a session's scripts when its object is pressed. Offered to stories.</summary>
public class InteractableObject : ScriptBehaviour, IDownHandler
{
    public UXManager? Manager { get; set; }

    public void OnPointerDown(PointerData data) => Manager?.Publish(new NamedEvent("object_tapped", "object_name", Name));
}
