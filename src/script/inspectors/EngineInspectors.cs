namespace CV.Core;

/// <summary>The views of engine objects and of other things that the program offers to scripts, in the order that decides ties.</summary>
internal static class EngineInspectors
{
    public static void Register() => ScriptInspectors.Register<IPrefs>(static prefs => new IPrefsInspector(prefs));
}
