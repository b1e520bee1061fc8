namespace Stage.UI;

/// <summary>Something that players use with pointers.</summary>
public abstract class Control : UIElement, IDownHandler, IUpHandler, IEnterHandler, IExitHandler
{
    /// <summary>Its own switch: the canvas groups above count too.</summary>
    [Authored]
    public bool Interactable
    {
        get => Read(field);
        set => Change(ref field, value);
    } = true;

    /// <summary>Whether it can be used now.</summary>
    public bool IsInteractable => IsActiveAndEnabled && Interactable && CanvasGroup.AllowsInteraction(SceneObject);

    public ControlState State => default;

    /// <summary>What shows the looks; by default the graphic on the object.</summary>
    [Authored]
    public Graphic? Graphic
    {
        get => Read(field ?? SceneObject.Get<Graphic>());
        set => Change(ref field, value);
    }

    [Authored]
    public ControlLook Normal { get; set; } = new();

    [Authored]
    public ControlLook Hovered { get; set; } = new();

    [Authored]
    public ControlLook Pressed { get; set; } = new();

    [Authored]
    public ControlLook Disabled { get; set; } = new();

    /// <summary>Seconds from one look to the next.</summary>
    [Authored]
    public float FadeTime { get; set; } = 0.1f;

    public virtual void OnPointerDown(PointerData data)
    {
    }

    public virtual void OnPointerUp(PointerData data)
    {
    }

    public virtual void OnPointerEnter(PointerData data)
    {
    }

    public virtual void OnPointerExit(PointerData data)
    {
    }

    /// <summary>The control is to look different.</summary>
    protected virtual void WhenStateChanged()
    {
    }
}
