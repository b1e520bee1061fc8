using System;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;

namespace CV.Hub.UI;

/// <summary>The reason for a loading screen.</summary>
/// <param name="Key">The name; a new one by default.</param>
public sealed record HubLoadingScreenKey(string? Key = null)
{
    public static readonly HubLoadingScreenKey GenericLoadingKey = new("generic_loading");

    /// <summary>The program starts, or brings the player's own things.</summary>
    public static readonly HubLoadingScreenKey AppLoadingKey = new("app_loading");

    public static readonly HubLoadingScreenKey HubLoadingKey = new("hub_loading");

    /// <summary>An episode loads. Its assets hold this screen.</summary>
    public static readonly HubLoadingScreenKey GameLoadingKey = new("game_loading");

    public string Key { get; } = Key ?? Guid.NewGuid().ToString();

    public static implicit operator HubLoadingScreenKey(string name) => new(name);

    public override string ToString() => Key;
}

/// <summary>How one loading screen looks and behaves.</summary>
public class HubLoadingScreenParams
{
    public static readonly HubLoadingScreenParams DefaultParams = new();

    /// <summary>A <see cref="HubLoadingDialog"/>.</summary>
    public Type? DialogType { get => field ?? typeof(HubLoadingDialog); set; }

    public bool AllowCancel { get; set; }

    /// <summary>The address of a template in place of the dialog's own.</summary>
    public string? PrefabOverride { get; set; }

    /// <summary>The entry that loads. The dialog may name it.</summary>
    public ICatalogProviderEntry? Entry { get; set; }

    public string? Status { get; set; }

    public bool UseProgressBar { get; set; }

    public float ProgressMin { get; set; }

    public float ProgressMax { get; set; } = 1;

    public float Progress { get; set; }

    /// <summary>In seconds: one that only flashes up would irritate.</summary>
    public float MinShowTime { get; set; } = 2.5f;

    /// <summary>How long it stays after its end, in case more assets come.</summary>
    public int TimeoutMs { get; set; } = 2000;
}

/// <summary>Tells of a loading screen.</summary>
public class HubLoadingScreenEvent(HubLoadingScreenEventType type, HubLoadingScreenKey key) : HubEvent(nameof(HubLoadingScreenEvent))
{
    public HubLoadingScreenEventType LoadingType { get; } = type;

    public HubLoadingScreenKey LoadingScreenKey { get; } = key;
}

public enum HubLoadingScreenEventType
{
    Status = 0,
    Start = 1,
    End = 2,
    Canceled = 3,
}

public class HubLoadingScreenStartEvent(HubLoadingScreenKey key) : HubLoadingScreenEvent(HubLoadingScreenEventType.Start, key);

public class HubLoadingScreenEndEvent(HubLoadingScreenKey key) : HubLoadingScreenEvent(HubLoadingScreenEventType.End, key);
