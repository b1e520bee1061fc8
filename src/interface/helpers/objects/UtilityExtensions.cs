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
    public static SceneObject? GetNamedChild(this SceneObject? parent_, string? name_) => Utility.GetNamedChild(parent_, name_);

    /// <inheritdoc cref="Utility.GetNamedChild(SceneObject, string)"/>
    public static SceneObject? GetNamedChild(this Component? parent_, string? name_) => Utility.GetNamedChild(parent_?.SceneObject, name_);

    /// <inheritdoc cref="Utility.GetNamedChild{T}(SceneObject, string)"/>
    public static T? GetNamedChild<T>(this SceneObject? parent_, string? name_) where T : EngineObject =>
        Utility.GetNamedChild<T>(parent_, name_);

    /// <inheritdoc cref="Utility.GetNamedChild{T}(SceneObject, string)"/>
    public static T? GetNamedChild<T>(this Component? parent_, string? name_) where T : EngineObject =>
        Utility.GetNamedChild<T>(parent_?.SceneObject, name_);

    /// <inheritdoc cref="Utility.FindComponent{T}(SceneObject)"/>
    public static T? FindComponent<T>(this SceneObject? parent_) where T : class => Utility.FindComponent<T>(parent_);

    /// <inheritdoc cref="Utility.FindComponent{T}(SceneObject)"/>
    public static T? FindComponent<T>(this Component? parent_) where T : class => Utility.FindComponent<T>(parent_?.SceneObject);

    /// <summary>A layer that doesn't exist changes nothing.</summary>
    public static void SetLayer(this SceneObject object_, int layer_, bool recursive_)
    {
        if ((uint)layer_ >= Layers.Count) return;
        if (recursive_) object_.SetLayers(layer_);
        else object_.Layer = layer_;
    }

    /// <inheritdoc cref="SetLayer(SceneObject, int, bool)"/>
    public static void SetLayer(this SceneObject object_, string? layer_, bool recursive_) =>
        object_.SetLayer(Layers.Number(layer_), recursive_);

    /// <summary>
    /// A time span in days, hours, minutes and seconds, rounded up to whole seconds. What is zero is left out; a blank follows all but the
    /// seconds.
    /// </summary>
    /// <param name="maxNumberPieces_">How many of them are written. Days always are.</param>
    public static string ToShortForm(this TimeSpan t_, int maxNumberPieces_ = int.MaxValue)
    {
        t_ = TimeSpan.FromSeconds((long)Math.Ceiling(t_.TotalSeconds));
        var text = new StringBuilder();
        if (t_.Days > 0)
        {
            text.Append(t_.Days).Append("d ");
            maxNumberPieces_--;
        }

        Add(t_.Hours, "h ");
        Add(t_.Minutes, "m ");
        Add(t_.Seconds, "s");
        return text.ToString();

        void Add(int number, string unit)
        {
            if (number > 0 && maxNumberPieces_-- > 0) text.Append(number).Append(unit);
        }
    }

    /// <summary>Takes over the place and rotation in the world, and the local scale.</summary>
    public static void SetTransform(this Transform target_, Transform source_)
    {
        target_.Position = source_.Position;
        target_.EulerAngles = source_.EulerAngles;
        target_.LocalScale = source_.LocalScale;
    }

    /// <inheritdoc cref="SetTransform(Transform, Transform)"/>
    public static void SetTransform(this SceneObject target_, Transform source_) => target_.Transform.SetTransform(source_);

    /// <inheritdoc cref="SetTransform(Transform, Transform)"/>
    public static void SetTransform(this Behaviour target_, Transform source_) => target_.Transform.SetTransform(source_);

    /// <summary>Switches the object of the player on first.</summary>
    public static void SafePlay(this TimelinePlayer? playableDirector_)
    {
        playableDirector_.SetGameObjectActive(true);
        playableDirector_?.Play();
    }
}
