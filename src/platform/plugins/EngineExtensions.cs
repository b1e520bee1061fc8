using System;
using Stage;

namespace CV.Engine;

public static class EngineExtensions
{
    /// <summary>The object's component of that type, added where there is none.</summary>
    public static T GetOrAdd<T>(this SceneObject? sceneObject) where T : Component =>
        sceneObject == null ? throw new ArgumentNullException(nameof(sceneObject)) : sceneObject.Get<T>() ?? sceneObject.Add<T>();
}

public static class Utils
{
    /// <summary>Shortens a secret for a log line. Its last character is never shown.</summary>
    public static string FirstAndLast(string str, int amount) =>
        str.Length < 2 * amount ? str : $"{str[..amount]}...{str.Substring(str.Length - amount - 1, amount)}";
}
