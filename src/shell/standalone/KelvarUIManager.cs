/*
 * Sets up the user interface for one story and passes its messages and flying words on to the
 * shared toaster and pool. On waking it registers the title, loading, debug and story dialogs, and
 * sets the screen orientation from the story's configuration, before the base class wakes. Later
 * calls spawn a word from the template or push a message to the toaster manager, which gets at the
 * current toaster through a callback.
 */
using System;
using System.IO;
using System.Text.Json;
using CV.Hub.UI;
using CV.Praxel;
using Stage;
using Stage.Device;

namespace Corvane.Kelvar.UI;

/// <summary>The root of the user interface where one story is played without the hub.</summary>
public class KelvarUIManager : UIManager
{
    /// <summary>Copied for each word that flies off.</summary>
    public SceneObject? FlyoffWidget;

    /// <summary>Copied for each arrow that shows where to press.</summary>
    public UIPointer? Pointer;

    /// <summary>Shows the messages of stories.</summary>
    public new ToasterMessage? Toaster;

    public Behaviour? Blur;

    private readonly ToasterManager _manager;

    /// <summary>
    /// The callback reads Toaster when it is called. Passing the field's value here would hand over
    /// null, as nothing has been assigned while the constructor runs.
    /// </summary>
    public KelvarUIManager() => _manager = new ToasterManager(() => Toaster);

    /// <summary>
    /// Null also when the running UIManager is of another class, so callers must allow for that.
    /// </summary>
    public static new KelvarUIManager? Instance => UIManager.Instance as KelvarUIManager;

    public void ToggleBlur(bool on) => GuiHelper.EnableIf(Blur, on);

    public void SpawnFlyoff(SceneObject? source, string? text, FlyoffWidget.Type type, bool clampToScreen) =>
        SpawnFlyoff(new FlyoffWidget.SetupState { Source = source, Text = text, Type = type, ClampToScreen = clampToScreen });

    public void SpawnFlyoff(FlyoffWidget.SetupState setupState)
    {
        // Without a living template nothing is spawned, and a null from the pool is let pass.
        if (FlyoffWidget is { IsAlive: true } template) PoolManager.Get<FlyoffWidget>(template, TopLayerRoot)?.Setup(setupState);
    }

    public void ShowToaster(ToasterMessage.SetupState setupState) => _manager.PushToaster(setupState);

    public void ClearToasters() => _manager.Clear();

    /// <summary>The first file that says how the story is played counts. Without one it is upright.</summary>
    internal static bool ReadPlayInPortrait(string folder)
    {
        // The order decides: a usable flag in the first file ends the search, so the second isn't
        // opened.
        foreach ((string file, string? part) in (ReadOnlySpan<(string, string?)>)
            [("GameConfigs/series.json", "entry"), ("GameData/DownloadableContent/GameConfig.json", null)])
        {
            try
            {
                string path = Path.Combine(folder, file);
                if (!File.Exists(path)) continue;
                using JsonDocument read = JsonDocument.Parse(File.ReadAllText(path));
                JsonElement root = read.RootElement;
                // Where a part is named, the search goes on inside it. A file without that part is
                // passed over, not taken as an answer.
                if (part is not null && !(root.ValueKind == JsonValueKind.Object && root.TryGetProperty(part, out root))) continue;
                // A flag that isn't true or false, such as 1 or "true", doesn't count, and the
                // next file is tried.
                if (root.ValueKind == JsonValueKind.Object && root.TryGetProperty("play_in_portrait", out JsonElement flag)
                    && flag.ValueKind is JsonValueKind.True or JsonValueKind.False) return flag.GetBoolean();
            }
            catch (Exception error) when (error is IOException or JsonException or UnauthorizedAccessException)
            {
                Log.Warning($"{file} can't be read: {error.Message}");
            }
        }
        return true;
    }

    protected override void WhenWoken()
    {
        RegisterDialogType<TitleDialog>(TitleLayerRoot, "UI/Base/TitleDialog", DialogMode.Fullscreen);
        RegisterDialogType<HubLoadingDialog>(TopLayerRoot, "hub/ui/Dialogs/App/HubLoadingDialog.prefab", DialogMode.Fullscreen);
        if (TopOverlayCanvas is { IsAlive: true } overlay)
            RegisterDialogType<DebugDialog>(overlay.Transform, "hub/dev/DebugDialog.prefab", DialogMode.Persistent);
        RegisterStoryDialogs();
        SetScreenOrientationForStory(ReadPlayInPortrait(Application.DataFolder));
        base.WhenWoken();
    }
}
