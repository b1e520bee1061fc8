using CV.Praxel;
using Stage;

namespace CV.Core;

/// <summary>The views of engine objects and of other things that the program offers to scripts, in the order that decides ties.</summary>
internal static class EngineInspectors
{
    public static void Register()
    {
        ScriptInspectors.Register<ScriptBehaviour>(static behaviour => new BehaviourInspector(behaviour));
        ScriptInspectors.Register<SceneObject>(SceneObjectInspector.Create);
        ScriptInspectors.Register<Transform>(static transform => new TransformInspector(transform));
        ScriptInspectors.Register<IPrefs>(static prefs => new IPrefsInspector(prefs));
    }
}
