/*
 * Turns a bare copy of a model's template into the finished body, using templates that ModelLoads
 * already holds, so it must run before those are forgotten. Build hangs on the attachments first,
 * then gathers animation clips on one player, and last picks colours and optional meshes. The
 * picks come after the attachments because they search everything below the body, parented
 * attachments included. Both draw from the shared random source under a fixed seed, so their order
 * is part of the result.
 */
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Core.CollectionPool;
using CV.Ivra;
using Stage;
using Stage.Animation;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>Completes a body with what its definition adds to the template.</summary>
internal sealed class ModelBuilder(ScriptableUXObject shown, SceneObject body, ProtoModel model, ModelLoads loads)
{
    /// <summary>All copies of a model make the same choices.</summary>
    private const int Seed = -1;

    public void Build()
    {
        foreach (ProtoAttachment attachment in model.Attachments?.Values.AsEnumerable() ?? []) Attach(attachment);
        AddClips();
        RandomState state = SharedRandom.State;
        SharedRandom.Seed(Seed);
        try
        {
            // Colours draw before meshes from one sequence; swapping the two, or adding a draw
            // between them, changes how existing models look.
            PickColors();
            PickMeshes();
        }
        finally
        {
            // The generator is shared, so its state is put back even after an exception; otherwise
            // other users would go on from the fixed seed.
            SharedRandom.State = state;
        }
    }

    private void Attach(ProtoAttachment attachment)
    {
        string name = attachment.Name ?? "";
        // The first attachment of a name wins. A missing name counts as empty, so only one
        // nameless attachment fits.
        if (shown.Attachments.ContainsKey(name))
        {
            Log.Warning($"Tried to add extra attachment {name} to {body.Name}");
            return;
        }

        Transform bone = (body.GetNamedChild(attachment.Bone) ?? body).Transform;
        SceneObject attached;
        // No prefab means an empty object that serves as a named point, while a prefab that didn't
        // load drops the attachment.
        if (string.IsNullOrEmpty(attachment.Prefab)) attached = new SceneObject(name);
        else if (loads.Template(attachment.Prefab) is not { } template) return;
        // An attachment that only follows its bone stays at the top level.
        else attached = shown.Manager.MakeAtHome(() => template.Copy(bone.Position, bone.Rotation));

        if (attached.Get<ObjectTracker>() is { } tracker)
        {
            tracker.target = bone.SceneObject;
        }
        else
        {
            attached.Layer = body.Layer;
            // The parent is set first, so that the position, rotation and scale below are relative
            // to the bone.
            attached.Transform.SetParent(bone, keepWorld: false);
            attached.Transform.LocalPosition = attachment.Position.ToVector3();
            attached.Transform.LocalEulerAngles = attachment.Rotation.ToVector3();
            attached.Transform.LocalScale = attachment.Scale.ToVector3();
        }
        attached.SetActive(attachment.Visible.EvaluateAs(shown.Context, true));
        shown.Attachments.Add(name, attached);
    }

    /// <summary>Takes the clips that the definition names from templates that hold nothing else.</summary>
    private void AddClips()
    {
        if (model.Animations is not { Count: > 0 } animations) return;
        // Clips go to the skin's parent, or to the body if the skin sits on it. Without a skin, an
        // existing player is used, and without either there are no clips.
        SceneObject? skin = body.GetBelow<SkinnedMeshRenderer>(includeInactive: true)?.SceneObject;
        // The bones stand beside the skin.
        SceneObject? target = skin is null ? body.GetBelow<ClipPlayer>(includeInactive: true)?.SceneObject
            : skin == body ? body : skin.Transform.Parent!.SceneObject;
        if (target is null) return;
        ClipPlayer player = target.GetOrAddComponent<ClipPlayer>()!;
        foreach (string address in model.AnimationPrefabs?.Distinct() ?? [])
        {
            if (loads.Template(address)?.Get<ClipPlayer>() is not { } source) continue;
            // Later templates override earlier ones: the last that has a default clip decides it,
            // and the last with a player decides the playback settings.
            player.DefaultClip = source.DefaultClip ?? player.DefaultClip;
            (player.PlayAutomatically, player.AnimatePhysics, player.Culling) = (source.PlayAutomatically, source.AnimatePhysics, source.Culling);
            foreach (ProtoAnimInfo animation in animations.Values)
            {
                if (animation.Name is { } name && source[name] is { } state) player.Add(state.Clip);
            }
        }

        if (player.DefaultClip is not { } first) return;
        // The default clip has to be one the player holds. If a clip of that name was already
        // added, that one is used; if not, the default is added.
        if (player[first.Name] is { } held) player.DefaultClip = held.Clip;
        else player.Add(first);
    }

    private void PickColors()
    {
        if (model.ColorSets is not { Count: > 0 } sets) return;
        using Pool<List<PatternColorControl>>.Returner _ = ListPool<PatternColorControl>.Use(out List<PatternColorControl> patterns);
        body.GetAllBelow(patterns, includeInactive: true);
        if (patterns.Count == 0) return;
        foreach ((string id, List<ProtoColorSet> choices) in sets)
        {
            if (choices is not { Count: > 0 }) continue;
            // One draw per set, made outside the pattern loop, so that all patterns with the same
            // id get matching colours.
            ProtoColorSet picked = choices[SharedRandom.Next(0, choices.Count)];
            foreach (PatternColorControl pattern in patterns)
            {
                if (pattern.SetId == id) pattern.SetColors(picked.Color1, picked.Color2, picked.Color3, picked.Color4, picked.EmissiveColor);
            }
        }
    }

    /// <summary>A template has its choices switched off.</summary>
    private void PickMeshes()
    {
        foreach (ProtoOptionalMeshSet set in model.OptionalMeshSets ?? [])
        {
            if (set.Choices is not { Length: > 0 } choices)
            {
                Log.Warning("NO CHOICES TO PICK");
                continue;
            }
            // The upper bound is exclusive, and -1 means no mesh. With 3 choices the draw gives -1
            // to 2, or 0 to 2 if one must always be on.
            int picked = SharedRandom.Next(set.AlwaysOn ? 0 : -1, choices.Length);
            // An empty choice also shows nothing, and a name that the body lacks is passed over.
            if (picked >= 0 && !string.IsNullOrEmpty(choices[picked])) body.GetNamedChild(choices[picked])?.SetActive(true);
        }
    }
}
