using System.Numerics;

namespace Stage.UI;

/// <summary>The base of everything that has a place in a canvas.</summary>
[Requires(typeof(RectTransform))]
public abstract class UIElement : ScriptBehaviour
{
    private Vector2 _toldSize;

    /// <summary>A dead one where the object has no rectangle, never null.</summary>
    public RectTransform RectTransform => Transform as RectTransform ?? (RectTransform)SceneObject.Dead.Transform;

    /// <summary>The nearest canvas on the object or above it; none where there is no active one.</summary>
    public Canvas? Canvas => SceneObject.GetAbove<Canvas>();

    /// <summary>
    /// The own rectangle has another size, for any reason. Called in the layout of the frame; the first time also for the size
    /// that it begins with.
    /// </summary>
    protected virtual void WhenResized()
    {
    }

    /// <summary>
    /// A canvas group on the object or above it has changed, or is another one. Also called once whenever the component is enabled.
    /// </summary>
    protected virtual void WhenGroupChanged()
    {
    }

    internal void TellSize()
    {
        Vector2 size = RectTransform.Size;
        if (size.Equals(_toldSize)) return;
        _toldSize = size;
        Tell(Hooks.WhenResized);
    }

    private protected override void SwitchOn()
    {
        base.SwitchOn();
        if (Kind.Has(Hooks.WhenResized)) Engine.Current.UI.Layout.Watch(this);
        Tell(Hooks.WhenGroupChanged);
    }

    private protected override void Run(Hooks hook, object? argument)
    {
        switch (hook)
        {
            case Hooks.WhenResized: WhenResized(); break;
            case Hooks.WhenGroupChanged: WhenGroupChanged(); break;
            default: base.Run(hook, argument); break;
        }
    }
}
