using System;
using System.Collections.Generic;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Stage.Drawing;

/// <summary>Draws what cameras see of the world, and what lies above them.</summary>
internal sealed partial class SceneDrawing(DrawnWorld world, GraphicsDevice device, RenderTarget screen) : IDisposable
{
    private readonly record struct Item(Renderer? Renderer, int Part, ShadowPage? Shadow = null);

    private readonly Painter _painter = new(device);
    private readonly Viewpoint _viewpoint = new();
    private readonly List<Item> _items = [];
    private readonly DrawOrder _order = new();
    private readonly List<Projector> _projectors = [];
    private readonly PictureLight _light = new(device);
    private readonly Material _copy = new(ShaderLibrary.Unlit);
    private readonly Mesh _whole = MeshShapes.Quad(new Rect(-1, -1, 2, 2));

    public GraphicsDevice Device => device;

    public RenderTarget Screen => screen;

    public void DrawCameras()
    {
        IReadOnlyList<Camera> cameras = world.Cameras;
        for (int i = 0; i < cameras.Count; i++)
        {
            if (_drawnSmaller.TryGetValue(cameras[i], out RenderTarget? smaller)) Copy(smaller, screen, null, cameras[i].PixelRect);
            else Draw(cameras[i], null);
        }
    }

    public void Draw(Camera camera, Shader? replacement) => Draw(camera, replacement, new CameraPicture(camera.Target ?? screen, camera.PixelRect));

    /// <summary>Overlays have the screen's pixels for a unit, and nothing lies before them.</summary>
    public void DrawOverlay()
    {
        if (world.Overlay.Length == 0) return;
        device.Target = screen;
        DrawOverlayMeshes();
    }

    /// <summary>A target can be drawn into itself.</summary>
    /// <param name="area">The part of the target to fill. Null fills all of it.</param>
    public void Copy(Texture source, RenderTarget target, Material? material, Rect? area = null)
    {
        if (!source.IsAlive || !target.IsAlive) return;
        if (ReferenceEquals(source, target))
        {
            RenderTarget held = RenderTarget.Take(target.Width, target.Height);
            Copy(source, held, null);
            Copy(held, target, material, area);
            held.GiveBack();
            return;
        }

        RenderTarget? before = device.Target;
        device.Target = target;
        if (area is { } part) device.SetArea(part);
        _viewpoint.Set(Matrix4x4.Identity);
        _painter.Begin(_viewpoint);
        _painter.Use(new Paint(material ?? _copy, source) { IsFlat = true });
        _painter.Add(_whole, 0, Matrix4x4.Identity);
        _painter.Flush();
        device.Target = before;
    }

    public void Dispose()
    {
        _painter.Dispose();
        _light.Dispose();
        _skySamples.DestroyNow();
    }

    private void Draw(Camera camera, Shader? replacement, CameraPicture picture)
    {
        // A new sky is drawn to see what light it gives.
        AmbientLight(RenderSettings.Current);
        RenderTarget? before = device.Target;
        Enter(picture);
        if (camera.Clear != CameraClear.Nothing)
            device.Clear(camera.Clear == CameraClear.Depth ? null : camera.Background);
        if (camera.SeesAnything)
        {
            DrawSeen(camera, replacement, picture);
            Finish(camera, picture);
        }

        device.Target = before;
    }

    private void Enter(CameraPicture picture)
    {
        device.Target = picture.Target;
        device.SetArea(picture.Area);
    }

    private void DrawSeen(Camera camera, Shader? replacement, CameraPicture picture)
    {
        RenderSettings settings = RenderSettings.Current;
        _viewpoint.Set(camera);
        _light.Set(world.Lights, camera, _viewpoint, settings, AmbientLight(settings));
        _painter.Changes?.Surroundings.Add(_light.Rows);
        if (camera.Clear == CameraClear.Sky && settings.Sky is { IsAlive: true } sky) DrawSky(sky);
        _painter.Begin(_viewpoint, replacement);
        _projectors.Clear();
        if (replacement is null) CollectProjectors();
        Collect(camera);
        if (replacement is null && _painter.Changes is null) FindShadows(picture);
        DrawItems(CanOrderByDepth(camera, replacement));
    }

    private void DrawOverlayMeshes()
    {
        _viewpoint.Set(Projection.Orthographic(new Rect(0, 0, screen.Width, screen.Height), -100_000, 100_000));
        _painter.Begin(_viewpoint);
        foreach (ref readonly DrawnMesh mesh in world.Overlay) Draw(mesh, isFlat: true);
        _painter.Flush();
    }

