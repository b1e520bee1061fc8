using System;
using System.Numerics;

namespace Stage;

/// <summary>
/// Copies of templates, live objects and data assets. Authored values are copied as they are now, lists and records with all they
/// hold; references inside the copied tree point into the copy; all else is as the constructor leaves it.
/// </summary>
public static class Copying
{
    /// <summary>
    /// Copies an object, or the object of a component, and gives the copy of what was asked. It becomes the last child of the parent
    /// and keeps its local placement; without a parent it goes to the top of the active scene.
    /// </summary>
    public static T Copy<T>(this T original, Transform? parent = null) where T : EngineObject => throw new NotImplementedException();

    /// <summary>Copies to a place in the world.</summary>
    public static T Copy<T>(this T original, Vector3 position, Quaternion rotation, Transform? parent = null)
        where T : EngineObject => throw new NotImplementedException();
}
