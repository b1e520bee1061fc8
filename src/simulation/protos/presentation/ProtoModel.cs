/*
 * Describes a body as plain data: the model, what hangs on it, its colour sets and its optional
 * meshes. The model holds the other three in dictionaries and lists, which stay null when a
 * definition leaves them out. Each class lists its fields in a static table that starts from the
 * entries of ProtoBase, and returns that table through Members. The only work done here is the
 * asset query, which reports the path of the model's template.
 */
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>The parts that make up the body of a presented object.</summary>
public class ProtoModel : ProtoBase, IAssetQueryable, IScriptInspectable
{
    public string? AnimationPrefab;

    /// <summary>Templates with the clips that <see cref="Animations"/> name.</summary>
    public List<string>? AnimationPrefabs;

    public Dictionary<string, ProtoAnimInfo>? Animations;
    public Dictionary<string, string>? AnimatorControllers;
    public Dictionary<string, ProtoAttachment>? Attachments;

    /// <summary>The names by which scripts know parts of the model.</summary>
    public Dictionary<string, string>? Bones;

    /// <summary>One set of each list is picked by chance.</summary>
    public Dictionary<string, List<ProtoColorSet>>? ColorSets;

    /// <summary>
    /// In seconds, for animations whose own Blend is below zero. Blend starts at -1, so an
    /// animation that sets none takes this value, while one with 0.25 keeps it, and a Blend of 0
    /// counts as set.
    /// </summary>
    public float DefaultBlendTime;
    public string? LightingMode;
    public List<ProtoOptionalMeshSet>? OptionalMeshSets;

    /// <summary>Whether instances of <see cref="Prefab"/> are kept for later objects.</summary>
    public bool Pool;

    /// <summary>The template that the object is built from.</summary>
    public string? Prefab;

    public FixedPointNumber Radius;

    /// <summary>The object in <see cref="Scenes"/> that becomes the body.</summary>
    public string? Root;

    /// <summary>
    /// An expression, so it needs a scope before it gives a value, unlike the fixed Rotation of an
    /// attachment.
    /// </summary>
    public Expression? Rotation;
    /// <summary>
    /// Starts at one so that a definition without a scale keeps its size; the plain default of the
    /// number would be zero.
    /// </summary>
    public FixedPointNumber Scale = FixedPointNumber.One;
    public string[]? Scenes;
    public string? Texture;

    /// <summary>
    /// A new field needs an entry here as well. The lambdas return references, through which a
    /// value can be read or set in place. AnimationPrefab is the one entry without a second,
    /// lower-case name.
    /// </summary>
    public static new readonly StoredMembers<ProtoModel> Stored = new(ProtoBase.Stored)
    {
        { "AnimationPrefab", model => ref model.AnimationPrefab },
        { "AnimationPrefabs", "animation_prefabs", model => ref model.AnimationPrefabs },
        { "Animations", "animations", model => ref model.Animations },
        { "AnimatorControllers", "animator_controllers", model => ref model.AnimatorControllers },
        { "Attachments", "attachments", model => ref model.Attachments },
        { "Bones", "bones", model => ref model.Bones },
        { "ColorSets", "color_sets", model => ref model.ColorSets },
        { "DefaultBlendTime", "default_blend_time", model => ref model.DefaultBlendTime },
        { "LightingMode", "lighting_mode", model => ref model.LightingMode },
        { "OptionalMeshSets", "optional_mesh_sets", model => ref model.OptionalMeshSets },
        { "Pool", "pool", model => ref model.Pool },
        { "Prefab", "prefab", model => ref model.Prefab },
        { "Radius", "radius", model => ref model.Radius },
        { "Root", "root", model => ref model.Root },
        { "Rotation", "rotation", model => ref model.Rotation },
        { "Scale", "scale", model => ref model.Scale },
        { "Scenes", "scenes", model => ref model.Scenes },
        { "Texture", "texture", model => ref model.Texture },
    };

    /// <summary>
    /// A derived model with fields of its own has to override this again with its own table, or
    /// those fields stay out of reach.
    /// </summary>
    protected override StoredMembers Members => Stored;

    /// <summary>
    /// Passes on Prefab alone, even when it is null, so the report has to accept null. A derived
    /// model with further assets can override this.
    /// </summary>
    public virtual void QueryAssets(IAssetQueryReport report) => report.ReportAssetPath(Prefab);
}

/// <summary>Something that hangs on a part of a model.</summary>
public class ProtoAttachment : ProtoBase, IScriptInspectable
{
    public string? Bone;
    public string? Lighting;
    public string? Name;
    public FVector3 Position;
    public string? Prefab;
    public FVector3 Rotation;
    /// <summary>
    /// One on each axis, so an attachment that names no scale isn't shrunk to nothing.
    /// </summary>
    public FVector3 Scale = FVector3.One;
    public bool Trail;
    /// <summary>
    /// Kept as an expression and not evaluated here; null when the definition gives no condition.
    /// </summary>
    public Expression? Visible;

    public static new readonly StoredMembers<ProtoAttachment> Stored = new(ProtoBase.Stored)
    {
        { "Bone", "bone", attachment => ref attachment.Bone },
        { "Lighting", "lighting", attachment => ref attachment.Lighting },
        { "Name", "name", attachment => ref attachment.Name },
        { "Position", "position", attachment => ref attachment.Position },
        { "Prefab", "prefab", attachment => ref attachment.Prefab },
        { "Rotation", "rotation", attachment => ref attachment.Rotation },
        { "Scale", "scale", attachment => ref attachment.Scale },
        { "Trail", "trail", attachment => ref attachment.Trail },
        { "Visible", "visible", attachment => ref attachment.Visible },
    };

    protected override StoredMembers Members => Stored;
}

public class ProtoColorSet : ProtoBase, IScriptInspectable
{
    /// <summary>
    /// These colours have no starting value of their own, so one that a definition leaves out holds
    /// the default of CVColor, not white as in ProtoLight.
    /// </summary>
    public CVColor Color1;
    public CVColor Color2;
    public CVColor Color3;
    public CVColor Color4;
    public CVColor EmissiveColor;

    public static new readonly StoredMembers<ProtoColorSet> Stored = new(ProtoBase.Stored)
    {
        { "Color1", "color1", colors => ref colors.Color1 },
        { "Color2", "color2", colors => ref colors.Color2 },
        { "Color3", "color3", colors => ref colors.Color3 },
        { "Color4", "color4", colors => ref colors.Color4 },
        { "EmissiveColor", "emissive_color", colors => ref colors.EmissiveColor },
    };

    protected override StoredMembers Members => Stored;
}

/// <summary>Parts of a model of which at most one is shown, picked by chance.</summary>
public class ProtoOptionalMeshSet : ProtoBase, IScriptInspectable
{
    public bool AlwaysOn;
    /// <summary>
    /// Null when the definition lists none, which is different from an empty array.
    /// </summary>
    public string[]? Choices;

    public static new readonly StoredMembers<ProtoOptionalMeshSet> Stored = new(ProtoBase.Stored)
    {
        { "AlwaysOn", "always_on", meshes => ref meshes.AlwaysOn },
        { "Choices", "choices", meshes => ref meshes.Choices },
    };

    protected override StoredMembers Members => Stored;
}
