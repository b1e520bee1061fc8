/*
 * Dresses, colours and animates a character drawn by a SkeletonView, as scripts and the base actor
 * ask. Requests go through InitController, which finds the view, makes a SpineController where
 * there is none or the skeleton has changed, fills the group lookups and puts the remembered skins
 * on again. Skins, animations and slot colours are passed on to that controller. Skin groups
 * change its override materials, while bone groups pose BoneFollower objects without it. Group
 * looks and material resets end with HandOverMaterials, so that the UX object knows the current
 * materials.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Engine;
using CV.Spine;
using Stage;
using Stage.Drawing;
using Stage.Skeletons;

namespace CV.Praxel;

/// <summary>A character of flat pictures on bones. Scripts dress it, colour it, and pose single bones.</summary>
public class ActorControllerSpine : ActorController, IStringOptions, IMaterialOwner
{
    /// <summary>
    /// Scripts know the members by these strings, so a method can be renamed freely but its string
    /// can't without breaking scripts.
    /// </summary>
    private static readonly ScriptMembers<ActorControllerSpine> _members = new ScriptMembers<ActorControllerSpine>(ActorMembers)
        .Settable("active_skin", actor => actor.ActiveSkin, (actor, parts) => actor.ActiveSkin = parts)
        .Value("get_all_skins", actor => actor.GetSkinNames())
        .Value("get_all_slots", actor => actor.GetSlotNames())
        .Value("get_all_groups", actor => actor.GetGroupList())
        .Value("get_all_group_options", actor => actor.GetAllGroupsWithOptions())
        .Value("get_all_bone_override_groups", actor => actor.GetAllBoneOverrideGroupNames())
        .Function("set_slot_color", actor => actor.SetSlotColor)
        .Function("set_material_group", actor => actor.SetMaterialGroup)
        .Function("reset_skin_materials", actor => actor.ResetSkinMaterials)
        .Function("set_bone_override_group", actor => actor.SetBoneOverrideGroup)
        .Function("reset_bone_override_group", actor => actor.ResetBoneOverrideGroup)
        .Function("reset_all_bone_overrides", actor => actor.ResetAllBoneOverrides);

    /// <summary>Whether the art faces left.</summary>
    public bool startsFacedLeft;

    /// <summary>Plays once each time that the actor begins to talk.</summary>
    public string? talkingAnimation;
    public int talkingTrack = 2;

    // Seconds.
    public float mixInDuration = 0.5f;
    public float mixOutDuration = 0.5f;
    public float mixBlendDuration = 0.5f;

    /// <summary>Whether the actor hides what is farther away, and how far behind it that begins.</summary>
    public bool useDepthWrite;
    public float depthWriteOffset = 0.1f;

    public SkinGroup[] skinGroups = [];
    public BoneOverrideGroup[] boneOverrideGroups = [];

    /// <summary>The first one below, if the scene doesn't say it.</summary>
    public SkeletonView? skeleton;

    /// <summary>
    /// Handed to each controller that InitController makes, so the same entries serve one skeleton
    /// after another.
    /// </summary>
    public List<ManagedMaterial> ManagedMaterials = [];

    private readonly Dictionary<string, SkinGroup> _groupDictionary = [];
    private readonly Dictionary<string, BoneOverrideGroup> _boneOverrideGroupDictionary = [];
    private SpineController? _controller;
    private SpineDepthRenderer? _depthRenderer;
    /// <summary>
    /// Kept here as well as in the controller, because a new controller has to be dressed from it.
    /// </summary>
    private string[]? _activeSkin;

    /// <summary>
    /// Looks at the view only: it can be true before a controller exists.
    /// </summary>
    public bool IsValid => skeleton is { IsAlive: true };

    /// <summary>The names of the skins that it wears, one over the other. Their textures may come later, and then they go on.</summary>
    public string[]? ActiveSkin
    {
        get => _activeSkin;
        set
        {
            // Stored before SetSkin, so that a controller made on the way already wears the new
            // names. Null or an empty array is stored too, but CompoundSkin ignores it with a
            // warning and the character keeps what it has on.
            _activeSkin = value;
            SetSkin();
        }
    }

    public override bool MirrorFlipping => startsFacedLeft;

    public override string[] GetAllAnimations => GetAnimationNames();

    protected override ScriptMembers Members => _members;

    /// <summary>
    /// The controller's property is a query that runs when it is enumerated, so overrides added in
    /// the meantime are included.
    /// </summary>
    IEnumerable<Material> IMaterialOwner.OwnedMaterials => _controller?.Overrides ?? [];

    /// <summary>Plays it on the lowest track, again and again; "&lt;none&gt;" stops that.</summary>
    public override void PlayAnimation(string? name) => PlayAnimation(new SpineTrackModel { Animation = name, Loop = true, Blend = 1 });

    public void PlayAnimation(SpineTrackModel request) => InitController().PlayAnimation(request);

    public void SetSlotColor(string? slotName, Colour color) => InitController().SetSlotColor(slotName, color);

    /// <summary>Gives the parts of a group one of the looks that the group has.</summary>
    public void SetMaterialGroup(string? groupName, string? setting)
    {
        SpineController controller = InitController();
        if (groupName is null || !_groupDictionary.TryGetValue(groupName, out SkinGroup? group))
        {
            Log.Warning($"skinGroup {groupName} was undefined, ignored");
            return;
        }
        if (group.parts.Count == 0)
        {
            Log.Error($"Invalid skinGroup {group.name} parts {string.Join(", ", group.parts)}");
            return;
        }
        // An unknown part gives null and adds nothing. A material that two parts share is listed
        // twice, which only sets the same values twice.
        List<ManagedMaterial> materials = [.. group.parts.SelectMany(part => controller.GetMaterialOverridesForPart(part) ?? [])];
        if (materials.Count == 0)
        {
            Log.Warning($"No materials found for skinGroup {group.name}");
            return;
        }
        // Writes only the properties that the look names. If one look sets a colour and the next
        // sets only a glow, the colour stays until ResetSkinMaterials.
        group.Apply(setting, materials);
        HandOverMaterials();
    }

    /// <summary>Takes all looks back. What the actor wears stays on.</summary>
    public void ResetSkinMaterials()
    {
        SpineController controller = InitController();
        controller.ResetMaterials();
        // Has to follow ResetMaterials, which copies the atlas values over the overrides and so
        // drops textures loaded by address. This queues the waiting or worn skin again, which
        // brings them back.
        controller.WearAgain();
        HandOverMaterials();
    }

    /// <summary>
    /// Other groups keep their overrides: setting a second group adds to the first, until each is
    /// reset.
    /// </summary>
    public void SetBoneOverrideGroup(string? name)
    {
        // Called for its side effect: the first call fills the lookup that is read below.
        InitController();
        if (name is null || !_boneOverrideGroupDictionary.TryGetValue(name, out BoneOverrideGroup? group))
            Log.Warning($"boneGroup {name} was undefined, ignored");
        else if (group.boneOverrides.Count == 0)
            Log.Error($"Invalid boneOverrideGroup {name} bone_overrides {string.Join(", ", group.boneOverrides)}");
        else
            group.boneOverrides.ForEach(static bone => bone.SetBoneOverride());
    }

    public void ResetBoneOverrideGroup(string? name)
    {
        InitController();
        if (name is null || !_boneOverrideGroupDictionary.TryGetValue(name, out BoneOverrideGroup? group))
            Log.Warning($"Unable to reset. boneGroup {name} was undefined, ignored");
        else
            group.boneOverrides.ForEach(static bone => bone.ResetBoneOverride());
    }

    public void ResetAllBoneOverrides()
    {
        foreach (string name in GetAllBoneOverrideGroupNames()) ResetBoneOverrideGroup(name);
    }

    /// <summary>Begins with "&lt;none&gt;".</summary>
    public string[] GetAnimationNames() => [.. InitController().GetAnimationNames()];

    public string[] GetSkinNames()
    {
        // Also sets the skeleton field where the scene left it empty; the names are read from
        // there, not from the controller.
        InitController();
        return [.. skeleton.SkeletonAccess().GetSkinNames()];
    }

    public string[] GetSlotNames()
    {
        InitController();
        return [.. skeleton.SkeletonAccess().GetSlotNames()];
    }

    public string[] GetGroupList()
    {
        InitController();
        return [.. _groupDictionary.Keys];
    }

    /// <summary>Null for an unknown group.</summary>
    public string[]? GetGroupOptionList(string? name)
    {
        InitController();
        return name is not null && _groupDictionary.TryGetValue(name, out SkinGroup? group) ? group.GetOptions() : null;
    }

    public Dictionary<string, string[]> GetAllGroupsWithOptions()
    {
        InitController();
        return _groupDictionary.ToDictionary(entry => entry.Key, entry => entry.Value.GetOptions());
    }

    public string[] GetAllBoneOverrideGroupNames()
    {
        InitController();
        return [.. _boneOverrideGroupDictionary.Keys];
    }

    /// <summary>
    /// Gives the materials of the atlas, not the overrides that SetMaterialGroup changes.
    /// </summary>
    public List<Material>? GetMaterialForPart(string part) => InitController().GetMaterialsForPart(part);

    public void RestoreMaterialOverrides()
    {
        // Unlike ResetSkinMaterials, this doesn't queue the skin again, so a texture loaded by
        // address returns only when a skin is next put on.
        InitController().RestoreOverrides();
        HandOverMaterials();
    }

    public virtual string[]? GetDropdownOptions(string key) => key == "skin_parts" ? GetSkinNames() : null;

    protected override void PlayTalkingAnimation() => PlayTalking(talkingAnimation);

    protected override void EndTalkingAnimation() => PlayTalking("");

    protected override void SetFlip(bool flip) => InitController().Flip(flip);

    protected override void WhenWoken()
    {
        // PlayTalking doesn't make a controller itself, so one is made as soon as the actor wakes.
        InitController();
        base.WhenWoken();
    }

    protected override void WhenDestroyed()
    {
        _depthRenderer?.OnDestroy();
        _controller?.Cleanup();
    }

    /// <summary>
    /// Makes the controller, and makes it anew where the view has another skeleton, which then wears the same. Without a skeleton it stays as
    /// it is.
    /// </summary>
    private SpineController InitController()
    {
        // Searches only while the field is null, and finds a view on an inactive object, too.
        skeleton ??= SceneObject.GetBelow<SkeletonView>(includeInactive: true);
        // A controller made before there was a skeleton is returned as it is until SkeletonAccess
        // gives one; the next call then replaces it.
        if (_controller is not null && (_controller.Valid || skeleton.SkeletonAccess() is null)) return _controller;
        // Must come before the new controller is made: both are given the same ManagedMaterials,
        // and a later cleanup would destroy overrides that the new one has just made.
        _controller?.Cleanup();
        // The durations are copied here, so changing the fields later has no effect on a
        // controller that already exists.
        _controller = new SpineController(skeleton, ManagedMaterials)
        {
            MixInDuration = mixInDuration, MixOutDuration = mixOutDuration, MixBlendDuration = mixBlendDuration,
        };
        // Made at most once and kept when the controller is replaced; WhenDestroyed ends it.
        if (useDepthWrite && _controller.Valid) _depthRenderer ??= new SpineDepthRenderer(skeleton!, depthWriteOffset);
        // The groups come from authored arrays and not from the skeleton, so a filled lookup
        // serves later controllers.
        if (_groupDictionary.Count == 0) FillGroups();
        if (_activeSkin is { Length: > 0 } && _controller.Valid) _controller.CompoundSkin(_activeSkin);
        // Needs _controller to be assigned already, since OwnedMaterials reads the overrides from
        // it.
        HandOverMaterials();
        return _controller;
    }

    private void FillGroups()
    {
        foreach (SkinGroup group in skinGroups)
        {
            // The first group of a name counts; a later one is left out with a warning.
            if (!_groupDictionary.TryAdd(group.name, group)) Log.Warning($"Duplicate skinGroup {group.name}");
        }
        foreach (BoneOverrideGroup group in boneOverrideGroups)
        {
            if (!_boneOverrideGroupDictionary.TryAdd(group.name, group)) Log.Warning($"Duplicate boneGroup {group.name}");
        }
    }

    private void SetSkin() => InitController().CompoundSkin(_activeSkin);

    private void PlayTalking(string? animation)
    {
        // Tests the authored talkingAnimation and not the argument, because EndTalkingAnimation
        // passes an empty name that must still reach the controller.
        if (_controller is not { Valid: true } controller || string.IsNullOrEmpty(talkingAnimation))
            Log.Warning($"Talking Animations have not been setup for {Name}");
        else
            controller.PlayAnimation(new SpineTrackModel { Track = talkingTrack, Animation = animation, Blend = 1 });
    }

    /// <summary>The tint of the UX object is for all that the actor is drawn with, now or later.</summary>
    private void HandOverMaterials() => ScriptableUXObject.FromGameObject(SceneObject)?.TakeMaterials(this);
}
