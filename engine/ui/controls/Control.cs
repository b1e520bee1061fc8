using Stage.Drawing;
using Stage.Input;
using Stage.Platform;
using Stage.Tweens;

namespace Stage.UI;

/// <summary>Something that players use with pointers.</summary>
public abstract class Control : UIElement, IDownHandler, IUpHandler, IEnterHandler, IExitHandler
{
    private bool _isPressed, _isHovered;
    private Tween _fade;
    private Accessor<Colour>? _tint;

    /// <summary>The control's own switch: the canvas groups above count too.</summary>
    [Authored]
    public bool Interactable
    {
        get => Read(field);
        set
        {
            if (!Change(ref field, value)) return;
            WhenSwitched();
            UpdateState();
        }
    } = true;

    /// <summary>Whether it can be used now.</summary>
    public bool IsInteractable => IsActiveAndEnabled && Interactable && CanvasGroup.AllowsInteraction(SceneObject);

    public ControlState State { get; private set; }

    /// <summary>The look of the mouse over the control.</summary>
    internal virtual PointerShape PointerShape => PointerShape.Arrow;

    /// <summary>The graphic that shows the control's states; by default the one on the object.</summary>
    [Authored]
    public Graphic? Graphic { get => Read(field ?? SceneObject.Get<Graphic>()); set => Change(ref field, value); }

    [Authored]
    public ControlLook Normal { get; set; } = new();

    [Authored]
    public ControlLook Hovered { get; set; } = new() { Tint = new Colour(0.9f, 0.9f, 0.9f) };

    [Authored]
    public ControlLook Pressed { get; set; } = new() { Tint = new Colour(0.75f, 0.75f, 0.75f) };

    [Authored]
    public ControlLook Disabled { get; set; } = new() { Tint = new Colour(0.8f, 0.8f, 0.8f, 0.5f) };

    /// <summary>Seconds from one look to the next.</summary>
    [Authored]
    public float FadeTime { get => Read(field); set => Change(ref field, value); } = 0.1f;

    public virtual void OnPointerDown(PointerData data) => SetState(isPressed: data.Button == MouseButton.Left, _isHovered);

    public virtual void OnPointerUp(PointerData data) => SetState(isPressed: false, _isHovered);

    public virtual void OnPointerEnter(PointerData data) => SetState(_isPressed, isHovered: true);

    public virtual void OnPointerExit(PointerData data) => SetState(_isPressed, isHovered: false);

    /// <summary><see cref="Interactable"/> has changed.</summary>
    protected virtual void WhenSwitched()
    {
    }

    /// <summary>The control is to look different.</summary>
    protected virtual void WhenStateChanged() => ShowState(FadeTime);

    protected override void WhenGroupChanged() => UpdateState();

    private protected override void SwitchOn()
    {
        base.SwitchOn();
        UpdateState();
        ShowState(fadeTime: 0);
    }

    /// <summary>A control that is off isn't told when the pointer leaves.</summary>
    private protected override void SwitchOff()
    {
        SetState(isPressed: false, isHovered: false);
        _fade.Kill();
        base.SwitchOff();
    }

    private void SetState(bool isPressed, bool isHovered)
    {
        (_isPressed, _isHovered) = (isPressed, isHovered);
        UpdateState();
    }

    private void UpdateState()
    {
        ControlState state = !IsInteractable ? ControlState.Disabled
            : !_isHovered ? ControlState.Normal
            : _isPressed ? ControlState.Pressed : ControlState.Hovered;
        if (State == state) return;
        State = state;
        WhenStateChanged();
    }

    /// <summary>The fade has no owner: a script that ends the motions of the graphic would leave it between two looks.</summary>
    private void ShowState(float fadeTime)
    {
        _fade.Kill();
        if (Graphic is not { } graphic) return;
        ControlLook look = State switch
        {
            ControlState.Hovered => Hovered,
            ControlState.Pressed => Pressed,
            ControlState.Disabled => Disabled,
            _ => Normal,
        };
        if (graphic is Image image) image.StateSprite = look.Sprite;
        if (fadeTime > 0 && graphic.Tint != look.Tint)
            _fade = Tween.To(_tint ??= new(() => Graphic?.Tint ?? default, SetTint), look.Tint, fadeTime).With(Ease.Linear).InRealTime();
        else graphic.Tint = look.Tint;
    }

    private void SetTint(Colour tint)
    {
        if (Graphic is { } graphic) graphic.Tint = tint;
    }
}

public enum ControlState
{
    Normal,
    Hovered,
    Pressed,
    Disabled,
}

/// <summary>The look of a control's graphic in one of its states.</summary>
[Authored]
public sealed class ControlLook
{
    /// <summary>Multiplied with the graphic's own colour.</summary>
    public Colour Tint = Colour.White;

    /// <summary>Shown in place of the image's own sprite, where there is one.</summary>
    public Sprite? Sprite;
}
