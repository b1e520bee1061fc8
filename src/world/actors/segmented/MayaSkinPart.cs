using System;
using System.Collections.Generic;
using CV.Engine;
using CV.Praxel;
using Stage;
using Stage.Drawing;

namespace CV.MayaSkinData;

/// <summary>How a layer of clothes lies on those below.</summary>
public enum MeshBlendModes
{
    Alpha = 0,
    Multiply = 1,
    Add = 2,
}

/// <summary>Something that a modelled character can have on: the meshes that it shows, and their textures.</summary>
[Authored]
public sealed class MayaSkinPart
{
    // By layer.
    public static readonly ShaderProperty[] LayerBase = [STPID("_MainTex"), STPID("_MainTex1"), STPID("_MainTex2")];
    public static readonly ShaderProperty[] LayerMask = [STPID("_Mask0"), STPID("_Mask1"), STPID("_Mask2")];
    public static readonly ShaderProperty[] Gradients = [STPID("_Grad0"), STPID("_Grad1"), STPID("_Grad2")];
    public static readonly ShaderProperty[] Blends = [STPID("_Blend0"), STPID("_Blend1"), STPID("_Blend2")];

    public static readonly ShaderProperty BlendMode = STPID("_BlendMode");

    public string name = "";
    public string[] tags = [];
    public Assignment[] assignments = [];

    /// <summary>Colours for this part alone.</summary>
    public MayaColorOptionGroup?[] colorOptions = [];

    public AltTag[] alternates = [];

    public static ShaderProperty STPID(string name) => name;

    /// <summary>A wrong number in a record mustn't keep the rest of the clothes off.</summary>
    internal static bool HasLayer(int layer, string mesh)
    {
        if ((uint)layer < LayerBase.Length) return true;
        Log.Warning($"There is no layer {layer} for mesh {mesh}.");
        return false;
    }

    public Assignment[] GetAssignments(ActorControllerMaya actor) => AlternatePath(actor).assignments;

    /// <summary>The part that takes the place of this one beside others that the actor has on: flat hair below a hat.</summary>
    public MayaSkinPart AlternatePath(ActorControllerMaya actor)
    {
        foreach (AltTag alternate in alternates)
        {
            if (!actor.HasTag(alternate.tag)) continue;
            if (actor.GetPartData(alternate.alt) is { } part) return part;
            Log.Warning($"Failed to apply alt {alternate.alt} using the original part or another alt.");
        }
        return this;
    }

    /// <summary>Another part for when one with the tag is on, by its key.</summary>
    [Authored]
    public sealed class AltTag
    {
        public string tag = "";
        public string alt = "";
    }

    /// <summary>The textures of a mesh. All actors share them: the last one that lets go of them unloads them.</summary>
    [Authored]
    public sealed class Assignment
    {
        public string mesh = "";
        public CVAddressableAsset<Texture> addressableTexture = new();
        public CVAddressableAsset<Texture> colorMask = new();
        public MeshBlendModes blend;
        public int layer;

        private readonly HashSet<ActorControllerMaya> _users = [];
        private readonly List<Action<Assignment>> _waiting = [];
        private bool _isLoading;

        public bool IsLoaded => addressableTexture.IsLoaded && colorMask.IsLoaded;

        /// <summary>Loads the textures for an actor, until it lets go of them.</summary>
        public void Claim(ActorControllerMaya user, Action<Assignment> callback)
        {
            _users.Add(user);
            Load(callback);
        }

        public void LetGo(ActorControllerMaya user)
        {
            if (_users.Remove(user) && _users.Count == 0) Unload();
        }

        /// <summary>Calls back when both textures are there or can't be had; twice, where they were before.</summary>
        public void Load(Action<Assignment> callback)
        {
            if (_isLoading)
            {
                _waiting.Add(callback);
                return;
            }
            // The end of an episode takes all its textures away.
            if (addressableTexture.Asset is { IsAlive: false } || colorMask.Asset is { IsAlive: false }) Unload();
            _isLoading = !IsLoaded;
            Fetch(addressableTexture);
            Fetch(colorMask);

            void Fetch(CVAddressableAsset<Texture> texture)
            {
                if (texture.IsLoaded) AwaitLoad(callback);
                else texture.Load(() => AwaitLoad(callback));
            }
        }

        public void AwaitLoad(Action<Assignment> onLoaded)
        {
            if (!IsLoaded) return;
            _isLoading = false;
            Action<Assignment>[] waiting = [onLoaded, .. _waiting];
            _waiting.Clear();
            foreach (Action<Assignment> callback in waiting) callback(this);
        }

        public void Unload()
        {
            _isLoading = false;
            _waiting.Clear();
            addressableTexture.Unload();
            colorMask.Unload();
        }

        /// <summary>Shows the mesh with its textures.</summary>
        public void Apply(ActorControllerMaya actor)
        {
            if (actor.GetRenderer(mesh) is not { } renderer || actor.GetRenderedMaterial(renderer) is not { } material)
            {
                Log.Warning($"Material not returned for mesh {mesh}.");
                return;
            }
            if (!HasLayer(layer, mesh)) return;
            material.SetTexture(LayerBase[layer], addressableTexture.Asset);
            material.SetTexture(LayerMask[layer], colorMask.Asset);
            material.SetInt(BlendMode, (int)blend);
            renderer.SceneObject.SetActive(true);
        }
    }
}
