using System.Numerics;
using CV.Core;
using Stage;
using Stage.Drawing;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Keeps an element of the screen at something in the world. It runs late, so that it follows the cameras of the same frame.</summary>
[FrameOrder(1000)]
public class WorldSpaceUI : ScriptBehaviour, IScriptInspectable
{
    private const float SameOffset = 1e-10f;

    /// <summary>An element without a visible target waits so far outside. Its colours and its size may be under way.</summary>
    private static readonly Vector2 _outOfSight = new(1e5f);

    private static readonly ScriptMembers<WorldSpaceUI> _members = new ScriptMembers<WorldSpaceUI>()
        .Settable("dirty", element => element.Dirty, (element, dirty) => element.Dirty = dirty)
        .Kept("offset", element => new Vector2GetterSetter(() => element.Offset, offset => element.Offset = offset, "UX"))
        .Settable("target", element => element.Target, (element, target) => element.Target = target);

    private SceneObject? _target;
    private Vector2 _offset;
    private Canvas? _canvas;
    private object?[]? _kept;
    private IScriptInspectable? _cachedInspector;

    [Authored]
    public SceneObject? Target
    {
        get => _target;
        set
        {
            if (_target == value) return;
            _target = value;
            Dirty = true;
        }
    }

    /// <summary>From the target's point on the screen, in units of the canvas.</summary>
    [Authored]
    public Vector2 Offset
    {
        get => _offset;
        set
        {
            if (Vector2.DistanceSquared(_offset, value) < SameOffset) return;
            _offset = value;
            Dirty = true;
        }
    }

    /// <summary>The outermost one.</summary>
    public Canvas? Canvas => _canvas is { IsAlive: true } ? _canvas : _canvas = SceneObject.GetAbove<Canvas>(includeInactive: true)?.Root;

    /// <summary>Whether the element follows. Only scripts stop it.</summary>
    public bool Dirty { get; set; }

    public virtual void UpdatePosition()
    {
        if (Canvas is not { } canvas || Transform.Parent is not RectTransform parent) return;
        Camera? world = Camera.Main, seenBy = canvas.Mode == CanvasMode.Overlay ? null : canvas.Camera;
        Vector3 point = _target is { IsAlive: true } && world is not null ? world.WorldToScreen(_target.Transform.Position) : default;
        bool isSeen = point.Z > 0 && ScreenPoints.TryToWorld(parent, new Vector2(point.X, point.Y), seenBy, out point);
        Vector3 offset = canvas.Transform.ToWorldPoint(new Vector3(isSeen ? _offset : _outOfSight, 0)) - canvas.Transform.Position;
        Transform.Position = isSeen ? point + offset : canvas.Transform.Position + offset;
    }

    public virtual bool ScriptTryGet(object? key, out object? result)
    {
        if (_members.TryGet(this, ref _kept, key, out result)) return true;
        _cachedInspector ??= ScriptInspectors.Get(this);
        return _cachedInspector is not null && _cachedInspector.ScriptTryGet(key, out result);
    }

    protected override void WhenWoken() => Dirty = true;

    protected override void AfterFrame()
    {
        if (Dirty) UpdatePosition();
    }
}
