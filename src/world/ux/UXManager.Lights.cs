using System;
using System.Collections.Generic;
using Stage;

namespace CV.Praxel;

/// <remarks>The lights that effects share, and the place of all that is made at the top level.</remarks>
public partial class UXManager
{
    public const int NumFXLights = 1;

    private readonly List<ScriptableUXLight> _fxLights = [];

    /// <summary>Sets of an episode become the active scene while they are there, and take with them what is made in them.</summary>
    private readonly Scene? _home;

    /// <summary>Makes something in the scene in which the session began.</summary>
    internal T MakeAtHome<T>(Func<T> make)
    {
        if (_home is not { IsLoaded: true } || Stage.Engine.Running?.Scenes is not { } scenes) return make();
        Scene active = scenes.Active;
        scenes.Active = _home;
        try
        {
            return make();
        }
        finally
        {
            scenes.Active = active;
        }
    }

    /// <summary>Takes something off what it hangs on, and out of a set that may go.</summary>
    internal void BringHome(SceneObject part)
    {
        part.Transform.SetParent(null);
        if (_home is not null) Stage.Engine.Current.Scenes.Move(part, _home);
    }

    protected virtual void InitializeFXLights()
    {
        if (Stage.Engine.Running is null) return;
        while (_fxLights.Count < NumFXLights) _fxLights.Add(MakeLight($"FXLight{_fxLights.Count}", true));
        if (CVLightingManager.TintLight is null) CVLightingManager.TintLight = MakeLight("FXEnvTint", false).Light;
    }

    private ScriptableUXLight MakeLight(string name, bool affectsEnvironment) => MakeAtHome(() =>
    {
        // The session before leaves its own behind.
        if (CVLight.LightsByName.GetValueOrDefault(name) is { IsAlive: true } before) before.SceneObject.DestroyNow();
        var holder = new SceneObject(name);
        // A light that is on already doesn't ask any more what it lights.
        holder.SetActive(false);
        CVLight light = holder.Add<CVLight>();
        light.AffectEnvironment = affectsEnvironment;
        holder.SetActive(true);
        ScriptableUXLight script = ScriptableUXLight.Of(light);
        script.Enabled.Set(false);
        return script;
    });
}
