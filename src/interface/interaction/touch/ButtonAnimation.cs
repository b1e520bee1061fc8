using System.Numerics;
using Corvane.Kelvar.UI;
using CV.Engine;
using Stage;
using Stage.Tweens;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Lets a button answer a press, and hands the press on to what lies above it. Offered to stories.</summary>
public class ButtonAnimation : ScriptBehaviour, IDownHandler, IUpHandler, IEnterHandler, IExitHandler, IClickHandler
{
    private const float ScaleTime = 0.1f;

    private Vector3 _initialScale;
    private bool _pressed;
    private Tween _scaling, _wobble;

    public AnimationType Animation;

    public bool PlayClickSound = true;

    public bool PlaySoundOnNonInteractable = true;

    /// <summary>A sound event in place of the ordinary one.</summary>
    public string ClickSoundOverride = "";

    private Button? Button => SceneObject.Get<Button>();

    private float Growth => Animation switch { AnimationType.Expand => 1.03f, AnimationType.ExpandBig => 1.2f, _ => 1 };

    public void OnPointerDown(PointerData data)
    {
        if (Button is not { IsInteractable: false })
        {
            _pressed = true;
            Grow();
        }

        PointerEvents.SendUp<IDownHandler>(Transform.Parent?.SceneObject, data, static (handler, data) => handler.OnPointerDown(data));
    }

    public void OnPointerUp(PointerData data)
    {
        if (_pressed) Shrink();
        _pressed = false;
        PointerEvents.SendUp<IUpHandler>(Transform.Parent?.SceneObject, data, static (handler, data) => handler.OnPointerUp(data));
    }

    /// <summary>
    /// Grows the button again when the pressed pointer comes back. Objects above hear of enter and exit without being told here.
    /// </summary>
    public void OnPointerEnter(PointerData data)
    {
        if (_pressed) Grow();
    }

    public void OnPointerExit(PointerData data)
    {
        if (_pressed) Shrink();
    }

    public void OnPointerClick(PointerData data)
    {
        if (PlayClickSound && (PlaySoundOnNonInteractable || Button is { Interactable: true }))
            CVAudioManager.PostEvent(ClickSoundOverride.Length > 0 ? ClickSoundOverride : CVWidget.cSoundEventClickDefault);
        if (Animation == AnimationType.None) return;
        if (_wobble.IsActive)
        {
            _wobble.Rewind();
            _wobble.Kill();
        }

        if (Animation == AnimationType.Wobble) Wobble();
        PointerEvents.SendUp<IClickHandler>(Transform.Parent?.SceneObject, data, static (handler, data) => handler.OnPointerClick(data));
    }

    protected override void WhenWoken() => _initialScale = Transform.LocalScale;

    /// <summary>An object that went away while it was pressed comes back as it was.</summary>
    protected override void WhenDisabled()
    {
        _scaling.Kill();
        _pressed = false;
        if (Growth != 1) Transform.LocalScale = _initialScale;
    }

    private void Grow()
    {
        if (Growth != 1 && !_scaling.IsActive) Scale(_initialScale * new Vector3(Growth, Growth, 1));
    }

    /// <summary>Brings the button back to its first size, also where it has only begun to grow.</summary>
    private void Shrink()
    {
        if (Growth == 1 || !_scaling.IsActive && Transform.LocalScale.X == _initialScale.X) return;
        _scaling.Kill();
        Scale(_initialScale);
    }

    private void Scale(Vector3 to) => _scaling = Tween.To(Transform, Properties.LocalScale, to, ScaleTime).With(Ease.OutCubic).InRealTime();

    private void Wobble()
    {
        Quaternion before = Transform.LocalRotation;
        _wobble = Tween.Sequence().InRealTime()
            .Append(Turn(Rotation.FromEuler(new(0, 0, 2)), 0.15f, Ease.OutCubic))
            .Append(Turn(Rotation.FromEuler(new(0, 0, -2)), 0.3f, Ease.InOutCubic))
            .Append(Turn(Quaternion.Identity, 0.15f, Ease.InOutCubic))
            .Append(Turn(before, 0.1f, Ease.InOutCubic));
    }

    private Tween Turn(Quaternion to, float duration, Ease ease) => Tween.To(Transform, Properties.LocalRotation, to, duration).With(ease);

    public enum AnimationType
    {
        None = 0,
        Wobble = 1,
        Expand = 2,
        ExpandBig = 3,
    }
}
