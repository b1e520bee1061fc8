using System.Collections.Generic;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Managers.Localization;
using CV.Hub.Core.Util;
using Stage;
using Stage.Device;
using Stage.Localization;

namespace CV.Hub.UI;

/// <summary>Fills a text with what is known only while the program runs.</summary>
public class DynamicVariableHubStringFormatter : HubStringFormatter
{
    private readonly Dictionary<string, object?> _dynamicData = [];

    [Authored] private List<DynamicLocVariableMapping> _localVariables = [];

    public override string? FormatText(StringTable? table, string? text)
    {
        foreach (DynamicLocVariableMapping variable in _localVariables)
        {
            if (variable.name.Length > 0) _dynamicData[variable.name] = Find(variable);
            else HubDebug.LogWarning($"Null variable name when trying to load dynamic data on GameObject: {SceneObject.Name}");
        }

        return HubDynamicLocStringUtil.ReplaceTokens(text, _dynamicData);
    }

    private static string? Find(DynamicLocVariableMapping variable) => variable.dataType switch
    {
        DynamicVariableDataType.Static => variable.data,
        DynamicVariableDataType.PlayerID => CVOrmelleManager.SDKState?.CurrentProfile?.playerId ?? variable.data,
        DynamicVariableDataType.CurrentLanguage => LocalizationManager.Instance?.GetLanguage() ?? variable.data,
        DynamicVariableDataType.AppVersion => Application.Version,
        DynamicVariableDataType.StoryVersion => EpisodeFlowStateHelper.CurrentEpisode?.GetVersion() ?? "",
        _ => "",
    };
}

/// <summary>A variable of a text, and where its value comes from.</summary>
[Authored]
public class DynamicLocVariableMapping
{
    public string name = "";

    /// <summary>The text of a <see cref="DynamicVariableDataType.Static"/> one. For player and language, what stands there while none is known.</summary>
    public string data = "";

    public DynamicVariableDataType dataType;
}

public enum DynamicVariableDataType
{
    Static = 0,
    PlayerID = 1,
    CurrentLanguage = 2,
    AppVersion = 3,
    /// <summary>The version of the episode that plays.</summary>
    StoryVersion = 4,
}
