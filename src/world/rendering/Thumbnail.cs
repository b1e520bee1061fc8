using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using Stage;
using Stage.Animation;
using Stage.Drawing;
using Stage.Physics;
using Bounds = Stage.Bounds;

namespace CV.Praxel;

/// <summary>A small picture of a model for a screen: a still one, or one that is drawn anew in each frame.</summary>
public class Thumbnail
{
    private const float PlainFieldOfView = 45;

    private readonly string? _assetKey;
    private readonly int _width, _height;
    private readonly List<Renderer> _renderers = [];
    private readonly List<Collider> _colliders = [];
    private Operation? _load;
    private Texture? _texture;

    public Thumbnail(string? assetKey, int width, int height, bool isStatic) => (_assetKey, _width, _height, IsStatic) = (assetKey, width, height, isStatic);

    /// <param name="protoUx">Says how the model is shown, which gets a shown object of its own.</param>
    public Thumbnail(ProtoUX protoUx, int width, int height, bool isStatic) => (ProtoUX, _width, _height, IsStatic) = (protoUx, width, height, isStatic);

    /// <summary>The model is there, or has failed to come.</summary>
    public Action? OnLoadComplete { get; set; }

    /// <summary>The first picture is there.</summary>
    public Action? OnRendered { get; set; }

    public ThumbStatus Status { get; set; }

    public ThumbnailCamera? ThumbnailCamera { get; set; }

    /// <summary>How much farther away than its offset the model may have to be before it moves; below 0 it never does.</summary>
    public float ZoomOutThreshold { get; set => Zoom(field = value); } = -1;

    /// <summary>How much nearer than its offset the model may have to be before it moves; below 0 it never does.</summary>
    public float ZoomInThreshold { get; set => Zoom(field = value); } = -1;

    public ThumbCalculateOffset CalculateOffset
    {
        get;
        set
        {
            field = value;
            if (Instantiated is not { IsAlive: true } model) return;
            model.Transform.Position = Vector3.Zero;
            model.Transform.Position = CalculatePositionOffset(FieldOfView);
        }
    }

    /// <summary>Where the model is put, seen from the camera.</summary>
    public Vector3 Offset
    {
        get;
        set
        {
            field = value;
            if (Instantiated is { IsAlive: true } model) model.Transform.Position = value;
        }
    }

    public ProtoUX? ProtoUX { get; }

    public bool IsStatic { get; }

    /// <summary>The model while it is there.</summary>
    public SceneObject? Instantiated { get; private set; }

    public ScriptableUXObject? UXObject { get; private set; }

    public bool IsRendered { get; private set; }

    public Texture? Texture => _texture;

    /// <summary>In degrees.</summary>
    public float FieldOfView => ThumbnailCamera?.ThumbCam is { IsAlive: true } camera ? camera.FieldOfView : PlainFieldOfView;

    /// <summary>The models are seen by no other camera.</summary>
    public bool SetVisible
    {
        set
        {
            foreach (Renderer renderer in _renderers) renderer.Enabled = value;
        }
    }

    /// <summary>The box around all boxes, and the mean of their centres. False where there are none.</summary>
    public static bool CalculateMeshInfo(IEnumerable<Bounds>? bounds, out Vector3 centre, out Vector3 extents, out Vector3 meanCentre)
    {
        (centre, extents, meanCentre) = (default, default, default);
        Bounds[] boxes = [.. bounds ?? []];
        if (boxes.Length == 0) return false;
        Vector3 min = boxes.Aggregate(new Vector3(float.MaxValue), static (min, box) => Vector3.Min(min, box.Min));
        Vector3 max = boxes.Aggregate(new Vector3(float.MinValue), static (max, box) => Vector3.Max(max, box.Max));
        (centre, extents) = ((min + max) / 2, (max - min) / 2);
        meanCentre = boxes.Aggregate(Vector3.Zero, static (sum, box) => sum + box.Centre) / boxes.Length;
        return true;
    }

    public static IEnumerable<Bounds> GetBounds(IEnumerable<Collider?> colliders) =>
        colliders.Where(static it => it is { IsAlive: true }).Select(static it => it!.Bounds);

    public static IEnumerable<Bounds> GetBounds(IEnumerable<Renderer?> renderers) =>
        renderers.Where(static it => it is { IsAlive: true }).Select(static it => it!.Bounds);

    /// <summary>Begins to load the model.</summary>
    public void Initialize()
    {
        _texture = IsStatic ? new Texture(_width, _height) : new RenderTarget(_width, _height, 16);
        Status = ThumbStatus.Loading;
        if (ProtoUX is { } proto)
        {
            UXObject = proto.Instantiate(null, null, GameManager.UX?.Manager, null) as ScriptableUXObject;
            if (UXObject is not { } shown) Complete(null);
            else if (shown.Started) CompleteUX();
            else shown.OnStart += CompleteUX;
        }
        else if (string.IsNullOrEmpty(_assetKey))
        {
            Complete(null);
        }
        else
        {
            _load = AddressablesManager.LoadAssetAsync<SceneObject>(_assetKey, load =>
            {
                // The thumbnail may have been given up meanwhile.
                if (Status == ThumbStatus.Loading) Complete(load.Result?.Copy());
            });
        }
    }

