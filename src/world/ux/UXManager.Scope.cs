using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Ivra;
using Stage;

namespace CV.Praxel;

/// <remarks>Functions that all scripts of the session can call.</remarks>
public partial class UXManager
{
    private static Dictionary<string, object?>? _gameConfig_;
    private static Context? _quaternionContext;

    /// <summary>Settings of the game that is played, such as its "project_name". Null where it has none.</summary>
    public static Dictionary<string, object?>? GameConfig => _gameConfig_ ??= LoadGameConfig();

    public static void OverrideGameConfig(Dictionary<string, object?>? config) => _gameConfig_ = config;

    /// <summary>Finds what is shown for an object of the simulation, a number or an object in the scene; for a list, each in turn.</summary>
    public object? GetUX(object? value)
    {
        value = value.UnwrapGettable();
        return value switch
        {
            UXObject or null => value,
            SimObject simObject => GetUXForSim(simObject),
            SceneObject sceneObject => ScriptableUXObject.FromGameObject(sceneObject),
            string => null,
            IEnumerable items => items.Cast<object?>().Select(GetUX).ToList(),
            _ => value.IsNumeric() ? _uxObjectsByID.GetValueOrDefault(ScriptConvert.Convert<int>(value)) : null,
        };
    }

    /// <summary>A light by its name, or one of an object by the object and the name. Without either, one that lights nothing.</summary>
    public virtual ScriptableUXLight GetUXLight(params object?[] arguments) => arguments switch
    {
        [] => ScriptableUXLight.NullLight,
        [var owner, var name, ..] => ScriptableUXLight.Of(
            Utility.GetNamedChild<CVLight>(ScriptConvert.Convert<ScriptableUXObject>(owner)?.GameObject, ScriptConvert.Convert<string>(name))),
        [var name] => ScriptableUXLight.GetLight(ScriptConvert.Convert<string>(name)),
    };

    /// <summary>The angles of looking along the vector.</summary>
    public FVector3 Look(FVector3 vector) => Rotation.ToEuler(Rotation.Look(vector.ToVector3())).ToFVector3();

    public FixedPointNumber Dist(FVector3 vector) => (FixedPointNumber)vector.ToVector3().Length();

    /// <summary>In radians.</summary>
    public FixedPointNumber Atan(FixedPointNumber number) => (FixedPointNumber)MathF.Atan((float)number);

    /// <summary>Rotations go the short way, also those of transforms.</summary>
    public object? Lerp(object? a, object? b, object? t)
    {
        (a, b, t) = (a.UnwrapGettable(), b.UnwrapGettable(), t.UnwrapGettable());
        if (a is Quaternion from && b is Quaternion to) return Rotation.SlerpUnclamped(from, to, ScriptConvert.Convert<float>(t));
        if (a is not ITransform start || b is not ITransform end) return ScriptFunctions.Lerp(a, b, t);
        (FTransform first, FTransform last) = (start.ToFTransform(), end.ToFTransform());
        var share = ScriptConvert.Convert<FixedPointNumber>(t);
        Quaternion turned = Rotation.Slerp(
            Rotation.FromEuler(first.Rotation.ToVector3()), Rotation.FromEuler(last.Rotation.ToVector3()), (float)share);
        return new FTransform(
            FVector3.Lerp(first.Position, last.Position, share),
            Rotation.ToEuler(turned).ToFVector3(),
            FVector3.Lerp(first.Scale, last.Scale, share));
    }

    /// <summary>Like <see cref="Lerp"/>, but a transform looks where it goes.</summary>
    public object? DLerp(object? a, object? b, object? t)
    {
        (a, b, t) = (a.UnwrapGettable(), b.UnwrapGettable(), t.UnwrapGettable());
        if (a is Quaternion from && b is Quaternion to) return Rotation.Slerp(from, to, ScriptConvert.Convert<float>(t));
        if (a is not ITransform start || b is not ITransform end) return ScriptFunctions.Lerp(a, b, t);
        (FTransform first, FTransform last) = (start.ToFTransform(), end.ToFTransform());
        return new FTransform(
            (FVector3)ScriptFunctions.Lerp(first.Position, last.Position, t)!,
            Look(last.Position - first.Position),
            (FVector3)ScriptFunctions.Lerp(first.Scale, last.Scale, t)!);
    }

    private static Dictionary<string, object?>? LoadGameConfig() => null;

    private static Quaternion X_Rot(float angle) => Rotation.AboutAxis(Vector3.UnitX, angle);

    private static Quaternion Y_Rot(float angle) => Rotation.AboutAxis(Vector3.UnitY, angle);

    private static Quaternion Z_Rot(float angle) => Rotation.AboutAxis(Vector3.UnitZ, angle);

    private static Context BuildQuaternionContext() => Context.Create()
        .Set("identity", Quaternion.Identity)
        .SetFunction("slerp", Rotation.Slerp)
        .SetFunction("slerp_unclamped", Rotation.SlerpUnclamped)
        .SetFunction("angle", Rotation.Angle)
        .SetFunction("angle_axis", static (float angle, Vector3 axis) => Rotation.AboutAxis(axis, angle))
        .SetFunction("x_rot", X_Rot)
        .SetFunction("y_rot", Y_Rot)
        .SetFunction("z_rot", Z_Rot);

    private Context BuildContext(IScriptInspectable? scope) =>
        Context.Create(ScriptFunctions.Context, new RandContext(Random), scope)
            .Set("rand", Random)
            .Set("ux_manager", this)
            .Set("time_provider", this)
            .Set("delayed_invoke_scheduler", this)
            .Set("value_scope", "UX")
            .Set("default_telemetry_scope", TelemetryScope.Shared)
            .Set("task_manager", _taskManager)
            .Set("async_task_manager", _asyncTaskManager)
            .Set("bind_registry", _bindRegistry)
            .Set("event_dispatcher", _eventDispatcher)
            .Set("message_box_handler", this)
            .Set("quaternion", _quaternionContext ??= BuildQuaternionContext())
            .SetFunction("look", Look)
            .SetFunction("dist", Dist)
            .SetFunction("lerp", Lerp)
            .SetFunction("dlerp", DLerp)
            .SetFunction("atan", Atan)
            .SetFunction("get_ux", GetUX)
            .SetFunction("get_light", GetUXLight)
            .SetGetter("fx_light", () => _fxLights)
            .SetGetter("now", () => Now)
            .SetGetter("game_config", static () => GameConfig)
            .Set("player_prefs", CVPlayerPrefs.Instance.AsScriptInspectable());
}
