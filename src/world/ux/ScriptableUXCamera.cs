using System;
using System.Numerics;
using CV.Core;
using CV.Ivra;
using Stage;
using Stage.Animation;
using Stage.Device;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>
/// Lets scripts move a camera. It takes the place that they give it, or follows what else moves it. Its parent rests at the origin.
/// </summary>
public partial class ScriptableUXCamera : ScriptBehaviour, IScriptInspectable, IEpisodePicture
{
    private const float _minAspect = 1.3333f;
    private const float _maxAspect = 1.7777f;

    /// <summary>The narrowest and the widest view. Beyond them a camera shows nothing. Scripts still read what they set.</summary>
    private const float NarrowestView = 0.01f, WidestView = 179;

    private static readonly ScriptMembers<ScriptableUXCamera> _members = AddSpotlight(new ScriptMembers<ScriptableUXCamera>())
        .Value("camera", it => it.Camera)
        .Kept("enabled", it => it.Camera.Expose(camera => camera.Enabled, (camera, on) => camera.Enabled = on))
        .Value("transform", it => it.Transform)
        .Value("offset", it => it.Offset)
        .Value("home", it => it.HomeTransform)
        .Value("position", it => it.Position)
        .Value("rotation", it => it.Rotation)
        .Value("fov", it => it.FOV)
        .Settable("hfov", it => it.HFOV, (it, angle) => it.HFOV = angle)
        .Value("aspect", it => it.Aspect)
        .Value("attached", it => it.Attached)
        .Settable("home_object", it => it.HomeObject, (it, home) => it.HomeObject = home)
        .Settable("cinematic", it => it.Cinematic, (it, cinematic) => it.Cinematic = cinematic)
        .Value("editor_scene_view_transform", it => it.SceneViewTransform)
        .Function("calculate_aspect_fov", it => it.CalculateAspectFov)
        .Function("screen_to_world", it => it.ScreenToWorld)
        .Function("world_to_screen", it => it.WorldToScreen)
        .Function("enable_post_processing", it => it.EnablePostProcessing)
        .Function("disable_post_processing", it => it.DisablePostProcessing)
        .Function("set_post_processing", it => it.SetPostProcessing);

    /// <summary>The camera on the same object, unless another one is given.</summary>
    [Authored]
    public Camera? Camera;

    /// <summary>Where the camera is at home.</summary>
    [Authored]
    public SceneObject? HomeObject;

    private object?[]? _kept;
    private BehaviourInspector? _inspector;

    /// <summary>How wide the view was before the episode's first cinematic.</summary>
    private FixedPointNumber? _fieldOfView;
    private bool _isOtherEpisode;

    private CameraBrain? _brain;
    private TimelinePlayer? _cinematic;
    private float _writtenView;
    private bool _dirty;

    /// <summary>The place that scripts give the camera, and what it sees of the world from there.</summary>
    public new ScriptCameraTransform Transform { get; } = new() { Scope = "UX" };

    /// <summary>Is added to <see cref="Transform"/>.</summary>
    public ScriptCameraTransform Offset { get; } = new(FVector3.Zero, FVector3.Zero, FixedPointNumber.Zero) { Scope = "UX" };

    public ScriptCameraTransform HomeTransform { get; } = new() { Scope = "UX" };

    /// <summary>Whether the camera goes where its home goes.</summary>
    public VarValue<bool> Attached { get; } = new(false, "UX");

    public ScriptVector3 Position => Transform.Position;

    public ScriptVector3 Rotation => Transform.Rotation;

    /// <summary>From the lower to the upper edge of the picture, in degrees.</summary>
    public IBindableValue<FixedPointNumber> FOV => Transform.FOV;

    /// <summary>From side to side.</summary>
    public FixedPointNumber HFOV
    {
        get => (FixedPointNumber)EngineExtensions.VFOVtoHFOV((float)FOV.Get(), (float)Aspect);
        set => FOV.Set((FixedPointNumber)EngineExtensions.HFOVtoVFOV((float)value, (float)Aspect));
    }

    /// <summary>Width by height.</summary>
    public FixedPointNumber Aspect => (FixedPointNumber)(Camera is { IsAlive: true } camera ? camera.Aspect : 1);

