using System;
using System.Collections.Generic;
using System.Numerics;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>
/// Lets pieces of a scene that come and go share the engine's one table of light maps. Without a manager in the scene, nothing here does
/// anything. Offered to stories.
/// </summary>
public class CVLightmapManager : ScriptBehaviour
{
    private static readonly PerEngine<Pool> _pool = new(static () => new Pool());

    private static CVLightmapManager? Instance => _pool.Current.Instance is { IsAlive: true } instance ? instance : null;

    /// <summary>Puts the piece's light maps into the table, and tells its renderers where they are. Loading a piece twice is an error.</summary>
    public static void LoadLightmapData(CVLightmapData data)
    {
        if (Instance is null) return;
        Pool pool = _pool.Current;
        int[] mappings = new int[data.lightmaps.Length];
        pool.Mappings.Add(data, mappings);
        for (int i = 0; i < mappings.Length; i++) mappings[i] = FindSlot(data.lightmaps[i]);
        LightMaps.Table = [.. pool.Maps];
        ApplyMappings(data, mappings);
    }

    /// <summary>Takes out the light maps that no other piece uses. The places of the others stay.</summary>
    public static void UnloadLightmapData(CVLightmapData data)
    {
        if (Instance is null) return;
        Pool pool = _pool.Current;
        if (!pool.Mappings.Remove(data, out int[]? mappings)) return;
        foreach (int slot in mappings)
        {
            if ((uint)slot < (uint)pool.Maps.Count && !GetIsInUse(slot)) pool.Maps[slot] = null;
        }

        while (pool.Maps.Count > 0 && pool.Maps[^1] is not { IsAlive: true }) pool.Maps.RemoveAt(pool.Maps.Count - 1);
        LightMaps.Table = [.. pool.Maps];
    }

    public static void ClearLightmapData()
    {
        if (Instance is null) return;
        _pool.Current.Clear();
    }

    /// <summary>-1 where it isn't in the table.</summary>
    public static int GetLightmapIndex(Texture? texture) =>
        Instance is null || texture is null ? -1 : _pool.Current.Maps.IndexOf(texture);

    /// <summary>The first place without a texture; -1 where all are taken.</summary>
    public static int GetOpenLightmapSlot() =>
        Instance is null ? -1 : _pool.Current.Maps.FindIndex(static map => map is not { IsAlive: true });

    public static bool GetIsInUse(int slot)
    {
        if (Instance is null) return false;
        foreach (int[] mappings in _pool.Current.Mappings.Values)
        {
            if (Array.IndexOf(mappings, slot) >= 0) return true;
        }

        return false;
    }

    /// <param name="mappings">For each light map of the piece, its place in the table.</param>
    public static void ApplyMappings(CVLightmapData data, int[] mappings)
    {
        if (Instance is null) return;
        for (int i = 0; i < data.rendererInfo.Length; i++)
        {
            CVLightmapData.RendererInfo info = data.rendererInfo[i];
            if (info.renderer is not { IsAlive: true } renderer)
            {
                Log.Warning($"CVLightmapManager: CVLightmap data index {i} was null!");
                continue;
            }

            renderer.LightMapTiling = info.offsetScale;
            renderer.LightMapIndex = (uint)info.lightmapIndex < (uint)mappings.Length ? mappings[info.lightmapIndex] : -1;
        }
    }

    protected override void WhenWoken()
    {
        if (Instance is null) _pool.Current.Instance = this;
        else SceneObject.Destroy();
    }

    /// <summary>Clears the light maps, unless this manager was one too many.</summary>
    protected override void WhenDestroyed()
    {
        if (!ReferenceEquals(_pool.Current.Instance, this)) return;
        _pool.Current.Clear();
        _pool.Current.Instance = null;
    }

    /// <summary>A light map that is missing has no place: an empty one would show what another piece puts there later.</summary>
    private static int FindSlot(Texture? map)
    {
        if (map is not { IsAlive: true }) return -1;
        if (GetLightmapIndex(map) is >= 0 and int known) return known;
        List<Texture?> maps = _pool.Current.Maps;
        int slot = GetOpenLightmapSlot();
        if (slot < 0)
        {
            slot = maps.Count;
            maps.Add(null);
        }

        maps[slot] = map;
        return slot;
    }

    private sealed class Pool
    {
        public CVLightmapManager? Instance;
        public readonly List<Texture?> Maps = new(10);
        public readonly Dictionary<CVLightmapData, int[]> Mappings = new(10);

        public void Clear()
        {
            LightMaps.Table = [];
            Maps.Clear();
            Mappings.Clear();
        }
    }
}

/// <summary>The light maps of a piece of a scene, and which of its renderers uses which.</summary>
public class CVLightmapData : ScriptBehaviour
{
    public RendererInfo[] rendererInfo = [];
    public Texture?[] lightmaps = [];

    /// <summary>Stored only.</summary>
    public int lightmapIndexOffset;

    protected override void WhenWoken() => CVLightmapManager.LoadLightmapData(this);

    protected override void WhenDestroyed() => CVLightmapManager.UnloadLightmapData(this);

    [Authored]
    public sealed class RendererInfo
    {
        public Renderer? renderer;

        /// <summary>Among the light maps of the piece.</summary>
        public int lightmapIndex;

        /// <summary>The scale, then the offset.</summary>
        public Vector4 offsetScale = new(1, 1, 0, 0);
    }
}