    private void Collect(Camera camera)
    {
        _items.Clear();
        _order.Clear();
        IReadOnlyList<Renderer> renderers = world.Renderers;
        for (int i = 0; i < renderers.Count; i++)
        {
            Renderer renderer = renderers[i];
            if (!camera.Layers.Contains(renderer.SceneObject.Layer) || renderer.Bounds is var bounds && !_viewpoint.Sees(bounds)) continue;
            float distance = _viewpoint.DistanceTo(bounds.Centre);
            for (int part = 0; part < renderer.PartCount; part++)
            {
                if (renderer.MaterialOf(part) is { } material) Add(new Item(renderer, part), material, renderer.SortingOrder, distance);
            }
        }

        for (int i = 0; i < world.Meshes.Length; i++)
        {
            ref readonly DrawnMesh mesh = ref world.Meshes[i];
            if (!mesh.IsAlive || !camera.Layers.Contains(mesh.Layer) || mesh.Camera is not null && mesh.Camera != camera) continue;
            Bounds bounds = mesh.Mesh.Bounds.Moved(mesh.ObjectToWorld);
            if (!_viewpoint.Sees(bounds)) continue;
            Add(new Item(null, i), mesh.Material, mesh.SortingOrder, _viewpoint.DistanceTo(mesh.Centre ?? bounds.Centre));
        }
    }

    private void Add(Item item, Material material, int sortingOrder, float distance)
    {
        _order.Add(_items.Count, material.Queue, sortingOrder, distance);
        _items.Add(item);
    }

    private void DrawItems(bool beginsWithInsides)
    {
        Span<Item> items = CollectionsMarshal.AsSpan(_items);
        ReadOnlySpan<(ulong, int)> order = _order.Sort();
        int insides = beginsWithInsides ? DrawInsides(items, order) : 0, behind = 0;
        foreach ((_, int index) in order)
        {
            (Renderer? renderer, int part, ShadowPage? shadow) = items[index];
            float? depth = insides > 0 ? DepthOf(2 * behind + 1, insides) : null;
            if (renderer is null)
            {
                Draw(world.Meshes[part], isFlat: false, depth);
                continue;
            }

            var paint = new Paint(renderer.MaterialOf(part)!, renderer.Texture) { Depth = depth, Shadow = shadow };
            _painter.Use(paint, _light, renderer.SceneObject.Layer, renderer);
            if (insides > 0 && IsLayer(items[index])) DrawOutlines((SpriteRenderer)renderer);
            else renderer.Draw(_painter, part);
            if (insides > 0 && HasInsides(items[index])) behind++;
            if (_projectors.Count > 0) DrawThrown(renderer, part);
        }

        _painter.Flush();
    }

    private void CollectProjectors()
    {
        foreach (Projector projector in world.Projectors)
        {
            if (projector.Aim()) _projectors.Add(projector);
        }
    }

    /// <summary>Draws a part once more for each projector that reaches it. What can be seen through takes none.</summary>
    private void DrawThrown(Renderer renderer, int part)
    {
        if (renderer.MaterialOf(part)!.Queue >= RenderQueue.FarToNear) return;
        Bounds bounds = renderer.Bounds;
        foreach (Projector projector in _projectors)
        {
            if (!projector.FallsOn(renderer, bounds)) continue;
            _painter.Use(new Paint(projector.Material!) { Projector = projector }, _light, renderer.SceneObject.Layer);
            renderer.Draw(_painter, part);
        }
    }

    private void Draw(in DrawnMesh mesh, bool isFlat, float? depth = null)
    {
        if (!mesh.IsAlive) return;
        var paint = new Paint(mesh.Material, mesh.Texture)
        {
            IsFlat = isFlat,
            Depth = depth,
            Clip = mesh.Clip,
            Mask = mesh.Mask,
            ClipToWorld = mesh.Clip is null && mesh.Mask is null ? default : mesh.ObjectToWorld,
            MaskLevel = mesh.MaskLevel,
            MaskStep = mesh.MaskStep,
        };
        if (mesh.IsOfScene) _painter.Use(paint, _light, mesh.Layer);
        else _painter.Use(paint);
        _painter.Add(mesh.Mesh, mesh.Part, mesh.ObjectToWorld);
    }
}

/// <summary>The picture of a camera: a part of its target, in pixels.</summary>
internal readonly record struct CameraPicture(RenderTarget Target, Rect Area)
{
    public CameraPicture(RenderTarget target) : this(target, new Rect(0, 0, target.Width, target.Height))
    {
    }

    public bool IsWhole => Area == new Rect(0, 0, Target.Width, Target.Height);
}
