using System.Diagnostics.CodeAnalysis;
using Stage;

namespace CV.Praxel;

/// <remarks>Objects with all that stands below them, also what is inactive.</remarks>
public static partial class EngineExtensions
{
    [return: NotNullIfNotNull(nameof(object_))]
    public static T? GetOrAddComponent<T>(this SceneObject? object_) where T : Component =>
        object_ is { IsAlive: true } ? object_.Get<T>() ?? object_.Add<T>() : null;

    public static void SetLayers(this SceneObject object_, int layer_)
    {
        object_.Layer = layer_;
        foreach (Transform child in object_.Transform.Children) child.SceneObject.SetLayers(layer_);
    }
}

public static class UtilityExtensions
{
    /// <inheritdoc cref="Utility.GetNamedChild(SceneObject, string)"/>
    public static SceneObject? GetNamedChild(this SceneObject? parent_, string? name_) => Utility.GetNamedChild(parent_, name_);

    /// <inheritdoc cref="Utility.GetNamedChild{T}(SceneObject, string)"/>
    public static T? GetNamedChild<T>(this SceneObject? parent_, string? name_) where T : EngineObject =>
        Utility.GetNamedChild<T>(parent_, name_);

    /// <summary>A layer that doesn't exist changes nothing.</summary>
    public static void SetLayer(this SceneObject object_, int layer_, bool recursive_)
    {
        if ((uint)layer_ >= Layers.Count) return;
        if (recursive_) object_.SetLayers(layer_);
        else object_.Layer = layer_;
    }

    public static void SetLayer(this SceneObject object_, string? layer_, bool recursive_) =>
        object_.SetLayer(Layers.Number(layer_), recursive_);
}
