using System.Collections.Generic;
using System.Linq;
using Stage.Assets;

namespace CV.Config;

/// <summary>The program's own settings.</summary>
public class PraxelBuildConfig : BuildConfig
{
    /// <summary>The addresses of the program's servers, by kind, for settings that name none.</summary>
    public static IReadOnlyDictionary<string, string>? DefaultRuntimeURIs { get; set; }

    /// <summary>The server where players log in, for settings that name none.</summary>
    public static string? DefaultAccountServer { get; set; }

    /// <summary>The game server of stories that are played without the hub, when the settings name none.</summary>
    public static string? DefaultAppUrl { get; set; }

    public string? name => Text("name");

    public string? bundleVersion => Text("bundleVersion");

    public string? bundleIdentifier => Text("bundleIdentifier");

    public string? bundleDisplayName => Text("bundleDisplayName");

    public string? bundleName => Text("bundleName");

    /// <summary>Address of the game server.</summary>
    public string? appUrl => Text("appUrl");

    public string? defaultServerVersion => Text("defaultServerVersion");

    public string? appStoreURL => Text("appStoreURL");

    public string? helpPageURL => Text("helpPageURL");

    public string? assetPlatform => Text("assetPlatform");

    /// <summary>The settings that came with the program.</summary>
    public static PraxelBuildConfig LoadBuiltIn(AssetLibrary assets)
    {
        var config = new PraxelBuildConfig();
        config.LoadFromJson(assets.ReadBuiltInText("config") ?? "{}");
        if (DefaultRuntimeURIs is { } servers && !config.GetDataDictionary().ContainsKey("runtimeURIs"))
            config.Merge(new Dictionary<string, object?> { ["runtimeURIs"] = servers.ToDictionary(server => server.Key, object? (server) => server.Value) });
        if (DefaultAccountServer is { } accounts && string.IsNullOrEmpty(config.GetValue<string>("cvauth.serverUrl", null)))
        {
            foreach (string section in new[] { "cvauth", "cvauth.providers.cvguest" }) config.SetValue($"{section}.serverUrl", accounts);
        }

        if (DefaultAppUrl is { } game && string.IsNullOrEmpty(config.appUrl)) config.SetValue("appUrl", game);
        return config;
    }

    /// <summary>A missing file gives no settings.</summary>
    public static new PraxelBuildConfig CreateFromFile(string path, IDictionary<string, string>? options)
    {
        var config = new PraxelBuildConfig();
        config.LoadFromFile(path, options);
        return config;
    }

    private string? Text(string key) => GetValue<string>(key, null);
}
