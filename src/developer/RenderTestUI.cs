/*
 * Drives a viewer for models from touch, a slider, a toggle and buttons. WhenWoken connects the
 * controls and the panel's drag events to the methods here, so the fields it uses must be set
 * before the object wakes. Zooming goes through the slider, whose change handler sets the camera.
 * Tweens do the slower changes, and the flags keep drags, automatic turning and further switches
 * from interfering until the tweens complete.
 */
using System.Collections.Generic;
using System.Numerics;
using Stage;
using Stage.Animation;
using Stage.Drawing;
using Stage.Tweens;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// Shows models in the light of stories. One finger spins them, two zoom, more move them; controls switch between characters and between
/// two lights. Offered to developers' scenes.
/// </summary>
public class RenderTestUI : ScriptBehaviour
{
    private const float FadeTime = 3, ResetTime = 1.2f, WidestFov = 41;

    public Camera? Cam;

    /// <summary>The object that is spun and moved, with the models.</summary>
    public Transform? ModelRoot;

    /// <summary>The models, of which one is seen at a time, at first the first.</summary>
    public List<SceneObject> Characters = [];

    public RenderTestPanel? Panel;

    /// <summary>Where the models may be moved to.</summary>
    public Bounds MoveBounds;

    /// <summary>In degrees for each pixel, as the speed of zooming.</summary>
    public float RotateSpeed = 0.6f;

    /// <summary>In degrees a second.</summary>
    public float AutoRotateSpeed = 20;

    /// <summary>
    /// World units for each pixel: a drag of 100 pixels moves the model by 1.
    /// </summary>
    public float PanSpeed = 0.01f;
    public float ZoomSpeed = 0.015f;
    public float MinFov = 18;
    public float MaxFov = WidestFov;

    public Slider? FovSlider;
    public Toggle? AutoRotateToggle;

    /// <summary>One for each character.</summary>
    public List<Button> CharacterButtons = [];

    public CanvasGroup? ScreenFade;

    /// <summary>Has the triggers "ToScene1" and "ToScene2".</summary>
    public Animator? MainLightAnimator;

    public Light? Scene2FillLight;
    public CanvasGroup? Scene1Backdrop;
    public CanvasGroup? Scene2Backdrop;

    /// <summary>
    /// The first two are true while a reset tween runs, the last while the lights fade. Each is
    /// cleared by the completion of its tween.
    /// </summary>
    private bool panDisabled, spinDisabled, autoRotate, transitioningScene;
    private Vector3 startPosition, startRotation;
    /// <summary>
    /// Both start at 0, so the content must begin with the first light and the first model showing.
    /// </summary>
    private int scene, character;

    /// <summary>
    /// Dragging is ignored until the tween ends, since it would write the same position. A second
    /// call meanwhile does nothing.
    /// </summary>
    public void ResetPan()
    {
        if (panDisabled) return;
        panDisabled = true;
        Tween.To(ModelRoot, Properties.Position, startPosition, ResetTime).With(Ease.InOutQuad).WhenCompleted(() => panDisabled = false);
    }

    /// <summary>
    /// Holds back the automatic turning of EachFrame, which would otherwise work against the tween.
    /// </summary>
    public void ResetSpin()
    {
        if (spinDisabled) return;
        spinDisabled = true;
        Tween.To(ModelRoot, Properties.LocalRotation, Rotation.FromEuler(startRotation), ResetTime).With(Ease.InOutQuad)
            .WhenCompleted(() => spinDisabled = false);
    }

    /// <summary>
    /// Moves the slider and not the camera, so that the two stay in step.
    /// </summary>
    public void ResetZoom() => Tween.To(FovSlider, Properties.SliderValue, WidestFov, ResetTime).With(Ease.InOutQuad);

    public void ToScene1()
    {
        if (!BeginTransition(0)) return;
        Show(Scene1Backdrop);
        Hide(Scene2Backdrop);
        // The light goes out only after it has faded to 0; sooner would show as a jump. Only then
        // is the next switch allowed.
        Tween.To(Scene2FillLight, Properties.LightIntensity, 0, FadeTime).With(Ease.Linear).WhenCompleted(() =>
        {
            Scene2FillLight!.SceneObject.SetActive(false);
            transitioningScene = false;
        });
    }

    public void ToScene2()
    {
        if (!BeginTransition(1)) return;
        Show(Scene2Backdrop);
        Hide(Scene1Backdrop);
        // Made active at zero intensity first, so that the light grows from darkness to 0.25.
        Scene2FillLight!.SceneObject.SetActive(true);
        Scene2FillLight.Intensity = 0;
        Tween.To(Scene2FillLight, Properties.LightIntensity, 0.25f, FadeTime).With(Ease.Linear).WhenCompleted(() => transitioningScene = false);
    }

