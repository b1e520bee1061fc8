using System;
using System.Text;
using CV.Core;
using Stage;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>Looks up parts of objects that may be gone, and sets layers and places.</summary>
public static class UtilityExtensions
{
    /// <inheritdoc cref="Utility.GetNamedChild(SceneObject, string)"/>
    public static SceneObject? GetNamedChild(this SceneObject? parent, string? name) => Utility.GetNamedChild(parent, name);

    /// <inheritdoc cref="Utility.GetNamedChild(SceneObject, string)"/>
    public static SceneObject? GetNamedChild(this Component? parent, string? name) => Utility.GetNamedChild(parent?.SceneObject, name);

    /// <inheritdoc cref="Utility.GetNamedChild{T}(SceneObject, string)"/>
    public static T? GetNamedChild<T>(this SceneObject? parent, string? name) where T : EngineObject =>
        Utility.GetNamedChild<T>(parent, name);

    /// <inheritdoc cref="Utility.GetNamedChild{T}(SceneObject, string)"/>
    public static T? GetNamedChild<T>(this Component? parent, string? name) where T : EngineObject =>
        Utility.GetNamedChild<T>(parent?.SceneObject, name);

    /// <inheritdoc cref="Utility.FindComponent{T}(SceneObject)"/>
    public static T? FindComponent<T>(this SceneObject? parent) where T : class => Utility.FindComponent<T>(parent);

    /// <inheritdoc cref="Utility.FindComponent{T}(SceneObject)"/>
    public static T? FindComponent<T>(this Component? parent) where T : class => Utility.FindComponent<T>(parent?.SceneObject);

    /// <summary>A layer that doesn't exist changes nothing.</summary>
    public static void SetLayer(this SceneObject sceneObject, int layer, bool recursive)
    {
        if ((uint)layer >= Layers.Count) return;
        if (recursive) sceneObject.SetLayers(layer);
        else sceneObject.Layer = layer;
    }

    /// <inheritdoc cref="SetLayer(SceneObject, int, bool)"/>
    public static void SetLayer(this SceneObject sceneObject, string? layer, bool recursive) =>
        sceneObject.SetLayer(Layers.Number(layer), recursive);

    /// <summary>
    /// A time span in days, hours, minutes and seconds, rounded up to whole seconds. What is zero is left out; a blank follows all but the
    /// seconds.
    /// </summary>
    /// <param name="maxNumberPieces">How many of them are written. Days always are.</param>
    public static string ToShortForm(this TimeSpan t, int maxNumberPieces = int.MaxValue)
    {
        t = TimeSpan.FromSeconds((long)Math.Ceiling(t.TotalSeconds));
        var text = new StringBuilder();
        if (t.Days > 0)
        {
            text.Append(t.Days).Append("d ");
            maxNumberPieces--;
        }

        Add(t.Hours, "h ");
        Add(t.Minutes, "m ");
        Add(t.Seconds, "s");
        return text.ToString();

        void Add(int number, string unit)
        {
            if (number > 0 && maxNumberPieces-- > 0) text.Append(number).Append(unit);
        }
    }

    /// <summary>Takes over the place and rotation in the world, and the local scale.</summary>
    public static void SetTransform(this Transform target, Transform source)
    {
        target.Position = source.Position;
        target.EulerAngles = source.EulerAngles;
        target.LocalScale = source.LocalScale;
    }

    /// <inheritdoc cref="SetTransform(Transform, Transform)"/>
    public static void SetTransform(this SceneObject target, Transform source) => target.Transform.SetTransform(source);

    /// <inheritdoc cref="SetTransform(Transform, Transform)"/>
    public static void SetTransform(this Behaviour target, Transform source) => target.Transform.SetTransform(source);

    /// <summary>Switches the object of the player on first.</summary>
    public static void SafePlay(this TimelinePlayer? playableDirector)
    {
        playableDirector.SetGameObjectActive(true);
        playableDirector?.Play();
    }
}
