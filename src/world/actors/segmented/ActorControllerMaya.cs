using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.MayaSkinData;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>A modelled character that an animator moves. What it has on decides which of its meshes show, and with which textures.</summary>
public partial class ActorControllerMaya : ActorControllerAnimator, IMaterialOwner
{
    private static readonly ScriptMembers<ActorControllerMaya> _members = new ScriptMembers<ActorControllerMaya>(ActorMembers)
        .Settable("active_parts", actor => actor._activePartNames.ToArray(), (actor, keys) => actor.ApplySkin(keys))
        .Settable("active_colors", actor => actor._activeColorNames, (actor, keys) => actor.ApplyColors(keys))
        .Value("active_tags", actor => actor.activeTags)
        .Value("get_all_parts", actor => actor.partNames)
        .Value("get_all_colors", actor => actor.colorAddresses)
        .Value("get_all_tags", actor => actor.tagNames)
        .Function("apply_skin", actor => actor.ApplySkin)
        .Function("add_part", actor => actor.AddPart)
        .Function("apply_colors", actor => actor.ApplyColors)
        .Function("apply_default_skin", actor => actor.ApplyDefaultSkin)
        .Function("has_tag", actor => actor.HasTag)
        .Function("tag_count", actor => actor.TagCount)
        .Function("tag_data", actor => actor.TagData)
        .Function("get_part_tags", actor => actor.GetPartTags)
        .Function("get_filtered_parts", actor => actor.GetFilteredParts);

    private readonly List<MayaSkinPart> _activePartData = [];

    /// <summary>The keys of the active parts.</summary>
    private readonly List<string> _activePartNames = [];

    private string[] _activeColorNames = [];

    /// <summary>The meshes that the latest request needs, and those that are shown.</summary>
    private List<MayaSkinPart.Assignment> _awaitedAssignments = [];
    private List<MayaSkinPart.Assignment> _activeAssignments = [];

    private ApplyPhase _applyPhase;

    public enum ApplyPhase
    {
        Idle = 0,
        QueueLoad = 1,
        Load = 2,
        Apply = 3,
    }

    public IReadOnlyList<MayaSkinPart.Assignment> ActiveAssignments => _activeAssignments;

    protected override ScriptMembers Members => _members;

    /// <summary>Takes everything off, and puts these parts on when their textures are there. A later request takes the place of one that waits.</summary>
    public void ApplySkin(string[]? keys)
    {
        if (keys is null || !IsAlive) return;
        _activePartData.Clear();
        _activePartNames.Clear();
        foreach (string key in keys) AddPart(key, false);
        activeTags.Clear();
        foreach (string tag in _activePartData.SelectMany(part => part.tags)) activeTags[tag] = TagCount(tag) + 1;
        LoadSkinData();
    }

    /// <summary>Whether the part is known, and wasn't on. Its tags don't count before the next skin.</summary>
    public bool AddPart(string? key, bool apply = true)
    {
        if (key is null || !_parts.TryGetValue(key, out MayaSkinPart? part))
        {
            Log.Warning($"Part missing {key}.");
            return false;
        }
        if (_activePartData.Contains(part)) return false;
        _activePartData.Add(part);
        _activePartNames.Add(key);
        if (apply) LoadSkinData();
        return true;
    }

    /// <summary>Puts colours on, now or with the clothes that are on their way. One that isn't named any more stays until the next clothes.</summary>
    public void ApplyColors(string[]? keys)
    {
        _activeColorNames = keys ?? [];
        if (_applyPhase != ApplyPhase.Idle) return;
        foreach (string key in _activeColorNames)
        {
            if (string.IsNullOrEmpty(key)) continue;
            if (_colors.TryGetValue(key, out MayaColorOption? option)) option.Apply(this);
            else Log.Warning($"Missing color option {key}");
        }
    }

    public void ApplyDefaultSkin()
    {
        if (SceneObject.Scene is null) return;
        ApplySkin(defaultParts);
        ApplyColors(defaultColors);
    }

    protected override void WhenDestroyed()
    {
        foreach (MayaSkinPart.Assignment assignment in _awaitedAssignments.Union(_activeAssignments)) assignment.LetGo(this);
        (_awaitedAssignments, _activeAssignments) = ([], []);
        DestroyMaterials();
    }

    private void LoadSkinData()
    {
        List<MayaSkinPart.Assignment> wanted = [.. _activePartData.SelectMany(part => part.GetAssignments(this)).Distinct()];
        foreach (MayaSkinPart.Assignment given in _awaitedAssignments.Except(wanted).Except(_activeAssignments)) given.LetGo(this);
        _awaitedAssignments = wanted;
        _applyPhase = ApplyPhase.QueueLoad;
        foreach (MayaSkinPart.Assignment assignment in wanted) assignment.Claim(this, AwaitSkinLoad);
        _applyPhase = ApplyPhase.Load;
        AwaitSkinLoad(null);
    }

    /// <summary>
    /// Puts the parts on as soon as nothing is missing. Parts that are there while the loads are being started wait for the others, and
    /// loads that other actors share may end after this one has gone.
    /// </summary>
    private void AwaitSkinLoad(MayaSkinPart.Assignment? assignment)
    {
        if (!IsAlive || _applyPhase != ApplyPhase.Load || !_awaitedAssignments.TrueForAll(static assignment => assignment.IsLoaded)) return;
        if (_awaitedAssignments.Count > 0) ApplySkinData();
        _applyPhase = ApplyPhase.Idle;
        ApplyColors(_activeColorNames);
        ScriptableUXObject.FromGameObject(SceneObject)?.TakeMaterials(this);
    }

    private void ApplySkinData()
    {
        _applyPhase = ApplyPhase.Apply;
        foreach (RendererMaterial entry in _renderMaterials.Values)
        {
            if (entry.renderer is not { IsAlive: true } renderer) continue;
            renderer.SceneObject.SetActive(false);
            entry.Reset();
        }
        foreach (MayaSkinPart.Assignment old in _activeAssignments.Except(_awaitedAssignments)) old.LetGo(this);
        foreach (MayaSkinPart.Assignment assignment in _awaitedAssignments) assignment.Apply(this);
        (_activeAssignments, _awaitedAssignments) = (_awaitedAssignments, []);
    }
}
