using System.Collections.Generic;
using System.Linq;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Skeletons;

namespace CV.Spine;

/// <remarks>The character's skins, and their materials.</remarks>
public partial class SpineController
{
    private readonly Dictionary<string, List<ManagedMaterial>> _materialManagerByPart = [];
    private readonly Dictionary<Material, ManagedMaterial> _materialManagerByMaterial = [];

    /// <summary>The materials whose textures the next skin needs, and those that are there.</summary>
    private readonly List<ManagedMaterial> _awaitedMaterials = [];
    private readonly List<ManagedMaterial> _activematerials = [];

    private Skin? _awaitedSkin;

    /// <summary>Loads are being started: what is there already mustn't put on half a skin.</summary>
    private bool _queueing;

    /// <summary>All materials that the character can be drawn with.</summary>
    public IEnumerable<Material> Overrides =>
        _materialManagerByMaterial.Values.Select(managed => managed.Override).OfType<Material>().Where(material => material.IsAlive);

    /// <summary>Makes the character's own materials for all its skins.</summary>
    public List<ManagedMaterial> ManageAllMaterials()
    {
        foreach (string name in _skeleton.GetSkinNames()) GetMaterialOverridesForPart(name);
        return [.. _materialManagerByMaterial.Values];
    }

    /// <summary>Null where there is no such skin.</summary>
    public List<ManagedMaterial>? GetMaterialOverridesForPart(string part)
    {
        if (_materialManagerByPart.TryGetValue(part, out List<ManagedMaterial>? known)) return known;
        if (FindPart(part) is not { } skin) return null;
        var found = new List<ManagedMaterial>();
        foreach (Material material in skin.GetMaterialsForSkin()!)
        {
            if (!_materialManagerByMaterial.TryGetValue(material, out ManagedMaterial? managed))
            {
                managed = _materialManagerByMaterial[material] = new ManagedMaterial(material);
                PutIn(managed);
            }
            managed.Parts.Add(part);
            found.Add(managed);
        }
        return _materialManagerByPart[part] = found;
    }

    /// <summary>The materials of the atlas that a skin uses. Null where there is no such skin.</summary>
    public List<Material>? GetMaterialsForPart(string part) => _skeleton.GetMaterialsForSkin(part);

    public void SetSkin(string name)
    {
        if (_view.GetSkin(name) is { } skin) QueueApplySkin(skin);
        else Log.Warning($"Skin not found: {name}");
    }

    /// <summary>Puts on several skins at once. Where two have something for the same place, the later one counts.</summary>
    public void CompoundSkin(string[]? names)
    {
        if (names is not { Length: > 0 })
        {
            Log.Warning("Attempted to set null skin, ignored.");
            return;
        }
        var compound = new Skin("Compound");
        foreach (string name in names)
        {
            if (FindPart(name) is { } skin) compound.Add(skin);
        }
        QueueApplySkin(compound);
    }

    /// <summary>Puts the skin on as soon as its textures are there. It takes the place of one that still waits for its own.</summary>
    public void QueueApplySkin(Skin? next)
    {
        _awaitedSkin = next;
        _awaitedMaterials.Clear();
        _activematerials.Clear();
        // The default skin shows through, whatever is worn.
        foreach (Skin? skin in (Skin?[])[next, _skeleton?.Data.FindSkin("default")])
        {
            foreach (Material material in skin.GetMaterialsForSkin() ?? [])
            {
                if (_materialManagerByMaterial.TryGetValue(material, out ManagedMaterial? managed) && !_awaitedMaterials.Contains(managed))
                    _awaitedMaterials.Add(managed);
            }
        }

        _queueing = true;
        foreach (ManagedMaterial managed in _awaitedMaterials) managed.LoadTexture(DeferredApplySkin);
        _queueing = false;
        ApplyWhenComplete();
    }

    /// <summary>Gets the textures for what is worn or waits, where they are gone.</summary>
    public void WearAgain() => QueueApplySkin(_awaitedSkin ?? _skeleton?.Skin);

