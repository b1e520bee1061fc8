using System.Collections.Generic;
using Stage;

namespace CV.Praxel;

/// <summary>Each object below it is a set of lights with its own render settings. One set is switched on at a time.</summary>
public class CVLightingManager : ScriptBehaviour
{
    private static CVLightingManager? _instance;

    private readonly Dictionary<string, CVRenderSettings?> _renderSettings = [];
    private string? _currentLightSet;
    private CVRenderSettings? _currentRenderSettings;

    /// <summary>Those of the set that is on; null where none is.</summary>
    public static CVRenderSettings? CurrentRenderSettings =>
        _instance is { IsAlive: true, _currentRenderSettings: { IsAlive: true } settings } ? settings : null;

    /// <summary>An unknown name leaves no set on.</summary>
    /// <param name="force_">Switches even where the set is on already; without a name it is "Default" then.</param>
    public static void SetLightSet(string? name_, bool force_)
    {
        if (_instance is { IsAlive: true } manager) manager.SwitchToLightSet(name_, force_);
    }

    protected override void WhenWoken()
    {
        foreach (Transform child in Transform.Children)
        {
            child.SceneObject.SetActive(false);
            if (!_renderSettings.TryAdd(child.Name, child.SceneObject.GetBelow<CVRenderSettings>(includeInactive: true)))
                Log.Warning($"There is another light set with the name {child.Name}.");
        }
    }

    protected override void WhenEnabled()
    {
        if (_instance is not { IsAlive: true })
        {
            _instance = this;
            return;
        }

        SceneObject.Destroy();
        Log.Warning("Destroying extra lighting manager. This probably means there is a Lighting prefab reference in a dungeon room prefab");
    }

    protected override void WhenStarted() => SetLightSet(_instance?._currentLightSet, force_: true);

    protected override void WhenDisabled()
    {
        if (ReferenceEquals(_instance, this)) _instance = null;
    }

    private void SwitchToLightSet(string? lightSetName_, bool force_)
    {
        if (force_) lightSetName_ ??= "Default";
        else if (lightSetName_ is null || lightSetName_ == _currentLightSet) return;
        _currentRenderSettings?.SceneObject.SetActive(false);
        _currentRenderSettings = _renderSettings.GetValueOrDefault(lightSetName_!);
        _currentRenderSettings?.SceneObject.SetActive(true);
        _currentLightSet = lightSetName_;
    }
}
