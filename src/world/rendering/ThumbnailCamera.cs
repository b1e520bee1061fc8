using System;
using System.Collections.Generic;
using System.Numerics;
using CV.Ivra;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>Draws thumbnails, with a light of its own. One model loads at a time, and one still picture is made in a frame.</summary>
public class ThumbnailCamera : ScriptBehaviour
{
    private static readonly PerEngine<Registration> _registration = new(static () => new Registration());

    private readonly List<Thumbnail> _thumbs = [];

    [Authored]
    public Camera? ThumbCam { get; set; }

    /// <summary>Only on while it draws.</summary>
    [Authored]
    public Light? CamLight { get; set; }

    private static ThumbnailCamera? Instance => _registration.Current.Camera is { IsAlive: true } camera ? camera : null;

    /// <summary>Adds a picture to be drawn. One whose model doesn't come is taken out again.</summary>
    public static void AddThumbnail(Thumbnail thumbnail, Action? onRendered = null)
    {
        if (Instance is not { } camera) throw new InvalidOperationException("There is no thumbnail camera.");
        thumbnail.ThumbnailCamera = camera;
        thumbnail.OnLoadComplete += () =>
        {
            if (thumbnail.Status == ThumbStatus.Failed) RemoveThumbnail(thumbnail, true);
        };
        thumbnail.OnRendered += onRendered;
        camera._thumbs.Add(thumbnail);
    }

    /// <summary>With the model at a place of its own. None without a camera in the scene.</summary>
    public static Thumbnail? AddThumbnail(string? assetKey, int width, int height, Vector3 offset, bool isStatic = false, Action? onRendered = null) =>
        Add(new Thumbnail(assetKey, width, height, isStatic) { CalculateOffset = ThumbCalculateOffset.None, Offset = offset }, onRendered);

    /// <inheritdoc cref="AddThumbnail(string, int, int, Vector3, bool, Action)"/>
    public static Thumbnail? AddThumbnail(ProtoUX protoUx, int width, int height, Vector3 offset, bool isStatic = false, Action? onRendered = null) =>
        Add(new Thumbnail(protoUx, width, height, isStatic) { CalculateOffset = ThumbCalculateOffset.None, Offset = offset }, onRendered);

    public static Thumbnail? AddThumbnail(string? assetKey, int width, int height, bool isStatic = false,
        ThumbCalculateOffset calculateOffset = ThumbCalculateOffset.AutoFromRenderers, Action? onRendered = null) =>
        Add(new Thumbnail(assetKey, width, height, isStatic) { CalculateOffset = calculateOffset }, onRendered);

    public static Thumbnail? AddThumbnail(ProtoUX protoUx, int width, int height, bool isStatic = false,
        ThumbCalculateOffset calculateOffset = ThumbCalculateOffset.None, Action? onRendered = null) =>
        Add(new Thumbnail(protoUx, width, height, isStatic) { CalculateOffset = calculateOffset }, onRendered);

    public static void RemoveThumbnail(Thumbnail? info, bool cleanup = false)
    {
        if (info is null) return;
        if (cleanup) info.Cleanup();
        Instance?._thumbs.Remove(info);
    }

    public static void ClearThumbnails() => Instance?.Clear();

    protected override void WhenWoken()
    {
        if (Instance is not null) SceneObject.Destroy();
        else _registration.Current.Camera = this;
    }

    protected override void WhenDestroyed() => Clear();

    protected override void AfterFrame()
    {
        if (_thumbs.Count == 0) return;
        string? lights = CVLightingManager.CurrentLightSet;
        CVLightingManager.CurrentLightSet = "";
        if (CamLight is { IsAlive: true } light) light.Enabled = true;
        try
        {
            DrawThumbnails();
        }
        finally
        {
            // Even after an error in a callback, or the scene would stay dark.
            if (CamLight is { IsAlive: true } own) own.Enabled = false;
            CVLightingManager.CurrentLightSet = lights;
        }
    }

    private void DrawThumbnails()
    {
        bool isLoading = _thumbs.Exists(static thumbnail => thumbnail.Status == ThumbStatus.Loading), isStillMade = false;
        foreach (Thumbnail thumbnail in _thumbs.ToArray())
        {
            // The callback of one may take out another.
            if (!_thumbs.Contains(thumbnail)) continue;
            if (thumbnail.Status == ThumbStatus.Waiting && !isLoading)
            {
                thumbnail.Initialize();
                isLoading = thumbnail.Status == ThumbStatus.Loading;
            }

            if (thumbnail.Status != ThumbStatus.Ready || thumbnail.IsStatic && isStillMade) continue;
            thumbnail.Render();
            if (!thumbnail.IsStatic) continue;
            isStillMade = true;
            // The texture stays: the screen that asked for it shows it.
            _thumbs.Remove(thumbnail);
        }
    }

    private static Thumbnail? Add(Thumbnail thumbnail, Action? onRendered)
    {
        if (Instance is null)
        {
            Log.Warning("No ThumbnailCamera in scene.");
            return null;
        }

        AddThumbnail(thumbnail, onRendered);
        return thumbnail;
    }

    private void Clear()
    {
        foreach (Thumbnail thumbnail in _thumbs) thumbnail.Cleanup();
        _thumbs.Clear();
    }

    private sealed class Registration
    {
        public ThumbnailCamera? Camera;
    }
}
