/*
 * Registers callbacks with every interaction handler below this object when it starts. Each
 * callback turns its event into a few words and passes them to Say, which writes them to the one
 * shared label and makes the handler's object swell for a moment. A new event replaces the text of
 * the one before.
 */
using System.Collections.Generic;
using CV.Praxel;
using Stage;
using Stage.Text;
using Stage.Tweens;

namespace Gallery;

/// <summary>Says what the player does with the things below it, and lets them answer.</summary>
internal sealed class GestureShow : ScriptBehaviour
{
    [Authored] private MeshText? _report = null;

    protected override void WhenStarted()
    {
        var handlers = new List<InteractionHandler>();
        SceneObject.GetAllBelow(handlers);
        foreach (InteractionHandler handler in handlers)
        {
            handler.Register(Interactions.Tap, InteractionPhase.Success, it => Say(it, $"tapped: {it.Count}"));
            handler.Register(Interactions.Hold, InteractionPhase.Success, it => Say(it, "held"));
            handler.Register(Interactions.Hold, InteractionPhase.While, it => Say(it, $"still held: {it.Count}"));
            handler.Register(Interactions.Swipe, InteractionPhase.Success, it => Say(it, $"swiped by {it.NetDelta.X:0}, {it.NetDelta.Y:0}"));
            // Drag and drop are registered only for objects that carry the matching component.
            if (handler.SceneObject.Get<InteractionDrag>() is not null)
            {
                handler.Register(Interactions.Drag, InteractionPhase.Start, it => Say(it, "on its way"));
                handler.Register(Interactions.Drag, InteractionPhase.Cancel, it => Say(it, "back"));
            }

            if (handler.SceneObject.Get<InteractionDrop>() is not null) handler.Register(Interactions.Drop, InteractionPhase.Success, it => Say(it, "filled"));
        }
    }

    private void Say(InteractionHandler handler, string what)
    {
        _report!.Text = $"{handler.Name}: {what}";
        // A tween still running from the last event would go on changing the scale, so it is ended
        // before the jump to 1.15 and the way back to 1.
        Tween.Of(handler.Transform).Kill();
        handler.Transform.LocalScale = new(1.15f);
        Tween.To(handler.Transform, Properties.LocalScale, new(1), 0.3f);
    }
}
