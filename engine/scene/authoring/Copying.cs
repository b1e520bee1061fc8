using System;
using System.Numerics;

namespace Stage;

/// <summary>
/// Copies of templates, live objects and data assets. Authored values are copied as they are now, lists and records with all that
/// they hold. References inside of a copied tree point into the copy; all else is as the constructor leaves it.
/// </summary>
public static class Copying
{
    private const string Suffix = "(Clone)";

    /// <summary>
    /// Copies an object, or the object of a component, and gives the copy's part that was asked for. The copy becomes the last child
    /// of the parent and keeps its local placement; without a parent it goes to the top of the active scene.
    /// </summary>
    public static T Copy<T>(this T original, Transform? parent = null) where T : EngineObject => Copy(original, parent, null);

    /// <summary>As <see cref="Copy{T}(T, Transform?)"/>, but at a position in the world.</summary>
    public static T Copy<T>(this T original, Vector3 position, Quaternion rotation, Transform? parent = null) where T : EngineObject =>
        Copy(original, parent, (position, rotation));

    private static T Copy<T>(T original, Transform? parent, (Vector3 Position, Quaternion Rotation)? world) where T : EngineObject
    {
        if (original == null) throw new ArgumentException("What is to be copied has been destroyed.", nameof(original));
        if ((original as SceneObject ?? (original as Component)?.SceneObject) is not { IsAlive: true } from)
        {
            EngineObject asset = original.CopyAlone();
            asset.Name = original.Name + Suffix;
            return (T)asset;
        }

        SceneObject copy = Copier.CopyTree(from);
        copy.Name = from.Name + Suffix;
        EngineObject part = original is Component component ? Copier.Counterpart(component, from, copy)! : copy;
        if (parent != null) copy.Transform.MoveTo(parent, keepWorld: false);
        if (world is { } at) (copy.Transform.Position, copy.Transform.Rotation) = at;
        if (parent == null)
        {
            copy.Enter(Engine.Current.Scenes.Active);
        }
        else
        {
            copy.SetScene(parent.SceneObject.Scene);
            copy.Refresh();
        }

        return (T)part;
    }
}
