using System.Collections.Generic;
using System.Numerics;
using Ossia;
using Stage;
using Stage.Text;
using Stage.Tweens;

namespace Gallery;

/// <summary>Lets the things below it hop when they are tapped, spin at the second tap, and duck while they are held.</summary>
internal sealed class TouchShow : ScriptBehaviour
{
    [Authored] private MeshText? _report = null;

    protected override void WhenStarted()
    {
        var handlers = new List<TouchHandler>();
        SceneObject.GetAllBelow(handlers);
        foreach (TouchHandler handler in handlers)
        {
            (Transform thing, Vector3 place, Vector3 size) = (handler.Transform, handler.Transform.LocalPosition, handler.Transform.LocalScale);
            handler.OnTap.Add(() =>
            {
                Say(handler, "tapped");
                Tween.Of(thing).Kill();
                thing.LocalPosition = place;
                Tween.Jump(thing, Properties.LocalPosition, place, 0.8f, 1, 0.4f);
            });
            handler.OnDoubleTap.Add(() =>
            {
                Say(handler, "tapped twice");
                Tween.By(thing, Properties.LocalRotation, new Vector3(0, 360, 0), 0.6f);
            });
            handler.OnLongTap.Add(() =>
            {
                Say(handler, "held");
                thing.LocalScale = size * new Vector3(1.2f, 0.6f, 1.2f);
                Tween.To(thing, Properties.LocalScale, size, 0.5f).With(Ease.OutElastic);
            });
        }
    }

    private void Say(TouchHandler handler, string what) => _report!.Text = $"{handler.Name}: {what}";
}