    public FTransform SceneViewTransform => Transform.Get();

    /// <summary>The brain that lets virtual cameras move this one. Null where it has none.</summary>
    public CameraBrain? Brain => _brain is { IsAlive: true }
        ? _brain
        : _brain = Camera is { IsAlive: true } camera ? camera.SceneObject.Get<CameraBrain>() : null;

    /// <summary>The timeline that the camera takes part in. Setting one shows it, and setting null ends it.</summary>
    public TimelinePlayer? Cinematic
    {
        get => _cinematic is { IsAlive: true } ? _cinematic : null;
        set
        {
            TimelinePlayer? current = Cinematic;
            if (value is not { IsAlive: true, Timeline: { } timeline })
            {
                current?.SceneObject.SetActive(false);
                _cinematic = null;
                if (Camera is { IsAlive: true }) ExitCinematicMode();
                return;
            }
            if (value == current) return;
            _cinematic = value;
            if (Brain is { } brain)
            {
                EnterCinematicMode();
                foreach (TimelineTrack track in timeline.Tracks)
                {
                    if (track is CameraTrack) value.SetBinding(track, brain);
                }
            }
            value.SceneObject.SetActive(true);
        }
    }

    /// <summary>Leaves the camera to virtual ones.</summary>
    public void EnterCinematicMode()
    {
        if (_isOtherEpisode && Brain is not { Enabled: true }) (_fieldOfView, _isOtherEpisode) = (null, false);
        _fieldOfView ??= FOV.Get();
        if (Brain is { } brain) brain.Enabled = true;
    }

    /// <summary>The view is again as wide as before the episode's first cinematic.</summary>
    public void ExitCinematicMode()
    {
        if (Brain is { } brain) brain.Enabled = false;
        if (_fieldOfView is { } before) FOV.Set(before);
        if (Camera is { IsAlive: true } camera) camera.Near = 0.01f;
        _dirty = true;
    }

    /// <summary>A cinematic that is going on ends with its timeline, and needs the view until then.</summary>
    void IEpisodePicture.Restore() => _isOtherEpisode = true;

    /// <summary>Takes over where the camera is.</summary>
    /// <param name="setHomeValues">Makes that its home.</param>
    public void Refresh(bool setHomeValues = false)
    {
        Transform place = Camera!.Transform;
        Transform.Position.Set(place.Position.ToFVector3());
        Transform.Rotation.Set(place.EulerAngles.ToFVector3());
        FOV.Set((FixedPointNumber)Camera.FieldOfView);
        if (setHomeValues) HomeTransform.Set(Transform.Get());
    }

    /// <summary>The narrower angle for wide screens, and the wider one for those of old.</summary>
    public FixedPointNumber CalculateAspectFov(float minFov, float maxFov)
    {
        float aspect = Screen.Width / (float)Screen.Height;
        float share = Math.Clamp((aspect - _minAspect) / (_maxAspect - _minAspect), 0, 1);
        return (FixedPointNumber)(maxFov + (minFov - maxFov) * share);
    }

    /// <param name="screen">In pixels. What is found has its depth as z.</param>
    public FVector3 ScreenToWorld(FVector3 screen)
    {
        Ray ray = Camera!.ScreenRay(new Vector2((float)screen.x, (float)screen.y));
        float distance = ray.Direction.Z == 0 ? 0 : ((float)screen.z - ray.Origin.Z) / ray.Direction.Z;
        return ray.At(distance).ToFVector3();
    }

    /// <summary>In pixels, with the distance as z.</summary>
    public FVector3 WorldToScreen(FVector3 world) => Camera!.WorldToScreen(world.ToVector3()).ToFVector3();

    public void EnablePostProcessing() => SetPostProcessing(true);

    public void DisablePostProcessing() => SetPostProcessing(false);

    public void SetPostProcessing(bool enabled) => throw new NotImplementedException();

    public virtual bool ScriptTryGet(object? key, out object? result) =>
        _members.TryGet(this, ref _kept, key, out result)
        || (_inspector ??= new BehaviourInspector(this)).ScriptTryGet(key, out result)
        || Camera.AsScriptInspectable() is { } camera && camera.ScriptTryGet(key, out result);

