using System.Numerics;
using Corvane.Kelvar;
using CV.Praxel;
using Quorrel.UI;
using Stage;
using Stage.Animation;
using Stage.Drawing;
using Stage.Input;
using Stage.Particles;
using Stage.Physics;
using Stage.Text;
using Stage.UI;

namespace CV.Core;

/// <summary>The views of engine objects, and of other things that scripts read but don't compute with.</summary>
internal static class EngineInspectors
{
    public static void Register()
    {
        ScriptInspectors.Register<CVTiltShift>(static effect => new CVTiltShiftInspector(effect));
        ScriptInspectors.Register<Shake>(static shake => new ShakeInspector(shake));
        ScriptInspectors.Register<ClipState>(static state => new AnimationStateInspector(state));
        ScriptInspectors.Register<AnimatorParameter>(static parameter => new AnimatorControllerParameterInspector(parameter));
        ScriptInspectors.Register<Animator>(static animator => new AnimatorInspector(animator));
        ScriptInspectors.Register<ScriptBehaviour>(static behaviour => new BehaviourInspector(behaviour));
        ScriptInspectors.Register<CVButton>(static button => new CVButtonInspector(button));
        ScriptInspectors.Register<CVRenderSettings>(static settings => new CVRenderSettingsInspector(settings));
        ScriptInspectors.Register<BoxCollider>(BoxColliderInspector.Create);
        ScriptInspectors.Register<Camera>(CameraInspector.Create);
        ScriptInspectors.Register<CameraBrain>(static brain => new CameraRigBrainInspector(brain));
        ScriptInspectors.Register<SmoothPath>(static path => new SmoothPathInspector(path));
        ScriptInspectors.Register<VirtualCamera>(static camera => new VirtualCameraInspector(camera));
        ScriptInspectors.Register<SceneObject>(SceneObjectInspector.Create);
        ScriptInspectors.Register<Image>(static image => new ImageInspector(image));
        ScriptInspectors.Register<LineRenderer>(LineRendererInspector.Of);
        ScriptInspectors.Register<Material>(static material => new MaterialInspector(material));
        ScriptInspectors.Register<ParticleSystem>(static particles => new ParticleSystemInspector(particles));
        ScriptInspectors.Register<Plane>(static plane => new PlaneInspector(plane));
        ScriptInspectors.Register<TimelinePlayer>(static director => new PlayableDirectorInspector(director));
        ScriptInspectors.Register<RawImage>(static image => new RawImageInspector(image));
        ScriptInspectors.Register<Renderer>(static renderer => new RendererInspector(renderer));
        ScriptInspectors.Register<ScrollView>(static view => new ScrollRectInspector(view));
        ScriptInspectors.Register<Slider>(SliderInspector.Of);
        ScriptInspectors.Register<TextAnimation>(static animation => new TextAnimationInspector(animation));
        ScriptInspectors.Register<Label>(static label => new TextInspector(label));
        ScriptInspectors.Register<InputField>(static field => new MeshTextInputFieldInspector(field));
        ScriptInspectors.Register<MeshText>(static label => new MeshTextInspector(label));
        ScriptInspectors.Register<MeshTextUI>(static label => new MeshTextUIInspector(label));
        ScriptInspectors.Register<TextureAtlasIndex>(static atlas => new TextureAtlasIndexInspector(atlas));
        ScriptInspectors.Register<Touch>(static touch => new TouchInspector(touch));
        ScriptInspectors.Register<Transform>(static transform => new TransformInspector(transform));
        ScriptInspectors.Register<IPrefs>(static prefs => new IPrefsInspector(prefs));
    }
}
