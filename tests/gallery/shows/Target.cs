using Stage;
using Stage.Physics;
using Stage.Text;
using Stage.Tweens;
using Stage.UI;

namespace Gallery;

/// <summary>Something in the scene that knows when a pointer is over it, when it is clicked, and when something touches it.</summary>
internal sealed class Target : ScriptBehaviour, IEnterHandler, IExitHandler, IClickHandler
{
    [Authored] private MeshText? _report = null;

    public void OnPointerEnter(PointerData data) => Tween.To(Transform, Properties.LocalScale, new(1.15f), 0.2f);

    public void OnPointerExit(PointerData data) => Tween.To(Transform, Properties.LocalScale, new(1), 0.2f);

    public void OnPointerClick(PointerData data) => Say($"You clicked the {Name}.");

    protected override void WhenTriggerEntered(Collider other) => Say($"The {other.SceneObject.Name} is in the {Name}.");

    protected override void WhenTriggerLeft(Collider other) => Say($"The {other.SceneObject.Name} has left the {Name}.");

    private void Say(string text)
    {
        if (_report != null) _report.Text = text;
    }
}