    /// <summary>Puts the skin on, with what it has in the setup pose, and shows the present moment of all animations.</summary>
    public void ApplySkin(Skin skin)
    {
        if (_skeleton is null) return;
        _skeleton.Skin = skin;
        _skeleton.SetToSetupPose();
        _animationState!.Apply();
    }

    /// <summary>Materials get the values of the atlas back. Textures of their own come with the next skin.</summary>
    public void ResetMaterials()
    {
        foreach (ManagedMaterial managed in _materialManagerByMaterial.Values) managed.RevertOverride();
    }

    /// <summary>Gives materials the values of the atlas back, and puts all of them in again.</summary>
    public void RestoreOverrides()
    {
        foreach (ManagedMaterial managed in _materialManagerByMaterial.Values)
        {
            managed.RevertOverride();
            if (managed.Original is not null) PutIn(managed);
            else Log.Error($"Missing original material for part {string.Join(", ", managed.Parts)}");
        }
    }

    /// <summary>The character is drawn with the materials of its atlas from here on.</summary>
    public void Cleanup()
    {
        foreach ((Material original, ManagedMaterial managed) in _materialManagerByMaterial)
        {
            _skeletonRenderer?.Replacements.Remove(original);
            managed.Cleanup();
        }
        _materialManagerByMaterial.Clear();
        foreach (List<ManagedMaterial> part in _materialManagerByPart.Values) part.Clear();
        _materialManagerByPart.Clear();
        _awaitedMaterials.Clear();
        _activematerials.Clear();
        _awaitedSkin = null;
    }

    private void SetUpMaterials(List<ManagedMaterial>? given)
    {
        foreach (ManagedMaterial managed in given ?? [])
        {
            if (managed.Original is not { } original)
            {
                Log.Error($"Original material was null which is invalid, this is associated with parts: {string.Join(", ", managed.Parts)}");
                continue;
            }
            if (!_materialManagerByMaterial.TryAdd(original, managed))
            {
                Log.Warning($"The material {original.Name} is managed twice. The first entry counts.");
                continue;
            }
            managed.RevertOverride();
            if (managed.Override is null)
            {
                Log.Error($"Replacement material was null which is invalid, {original.Name}");
                continue;
            }
            PutIn(managed);
            foreach (string part in managed.Parts)
            {
                if (!_materialManagerByPart.TryGetValue(part, out List<ManagedMaterial>? materials))
                    _materialManagerByPart.Add(part, materials = []);
                materials.Add(managed);
            }
        }
        ManageAllMaterials();
    }

    private Skin? FindPart(string name)
    {
        Skin? skin = _view.GetSkin(name);
        if (skin is null) Log.Warning($"Skin component not found: {name}");
        return skin;
    }

    private void PutIn(ManagedMaterial managed)
    {
        if (_skeletonRenderer is not null && managed is { Original: { } original, Override: { } own })
            _skeletonRenderer.Replacements[original] = own;
    }

    /// <summary>Takes a material that has come. One that an earlier skin asked for only counts where this skin needs it, too.</summary>
    private void DeferredApplySkin(ManagedMaterial material)
    {
        if (!_awaitedMaterials.Contains(material)) return;
        if (!_activematerials.Contains(material)) _activematerials.Add(material);
        if (!_queueing) ApplyWhenComplete();
    }

    private void ApplyWhenComplete()
    {
        if (_awaitedMaterials.TrueForAll(_activematerials.Contains)) SafeDeferredApplySkin();
    }

    private void SafeDeferredApplySkin()
    {
        if (_view is { IsAlive: true } && _awaitedSkin is { } skin)
        {
            foreach (ManagedMaterial managed in _activematerials)
            {
                if (managed.Original is not null) PutIn(managed);
                else Log.Error($"Missing original material for parts {string.Join(", ", managed.Parts)}");
            }
            ApplySkin(skin);
            foreach (ManagedMaterial managed in _materialManagerByMaterial.Values)
            {
                if (!_activematerials.Contains(managed)) managed.UnloadTexture();
            }
            _awaitedSkin = null;
        }
        _awaitedMaterials.Clear();
    }
}
