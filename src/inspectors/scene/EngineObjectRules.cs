/*
 * Adds conversions to ScriptConvert, so that a script value of one type can fill a parameter of
 * another. Register has to run before scripts depend on them. Simple cases are lambdas, while
 * ToComponent and ToInspected serve several target types and so receive the wanted type as an
 * argument.
 */
using System;
using System.Numerics;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.UI;

namespace CV.Core;

/// <summary>Lets scripts pass engine objects and layers where something else of the same meaning is expected.</summary>
internal static class EngineObjectRules
{
    public static void Register()
    {
        ScriptConvert.Register<Transform, FTransform>(static transform => transform.ToFTransform(), t2match: TypeMatch.Exact);
        // The scale's X carries the field of view: a camera at 60 becomes a transform with scale
        // (60, 1, 1).
        ScriptConvert.RegisterExact<Camera, FTransform>(static camera =>
            camera.Transform.ToFTransform() with { Scale = new Vector3(camera.FieldOfView, 1, 1).ToFVector3() });
        ScriptConvert.Register<SceneObject, Component>(ToComponent, TypeMatch.Exact);
        foreach (Type handler in (Type[])[typeof(IClickHandler), typeof(IDragHandler), typeof(IUpHandler), typeof(IDownHandler)])
            ScriptConvert.Register(typeof(SceneObject), handler, ToComponent, TypeMatch.Exact, TypeMatch.Exact);
        ScriptConvert.Register<Behaviour, SceneObject?>(
            static behaviour => behaviour.SceneObject is { IsAlive: true } owner ? owner : null, t2match: TypeMatch.Exact);
        ScriptConvert.Register<TransformInspector, Transform>(ToInspected, TypeMatch.Exact);
        foreach (Type general in (Type[])[typeof(Component), typeof(EngineObject)])
            ScriptConvert.Register(typeof(TransformInspector), general, ToInspected, TypeMatch.Exact, TypeMatch.Exact);

        // The two special words must match exactly, case included. Other text is a list of layer
        // names, so "A, B" gives the layers A and B.
        ScriptConvert.RegisterExact<string, LayerMask>(static names => names switch
        {
            "Everything" => LayerMask.Everything,
            "Nothing" => LayerMask.Nothing,
            _ => LayerMask.Of(names.Split(',', StringSplitOptions.TrimEntries)),
        });
    }

    /// <summary>Null where the object has none of that type.</summary>
    private static bool ToComponent(object? value, Type type, out object? result)
    {
        // True even when the result is null: the conversion counts as done, with nothing found.
        result = ((SceneObject)value!).Get(type);
        return true;
    }

    /// <summary>Null where the transform is gone, or isn't the kind that was asked for.</summary>
    private static bool ToInspected(object? value, Type type, out object? result)
    {
        Transform? inspected = ((TransformInspector)value!).Inspected;
        // IsInstanceOfType is false for null, so a missing transform takes the same path as one of
        // the wrong type.
        result = type.IsInstanceOfType(inspected) ? inspected : null;
        return true;
    }
}