    /// <summary>Draws the model, if its time has come.</summary>
    public void Render()
    {
        if (Status != ThumbStatus.Ready || ThumbnailCamera?.ThumbCam is not { IsAlive: true } camera || IsStatic && IsRendered) return;
        RenderTarget target = _texture as RenderTarget ?? RenderTarget.Take(_width, _height, 16);
        SetVisible = true;
        camera.Target = target;
        camera.ResetAspect();
        camera.Draw();
        camera.Target = null;
        SetVisible = false;
        if (IsStatic)
        {
            target.CopyTo(_texture!);
            target.GiveBack();
            DropModel();
            Status = ThumbStatus.Done;
        }

        if (IsRendered) return;
        IsRendered = true;
        Guarded.Raise(OnRendered);
    }

    /// <summary>Gives the picture and the model up.</summary>
    public void Cleanup()
    {
        Status = ThumbStatus.CleanedUp;
        _texture?.Destroy();
        _texture = null;
        DropModel();
    }

    public Vector3 CalculatePositionOffset(float fov) => CalculatePositionOffset(fov, out _);

    /// <summary>Where the model has to be to fill the picture.</summary>
    public Vector3 CalculatePositionOffset(float fov, out float distance)
    {
        distance = 0;
        IEnumerable<Bounds> boxes = CalculateOffset == ThumbCalculateOffset.AutoFromColliders ? GetBounds(_colliders) : GetBounds(_renderers);
        if (!CalculateMeshInfo(boxes, out Vector3 centre, out Vector3 extents, out _)) return Vector3.Zero;
        distance = MathF.Max(MathF.Max(extents.X, extents.Y) / MathF.Tan(float.DegreesToRadians(fov) / 2), extents.Z);
        return new Vector3(-centre.X, -centre.Y, distance - centre.Z);
    }

    /// <summary>The offset, unless the model would fill the picture from a place that is too far from there.</summary>
    public Vector3 CalculateZoomPosition(float fov)
    {
        Vector3 filling = CalculatePositionOffset(fov, out float distance);
        float farther = distance - Offset.Z;
        if (ZoomOutThreshold >= 0 && farther > ZoomOutThreshold) Offset = filling with { Z = distance - ZoomOutThreshold };
        else if (ZoomInThreshold >= 0 && -farther > ZoomInThreshold) Offset = filling with { Z = distance + ZoomInThreshold };
        return Offset;
    }

    private void Zoom(float threshold)
    {
        if (threshold >= 0 && Instantiated is { IsAlive: true } model) model.Transform.Position = CalculateZoomPosition(FieldOfView);
    }

    private void CompleteUX()
    {
        if (Status != ThumbStatus.Loading || UXObject is not { } shown) return;
        if (shown.Attachments.TryGetValue("shadow", out SceneObject? shadow)) shadow.SetActive(false);
        Complete(shown.GameObject);
    }

    private void Complete(SceneObject? model)
    {
        if (model is not { IsAlive: true })
        {
            Status = ThumbStatus.Failed;
            Guarded.Raise(OnLoadComplete);
            Cleanup();
            return;
        }

        Instantiated = model;
        model.SetLayer(SceneLayers.Thumbnail, true);
        model.GetAllBelow(_renderers, includeInactive: true);
        model.GetAllBelow(_colliders, includeInactive: true);
        var clips = new List<ClipPlayer>();
        model.GetAllBelow(clips);
        foreach (ClipPlayer player in clips) player.Sample();
        foreach (SkinnedMeshRenderer renderer in _renderers.OfType<SkinnedMeshRenderer>()) renderer.UpdatesOffScreen = true;
        SetVisible = false;
        Place(model.Transform);
        Status = ThumbStatus.Ready;
        Guarded.Raise(OnLoadComplete);
    }

    private void Place(Transform model)
    {
        if (CalculateOffset == ThumbCalculateOffset.None && ProtoUX is { } proto)
        {
            (model.Position, model.Rotation) = (Param(proto, "thumb_position", Offset), Rotation.FromEuler(Param(proto, "thumb_rotation", Vector3.Zero)));
            return;
        }

        model.Position = Vector3.Zero;
        if (CalculateOffset != ThumbCalculateOffset.None) model.Position = CalculatePositionOffset(FieldOfView);
        else model.Position = ZoomOutThreshold >= 0 || ZoomInThreshold >= 0 ? CalculateZoomPosition(FieldOfView) : Offset;
        model.Rotation = Rotation.FromEuler(new Vector3(0, 110, 0));
    }

    private static Vector3 Param(ProtoUX proto, string name, Vector3 otherwise) =>
        proto.Params?.GetValueOrDefault(name).EvaluateAs(GameManager.UX?.Manager?.Context, otherwise) ?? otherwise;

    private void DropModel()
    {
        _load.Cancel();
        _load = null;
        UXObject?.Destroy();
        if (Instantiated is { IsAlive: true } model) model.Destroy();
        (UXObject, Instantiated) = (null, null);
        _renderers.Clear();
        _colliders.Clear();
    }
}

public enum ThumbStatus
{
    Waiting = 0,
    Loading = 1,
    Failed = 2,
    /// <summary>The model can be drawn.</summary>
    Ready = 3,
    /// <summary>The still picture is there, and the model gone.</summary>
    Done = 4,
    CleanedUp = 5,
}

/// <summary>The sizes by which a model is fitted into the picture.</summary>
public enum ThumbCalculateOffset
{
    AutoFromRenderers = 0,
    AutoFromColliders = 1,
    None = 2,
}
