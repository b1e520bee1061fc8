/*
 * Holds the authored groups that ActorControllerSpine looks up by name. A SkinGroup finds a look
 * by its asset name and applies it to the materials that the caller collected for its parts. A
 * BoneOverrideGroup lists bones, each of which takes over its BoneFollower with fixed values and
 * gives it back on reset.
 */
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Spine;
using Stage;
using Stage.Skeletons;

namespace CV.Praxel;

/// <summary>Parts of a character that change their looks together.</summary>
[Authored]
public sealed class SkinGroup
{
    public string name = "";
    public List<string> parts = [];

    /// <summary>The looks, by the names of their assets.</summary>
    public List<MaterialSettings?> options = [];

    private readonly Dictionary<string, MaterialSettings> _options = [];

    public void Apply(string? option, List<ManagedMaterial> materials)
    {
        FillOptions();
        if (option is not null && _options.TryGetValue(option, out MaterialSettings? settings)) settings.ApplyToMaterials(materials);
        else Log.Error($"Missing group settings {name} {option}.");
    }

    public string[] GetOptions()
    {
        FillOptions();
        return [.. _options.Keys];
    }

    public bool HasPart(string name) => parts.Contains(name);

    /// <summary>Whether another group has some of the parts, too: then it depends on the order what they look like.</summary>
    public bool PartConflict(SkinGroup other)
    {
        if (other == this) return false;
        // With parts "arm, leg" here and "leg, head" there, only "leg" is shared: one warning, and
        // the result is true.
        List<string> shared = parts.FindAll(other.HasPart);
        foreach (string part in shared)
            Log.Warning($"{part} repeated in group {name} and {other.name} this will have inconsistent behavior");
        return shared.Count > 0;
    }

    private void FillOptions()
    {
        // Once filled, the lookup isn't rebuilt, so options added afterwards aren't seen.
        if (_options.Count > 0) return;
        // OfType drops empty entries of the list.
        foreach (MaterialSettings settings in options.OfType<MaterialSettings>())
        {
            if (!_options.TryAdd(settings.Name, settings)) Log.Warning($"Duplicate entry {settings.Name} in group {name}");
        }
    }
}

/// <summary>A pose for some bones, whatever plays.</summary>
[Authored]
public sealed class BoneOverrideGroup
{
    public string name = "";
    public List<BoneOverride> boneOverrides = [];
}

[Authored]
public sealed class BoneOverride
{
    public bool overridePosition;
    public bool overrideRotation;
    public bool overrideScale;

    /// <summary>In the world, as the rotation is, which has degrees.</summary>
    public Vector3 position;
    public Vector3 rotation;
    public Vector3 scale;

    [Authored] private BoneFollower? _utilityBone = null;

    /// <summary>
    /// All three values are written to the transform whatever the flags say; the flags only go to
    /// the matching Drives switches.
    /// </summary>
    public void SetBoneOverride()
    {
        if (_utilityBone is not { IsAlive: true } bone)
        {
            Log.Error("No bone specified in boneOverrideGroup.");
            return;
        }
        (bone.DrivesPosition, bone.DrivesRotation, bone.DrivesScale) = (overridePosition, overrideRotation, overrideScale);
        (bone.Transform.Position, bone.Transform.EulerAngles, bone.Transform.LocalScale) = (position, rotation, scale);
    }

    public void ResetBoneOverride()
    {
        // Silent, unlike SetBoneOverride, so resetting all groups passes over entries without a
        // bone.
        if (_utilityBone is not { IsAlive: true } bone) return;
        (bone.DrivesPosition, bone.DrivesRotation, bone.DrivesScale) = (false, false, false);
        bone.ResetBone();
    }
}
