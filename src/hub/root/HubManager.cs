using System;
using CV.Praxel;

namespace CV.Hub.App;

/// <summary>The root of the program with its catalog.</summary>
public class HubManager : GameManager
{
    /// <summary>None while no session of the hub runs.</summary>
    public static new HubUX? UX => GameManager.UX as HubUX;

    /// <inheritdoc cref="UX"/>
    public static new HubSession? Session => GameManager.Session as HubSession;

    /// <summary>The hub has started anew in this run of the program.</summary>
    public static bool HasReset { get; private set; }

    public static IStandaloneLyrra StandaloneLyrraConfig => throw new NotImplementedException("HubManager.StandaloneLyrraConfig is missing");

    protected override void PreloadAssets(Action callback_) => throw new NotImplementedException("HubManager.PreloadAssets is missing");
}

/// <summary>Settings of a program that was made for one series.</summary>
public interface IStandaloneLyrra
{
    bool IsStandAlone { get; }

    string? SeriesId { get; }

    string[]? ExcludeSeriesIds { get; }

    string? ProductionAppId { get; }
}
