using System;
using CV.Core;
using CV.Engine;
using CV.Hub.UI;
using CV.Praxel;
using Stage;
using Stage.Assets;

namespace Lyrra.Source.Hub.Behaviours;

using Task = System.Threading.Tasks.Task;

/// <summary>
/// Brings up the scene with the hub, or a new one in its place, and then the first scene can go. What one change of scenes has begun ends
/// before the next.
/// </summary>
public class HubBoot : ScriptBehaviour
{
    public const string BootSceneName = "HubBoot", AppSceneName = "Main";

    private static readonly PerEngine<Worker> _worker = new(static () => new Worker());

    /// <summary>Seen where the program has run already: the hub before was waiting, too.</summary>
    [Authored] public SceneObject? waiting;

    /// <summary>The assets that a new hub plays and shows up to its catalog, in this order.</summary>
    private static string[] FirstAssets =>
    [
        CVAudioManager.GetAssetWrapperAddress("init"), CVAudioManager.GetAssetWrapperAddress("common"),
        HubUIManager.LoadingAddress, HubUIManager.AuthLandingAddress, HubUIManager.ListingsAddress, HubUIManager.HudAddress, HubUIManager.BottomBarAddress,
    ];

    /// <summary>Whether a new hub was asked for, and doesn't stand yet.</summary>
    public static bool Restarting => _worker.Current.IsRestarting;

    public static bool IsBootSceneLoaded => Find(BootSceneName) is not null;

    public static bool IsAppSceneLoaded => Find(AppSceneName) is not null;

    /// <summary>Why the hub can't come; the program has nothing to show then, and ends.</summary>
    public static Exception? Error => _worker.Current.Error;

    /// <summary>Puts a new hub in the place of one that has ended all that it had.</summary>
    public static void Restart()
    {
        (_worker.Current.IsRestarting, _worker.Current.IsWanted) = (true, true);
        _worker.Current.Begin();
    }

    protected override void WhenWoken() => waiting?.SetActive(Restarting);

    protected override void WhenStarted() => _worker.Current.Begin();

    private static Scene? Find(string name) => Stage.Engine.Current.Scenes.FindScene(name);

    /// <summary>Changes the scenes. The work goes on while scenes come and go.</summary>
    private sealed class Worker
    {
        private bool _isBusy;

        public bool IsRestarting { get; set; }

        /// <summary>A restart is still to be made.</summary>
        public bool IsWanted { get; set; }

        public Exception? Error { get; private set; }

        public async void Begin()
        {
            if (_isBusy) return;
            _isBusy = true;
            // The first scene is a loading screen.
            Stage.Engine.Current.Hurries = true;
            // The session needs them, and they take long to make.
            _ = Task.Run(static () => (ScriptFunctions.Context, SerializableTypes.Instance));
            try
            {
                do
                {
                    if (IsWanted) await EndHub();
                    foreach (string key in FirstAssets) Stage.Engine.Current.Assets.LoadAhead(key);
                    await Load(AppSceneName);
                    if (!IsWanted) await Unload(BootSceneName);
                }
                while (IsWanted);
            }
            catch (Exception error)
            {
                Error = error;
                Stage.Engine.Current.Quit();
            }

            (_isBusy, IsRestarting) = (false, false);
        }

        private async Task EndHub()
        {
            await Load(BootSceneName);
            await Unload(AppSceneName);
            await Stage.Engine.Current.Assets.UnloadUnused();
            IsWanted = false;
        }

        private static async Task Load(string name)
        {
            if (Find(name) is not null) return;
            Operation<Scene> load = Stage.Engine.Current.Scenes.Load(name, additive: true);
            await load;
            if (load.Error is { } error) throw new System.IO.InvalidDataException(error.Message, error);
        }

        private static async Task Unload(string name)
        {
            if (Find(name) is { } scene) await Stage.Engine.Current.Scenes.Unload(scene);
        }
    }
}
