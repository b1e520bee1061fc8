using System;
using CV.Engine;
using Stage;

namespace CV.Praxel;

internal static class EffectAssets
{
    /// <summary>Loads what belongs to the episode. What can't be loaded is null, and one line in the log.</summary>
    /// <param name="name">The asset's name in the story, for the log.</param>
    public static void Load<T>(string address, string name, Action<T?> callback) where T : class
    {
        if (AddressablesManager.Exists(address))
            AddressablesManager.LoadAssetAsyncForCVML<T>(address, handle => End(handle.Result, handle.Error));
        else End(null, null);

        void End(T? asset, Exception? error)
        {
            if (asset is null) Log.Error($"Unable to load addressable - {name}{(error is null ? "" : $": {error.Message}")}");
            callback(asset);
        }
    }
}
