using System.Collections;
using System.IO;
using System.Threading.Tasks;
using CV.Engine;
using CV.Praxel;
using Stage;

namespace Lyrra.Desktop.Demo;

/// <summary>Goes from the hub's sounds to those of a story and back, with a theme in each place.</summary>
internal sealed class DemoSound : ScriptBehaviour
{
    /// <summary>In seconds, for each theme.</summary>
    private const float Length = 4;

    [Authored] private string _story = "";
    [Authored] private string _hubTheme = "";

    protected override void WhenStarted() => StartRoutine(Travel());

    protected override void WhenDestroyed() => UXManager.OverrideGameConfig(null);

    private IEnumerator Travel()
    {
        string catalog = Path.Combine(Engine.Current.Assets.Folder, "stories", _story, "assets.json");
        Task load = AddressablesCatalogManager.LoadContentCatalogAsync(catalog);
        while (!load.IsCompleted) yield return null;
        AddressablesManager.UpdateAddressablesAssetsCache();
        foreach (string? project in (string?[])[null, _story, null])
        {
            UXManager.OverrideGameConfig(project is null ? [] : new() { ["project_name"] = project });
            bool isReady = false;
            CVAudioManager.TryLoadDefaultSoundBanks(() => isReady = true);
            while (!isReady) yield return null;
            CVAudioManager.SetMusic(project ?? _hubTheme);
            yield return Wait.Seconds(Length);
        }
    }
}
