using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Runtime.InteropServices;

namespace Stage.Drawing;

/// <summary>
/// Everything that can be seen, and the cameras that see it. It exists without a window too; only <see cref="Display"/> makes pictures of
/// it.
/// </summary>
internal sealed class DrawnWorld
{
    private readonly List<Camera> _cameras = [];
    private readonly List<Renderer> _renderers = [];
    private readonly List<Light> _lights = [];
    private readonly List<DrawnMesh> _meshes = [];
    private readonly List<DrawnMesh> _overlay = [];
    private readonly Viewpoint _viewpoint = new();
    private readonly ConcurrentQueue<WeakReference<EngineObject>> _expected = [];

    public DrawnWorld(Engine engine)
    {
        Shaders = new ShaderLibrary(engine);
        DrawingLoaders.AddTo(engine.Assets.Loaders, this);
        engine.Assets.SceneSettings.Add<RenderSettings>("render");
        engine.Scenes.SettingsRead += TakeSettings;
        engine.Steps.Add(FrameSlot.Layout, int.MaxValue, FollowTrails);
        engine.Steps.Add(FrameSlot.End, int.MaxValue, EndFrame);
    }

    public ShaderLibrary Shaders { get; }

    public TargetPool Targets { get; } = new();

    /// <summary>The default material of sprites.</summary>
    public Material SpriteMaterial => field is { IsAlive: true } ? field : field = new Material(ShaderLibrary.Sprite) { Name = "Sprite" };

    /// <summary>The default material of particles.</summary>
    public Material ParticleMaterial => field is { IsAlive: true } ? field : field = new Material(ShaderLibrary.Particle) { Name = "Particle" };

    /// <summary>The default material of projectors.</summary>
    public Material ShadowMaterial => field is { IsAlive: true } ? field : field = new Material(Shaders.Find("Shadow")) { Name = "Shadow" };

    /// <summary>Makes the pictures; none where nothing is drawn.</summary>
    public SceneDrawing? Drawing { get; set; }

    /// <summary>Shows them in the window.</summary>
    public Display? Display { get; set; }

    /// <summary>From any thread: a texture or a material that is just loaded will be seen soon.</summary>
    public void Expect(EngineObject loaded)
    {
        if (Drawing is not null) _expected.Enqueue(new WeakReference<EngineObject>(loaded));
    }

    public int ExpectedCount => _expected.Count;

    /// <summary>The next one that is still used; null where there is none.</summary>
    public EngineObject? TakeExpected()
    {
        while (_expected.TryDequeue(out WeakReference<EngineObject>? next))
        {
            if (next.TryGetTarget(out EngineObject? loaded) && loaded.IsAlive) return loaded;
        }

        return null;
    }

    /// <summary>The features that add passes to the pictures of cameras.</summary>
    public List<DrawFeature> Features { get; } = [];

    public IReadOnlyList<Renderer> Renderers => _renderers;

    /// <summary>The trails that are switched on: they record the ways of their objects.</summary>
    public List<TrailRenderer> Trails { get; } = [];

    public IReadOnlyList<Light> Lights => _lights;

    public List<Projector> Projectors { get; } = [];

    /// <summary>The meshes that were handed over for this frame.</summary>
    public ReadOnlySpan<DrawnMesh> Meshes => CollectionsMarshal.AsSpan(_meshes);

    public ReadOnlySpan<DrawnMesh> Overlay => CollectionsMarshal.AsSpan(_overlay);

    /// <summary>By depth; those of the same depth in the order of their enabling.</summary>
    public IReadOnlyList<Camera> Cameras
    {
        get
        {
            for (int i = 1; i < _cameras.Count; i++)
            {
                for (int j = i; j > 0 && _cameras[j - 1].Depth > _cameras[j].Depth; j--)
                    (_cameras[j - 1], _cameras[j]) = (_cameras[j], _cameras[j - 1]);
            }

            return _cameras;
        }
    }

    public Camera? MainCamera => _cameras.Find(static camera => camera.SceneObject.Tag == "MainCamera");

    public void Add(Camera camera) => _cameras.Add(camera);

    public void Remove(Camera camera) => _cameras.Remove(camera);

    public void Add(Renderer renderer) => _renderers.Add(renderer);

    public void Remove(Renderer renderer) => _renderers.Remove(renderer);

    public void Add(Light light) => _lights.Add(light);

    public void Remove(Light light) => _lights.Remove(light);

    /// <summary>Cameras see the mesh in this frame. The slot "Layout" is the last place where that can be said.</summary>
    public void Show(in DrawnMesh mesh) => _meshes.Add(mesh);

    /// <summary>The mesh lies above every camera in this frame, and above those handed over before it. Its unit is a pixel of the screen.</summary>
    public void ShowAbove(in DrawnMesh mesh) => _overlay.Add(mesh);

    /// <summary>Whether an enabled camera has it in its view now.</summary>
    public bool IsSeen(Renderer renderer)
    {
        Bounds bounds = renderer.Bounds;
        foreach (Camera camera in _cameras)
        {
            if (!camera.SeesAnything || !camera.Layers.Contains(renderer.SceneObject.Layer)) continue;
            _viewpoint.Set(camera);
            if (_viewpoint.Sees(bounds)) return true;
        }

        return false;
    }

    private void FollowTrails()
    {
        for (int i = 0; i < Trails.Count; i++) Trails[i].Follow();
    }

    private void EndFrame()
    {
        Targets.Tidy();
        _meshes.Clear();
        _overlay.Clear();
    }

    private static void TakeSettings(SceneSettings read)
    {
        if (read.Values.GetValueOrDefault("render") is RenderSettings settings) RenderSettings.Current = settings;
    }
}