    protected override void WhenStarted()
    {
        if (Camera is not { IsAlive: true }) Camera = SceneObject.Get<Camera>() ?? throw new InvalidOperationException("Camera is null");
        Refresh();
        Transform.OnChange.Add(MarkDirty);
        Offset.OnChange.Add(MarkDirty);
    }

    /// <summary>Behind the stories, which have said by then how they look at a picture of another shape: it doesn't wait for the next frame.</summary>
    protected override void WhenEnabled() => ScreenUtility.RegisterScreenEvents(WriteChanges, invokeNow: false, forceFirst: true);

    protected override void WhenDisabled() => ScreenUtility.UnScreenEvents(WriteChanges);

    protected override void EachFrame()
    {
        if (_cinematic is { IsAlive: false }) Cinematic = null;
        if (Camera is not { IsAlive: true } camera) return;
        if (HomeObject is { IsAlive: true } home)
        {
            HomeTransform.Position.Set(home.Transform.Position.ToFVector3());
            HomeTransform.Rotation.Set(home.Transform.EulerAngles.ToFVector3());
            if (Attached.Get() && Brain is not { Enabled: true })
            {
                Transform.Position.Set(HomeTransform.Position.Get());
                Transform.Rotation.Set(HomeTransform.Rotation.Get());
            }
        }

        if (_dirty) WriteChanges();
        else if (camera.Transform.HasChanged)
        {
            Read(camera);
            _dirty = camera.Transform.HasChanged = false;
        }
    }

    private void WriteChanges()
    {
        if (!_dirty || Camera is not { IsAlive: true } camera) return;
        Write(camera);
        _dirty = camera.Transform.HasChanged = false;
    }

    private void Write(Camera camera)
    {
        Vector3 angles = Rotation.Get().ToVector3();
        camera.Transform.LocalPosition =
            Position.Get().ToVector3() + Vector3.Transform(Offset.Position.Get().ToVector3(), Stage.Rotation.FromEuler(angles));
        camera.Transform.LocalEulerAngles = angles + Offset.Rotation.Get().ToVector3();
        camera.FieldOfView = _writtenView = Math.Clamp((float)(FOV.Get() + Offset.FOV.Get()), NarrowestView, WidestView);
    }

    /// <summary>Something else has moved the camera.</summary>
    private void Read(Camera camera)
    {
        bool isView = camera.FieldOfView != _writtenView;
        FixedPointNumber view = isView ? (FixedPointNumber)camera.FieldOfView - Offset.FOV.Get() : FOV.Get();
        Transform.Set(new FTransform(
            camera.Transform.LocalPosition.ToFVector3() - Offset.Position.Get(),
            camera.Transform.LocalEulerAngles.ToFVector3() - Offset.Rotation.Get(),
            new FVector3(view, FixedPointNumber.One, FixedPointNumber.One)));
    }

    private void MarkDirty() => _dirty = true;
}

/// <summary>A place for a camera. How wide its view is stands in for the scale.</summary>
public class ScriptCameraTransform : ScriptTransform
{
    private static readonly ScriptMembers<ScriptCameraTransform> _members = new ScriptMembers<ScriptCameraTransform>()
        .Value("fov", it => it.FOV);

    public ScriptCameraTransform() : this(FVector3.Zero, FVector3.Zero, FixedPointNumber.One)
    {
    }

    /// <param name="fov">In degrees.</param>
    public ScriptCameraTransform(IVector3 position, IVector3 rotation, FixedPointNumber fov)
        : base(position, rotation, new FVector3(fov, FixedPointNumber.Zero, FixedPointNumber.Zero))
    {
    }

    public IBindableValue<FixedPointNumber> FOV => Scale.x;

    public override FTransform Get() => new(Position, Rotation, new FVector3(FOV.Get(), FixedPointNumber.One, FixedPointNumber.One));

    public override bool ScriptTryGet(object? key, out object? result) =>
        _members.TryGet(this, key, out result) || base.ScriptTryGet(key, out result);
}
