using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Stage.Drawing;
using Stage.Tweens;

namespace Stage.Animation;

/// <summary>
/// Gives its camera the view of the virtual camera that goes before all others, and blends when that changes. Its first view is a cut.
/// While there is no virtual camera it leaves its own alone.
/// </summary>
public sealed class CameraBrain : Behaviour, IMover
{
    /// <summary>Frame times are rounded.</summary>
    private const float Tolerance = 1e-5f;

    /// <summary>The ease of each blend style, by the style's number. Content can write any number: others blend evenly.</summary>
    private static readonly Ease[] _eases =
        [Ease.Linear, Ease.InOutSine, Ease.InSine, Ease.OutSine, Ease.InCubic, Ease.OutCubic, Ease.Linear, Ease.Linear];

    private static readonly List<CameraBrain> _on = [];

    private VirtualCamera? _live;

    /// <summary>The start of a blend: a camera that may still move, or else the view where another blend was broken off.</summary>
    private VirtualCamera? _from;
    private CameraView _fromView;
    private CameraView _view;
    private float _blended;
    private float _blendLength;

    /// <summary>The view that a timeline asks for in this frame.</summary>
    private (VirtualCamera? From, VirtualCamera To, float Share)? _shot;

    [Authored]
    public BlendStyle BlendStyle { get => IsAlive ? field : default; set => Set(ref field, value); } = BlendStyle.EaseInOut;

    /// <summary>In seconds.</summary>
    [Authored]
    public float BlendTime { get => IsAlive ? field : 0; set => Set(ref field, value); } = 2;

    /// <summary>The way of the style "Custom", from 0 to 1.</summary>
    [Authored]
    public Curve CustomBlend { get; set; } = Curve.Straight(0, 0, 1, 1);

    public bool IsBlending { get; private set; }

    /// <summary>During a blend both cameras are live.</summary>
    public bool IsLive(VirtualCamera camera) => ReferenceEquals(_live, camera) || IsBlending && ReferenceEquals(_from, camera);

    internal static bool IsLiveAnywhere(VirtualCamera camera) => _on.Exists(brain => brain.IsLive(camera));

    /// <summary>Shows a camera, or two that mix, for this frame. The share of time becomes one of the way, as in any blend.</summary>
    internal void Take(VirtualCamera? from, VirtualCamera to, float share) => _shot = (from, to, share);

    void IMover.Move()
    {
        if (_shot is { } shot) Follow(shot.From, shot.To, shot.Share);
        else Choose(VirtualCamera.First);
        _shot = null;
        if (_live is null || SceneObject.Get<Camera>() is not { } camera) return;
        (camera.Transform.Position, camera.Transform.Rotation, camera.FieldOfView) = (_view.Position, _view.Rotation, _view.FieldOfView);
    }

    protected override void WhenEnabled()
    {
        _on.Add(this);
        Engine.Current.Movers.Add(MoveOrder.Cameras, this);
    }

    protected override void WhenDisabled()
    {
        _on.Remove(this);
        Engine.Current.Movers.Remove(MoveOrder.Cameras, this);
        (_live, _from, IsBlending) = (null, null, false);
    }

    private void Follow(VirtualCamera? from, VirtualCamera to, float share)
    {
        (_live, _from, IsBlending) = (to, from, from is not null);
        _view = from is null ? to.View : CameraView.Mix(from.View, to.View, ShareOf(share));
    }

    private void Choose(VirtualCamera? next)
    {
        if (ReferenceEquals(next, _live)) _blended += Time.Delta;
        else BeginBlend(next);
        if (next is null) return;
        if (_blended >= _blendLength - Tolerance) (_from, IsBlending) = (null, false);
        if (_from is { IsAlive: true }) _fromView = _from.View;
        _view = IsBlending ? CameraView.Mix(_fromView, next.View, ShareOf(_blended / _blendLength)) : next.View;
    }

    private void BeginBlend(VirtualCamera? next)
    {
        bool isCut = _live is null || next is null || BlendStyle == BlendStyle.Cut;
        (_blended, _blendLength) = (0, isCut ? 0 : BlendTime);
        (_from, _fromView) = (IsBlending ? null : _live, _view);
        (_live, IsBlending) = (next, _blendLength > 0);
    }

    private float ShareOf(float time) =>
        BlendStyle == BlendStyle.Custom ? CustomBlend.Evaluate(time) : (float)_eases.ElementAtOrDefault((int)BlendStyle).At(time);

    private void Set<T>(ref T field, T value)
    {
        if (IsAlive) field = value;
    }
}

/// <summary>How a camera gets from one view to the next.</summary>
public enum BlendStyle
{
    Cut,
    EaseInOut,
    EaseIn,
    EaseOut,
    /// <summary>Begins very slowly.</summary>
    HardIn,
    /// <summary>Ends very slowly.</summary>
    HardOut,
    Linear,
    /// <summary>Along a curve of its own.</summary>
    Custom,
}

/// <summary>A camera's place, direction and field of view.</summary>
internal readonly record struct CameraView(Vector3 Position, Quaternion Rotation, float FieldOfView)
{
    public static CameraView Mix(CameraView from, CameraView to, float share) => new(
        Vector3.Lerp(from.Position, to.Position, share),
        Stage.Rotation.SlerpUnclamped(from.Rotation, to.Rotation, share),
        float.Lerp(from.FieldOfView, to.FieldOfView, share));
}
