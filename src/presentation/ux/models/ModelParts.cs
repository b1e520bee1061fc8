using CV.Engine;
using CV.Praxel;
using Stage;
using Stage.Assets;
using Stage.Drawing;

namespace Corvane.Kelvar
{
    /// <summary>A figure that can fall down. Its limbs have no bodies yet, so that it stays as it is.</summary>
    public class CVRagdoll : ScriptBehaviour
    {
        public void ActivateRagdoll()
        {
        }
    }
}

namespace CV.Praxel
{
    /// <summary>Stands where its target stands.</summary>
    public class ObjectTracker : ScriptBehaviour
    {
        [Authored]
        public SceneObject? target;

        protected override void AfterFrame()
        {
            if (target is { IsAlive: true }) Transform.Position = target.Transform.Position;
        }
    }

    /// <summary>Gives its renderer a texture by its key.</summary>
    public class ReplaceTexture : ScriptBehaviour
    {
        public string TextureProperty = "_MainTex";

        private AssetHandle<Texture>? _loading;

        public void SetTexture(string path_)
        {
            AddressablesManager.CancelAssetRequest(_loading);
            _loading = AddressablesManager.LoadAssetAsync<Texture>(path_, handle =>
            {
                if (handle is { IsValid: true, Result: { } texture } && IsAlive && SceneObject.Get<Renderer>()?.Material is { } material)
                    material.SetTexture(TextureProperty, texture);
            });
        }

        protected override void WhenDestroyed() => AddressablesManager.CancelAssetRequest(_loading);
    }
}
