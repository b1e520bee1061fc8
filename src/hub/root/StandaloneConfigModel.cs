using System.Collections.Generic;
using CV.Config;
using CV.Core;

namespace CV.Hub.App;

/// <summary>Settings of a program that was made for one series.</summary>
public interface IStandaloneLyrra
{
    bool IsStandAlone { get; }

    string? SeriesId { get; }

    string[]? ExcludeSeriesIds { get; }

    string? ProductionAppId { get; }
}

/// <summary>The section "lyrra" of the program's settings. All of its keys have to be there.</summary>
public class StandaloneConfigModel(BuildConfig config) : IStandaloneLyrra
{
    private readonly Dictionary<string, object?>? _configObject = config.GetValueAsDictionary<object?>("lyrra");

    public Dictionary<string, object?>? ConfigObject => _configObject;

    public bool IsStandAlone => ScriptConvert.ConvertOrDefault<bool>(
        (_configObject ?? throw new KeyNotFoundException("The settings have no section 'lyrra'."))["standalone"]);

    public string? SeriesId => _configObject?["seriesId"]?.ToString();

    public string[]? ExcludeSeriesIds => _configObject?["excludeSeriesIds"] is { } ids ? ScriptConvert.ConvertOrDefault<string[]>(ids) : null;

    public string? ProductionAppId => _configObject?["prod-app-id"]?.ToString();
}