    protected override void WhenWoken()
    {
        Panel!.onDragSingle += Spin;
        Panel.onDragMultiple += ZoomOrPan;
        FovSlider!.OnChange.Add(fov => Cam!.FieldOfView = fov);
        AutoRotateToggle!.OnChange.Add(isOn => autoRotate = isOn);
        for (int i = 0; i < CharacterButtons.Count; i++)
        {
            // A copy for each turn of the loop: handlers sharing i would all see its last value,
            // the number of buttons.
            int index = i;
            CharacterButtons[i].OnClick.Add(() => ChooseCharacter(index));
        }

        (startPosition, startRotation) = (ModelRoot!.Position, Rotation.ToEuler(ModelRoot.LocalRotation));
        // The cover starts opaque and clears in 1.5 seconds, after which Hide makes it inactive.
        ScreenFade!.Alpha = 1;
        ScreenFade.SceneObject.SetActive(true);
        Hide(ScreenFade, 1.5f);
    }

    protected override void EachFrame()
    {
        // Scaled by the frame's time: at 20 degrees a second, a frame of 0.05 s turns by 1 degree.
        if (autoRotate && !spinDisabled) ModelRoot!.Turn(new Vector3(0, AutoRotateSpeed * Time.Delta, 0));
    }

    /// <summary>
    /// Touching the model ends the automatic turning, and the toggle is set to show that. A drag of
    /// 10 pixels in X turns by -6 degrees.
    /// </summary>
    private void Spin(PointerData data)
    {
        autoRotate = false;
        AutoRotateToggle!.Value = false;
        ModelRoot!.Turn(new Vector3(0, -RotateSpeed * data.Delta.X, 0));
    }

    private void ZoomOrPan(int fingers, PointerData data)
    {
        if (fingers == 2)
        {
            // A delta of 100 pixels in Y changes 30 degrees to 28.5; the result stays between
            // MinFov and MaxFov.
            FovSlider!.Value = float.Clamp(Cam!.FieldOfView - data.Delta.Y * ZoomSpeed, MinFov, MaxFov);
            return;
        }

        if (panDisabled) return;
        Transform view = Cam!.Transform;
        // Without its height the view direction keeps the drag level, and normalizing keeps the
        // speed the same however far the camera is tilted.
        Vector3 away = (view.Forward with { Y = 0 }).Normalized();
        Vector3 moved = ModelRoot!.Position + (away * data.Delta.Y + view.Right * data.Delta.X) * PanSpeed;
        ModelRoot.Position = Vector3.Clamp(moved, MoveBounds.Min, MoveBounds.Max);
    }

    /// <summary>
    /// The index must be valid in Characters too. The chosen button is locked even where the choice
    /// doesn't change.
    /// </summary>
    private void ChooseCharacter(int index)
    {
        for (int i = 0; i < CharacterButtons.Count; i++) CharacterButtons[i].Interactable = i != index;
        if (index == character) return;
        (Transform old, Transform next) = (Characters[character].Transform, Characters[index].Transform);
        character = index;
        // Going back quickly can meet a model that is still shrinking; that tween would end by
        // making the newly chosen model inactive.
        Tween.Of(old).Kill();
        Tween.Of(next).Kill();
        Tween.To(old, Properties.LocalScale, new Vector3(0.01f), 0.2f).With(Ease.Linear).WhenCompleted(() => old.SceneObject.SetActive(false));
        // Starts small and flat, then springs up to full size.
        next.LocalScale = new Vector3(0.05f, 0.01f, 0.05f);
        next.SceneObject.SetActive(true);
        Tween.To(next, Properties.LocalScale, Vector3.One, 0.7f).With(Ease.OutElastic, 0.01f, 0.6f);
    }

    /// <summary>
    /// Refuses while a fade runs or where that scene is already shown. After true, the caller must
    /// clear transitioningScene when its fade ends.
    /// </summary>
    private bool BeginTransition(int to)
    {
        if (transitioningScene || scene == to) return false;
        (transitioningScene, scene) = (true, to);
        MainLightAnimator!.SetTrigger(to == 0 ? "ToScene1" : "ToScene2");
        return true;
    }

    private static void Show(CanvasGroup? backdrop)
    {
        backdrop!.SceneObject.SetActive(true);
        backdrop.Alpha = 0;
        Tween.To(backdrop, Properties.GroupAlpha, 1, FadeTime).With(Ease.Linear);
    }

    private static void Hide(CanvasGroup? group, float time = FadeTime) =>
        Tween.To(group, Properties.GroupAlpha, 0, time).With(Ease.Linear).WhenCompleted(() => group!.SceneObject.SetActive(false));
}
