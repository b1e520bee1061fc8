using System.Collections.Generic;

namespace CV.Config;

/// <summary>The program's own settings.</summary>
public class PraxelBuildConfig : BuildConfig
{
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

    /// <summary>A missing file gives no settings.</summary>
    public static new PraxelBuildConfig CreateFromFile(string path, IDictionary<string, string>? options)
    {
        var config = new PraxelBuildConfig();
        config.LoadFromFile(path, options);
        return config;
    }

    private string? Text(string key) => GetValue<string>(key, null);
}
