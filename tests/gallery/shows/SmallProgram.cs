using System;
using System.Collections;
using System.Collections.Generic;
using System.IO;
using CV.Auth;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using CV.Praxel;
using CV.Server;
using Stage;

namespace Gallery;

/// <summary>The root of a program with one story. Its server answers at once, and the story lies where an earlier download would have left it.</summary>
internal sealed class SmallProgram : GameManager
{
    private const string Server = "http://gallery", StoryVersion = "1";

    /// <summary>In seconds.</summary>
    private const float LoadingTime = 1;

    private bool _isBroken;

    protected override void WhenWoken()
    {
        base.WhenWoken();
        var server = new OverridableServerResponseProvider();
        server.SetOverride("/game/create_session", new JsonResponseOverride(new Dictionary<string, object?>
        {
            ["now_ticks"] = DateTime.UtcNow.Ticks, ["session_token"] = "token", ["sid"] = "gallery", ["cvid"] = 1L, ["asset_url_base"] = Server,
            ["protodata_url_base"] = Server, ["protodata_version"] = StoryVersion,
        }));
        server.SetOverride("/game/client_exception", new JsonResponseOverride("{}"));
        RequestManager.ResponseProvider = server;

        string file = AddressablesManager.GetCachePath($"{Server}/{StoryVersion}");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, CVSerializer.Serialize(DoorStory.Write(), SerializableTypes.Instance)!);
    }

    protected override GameSession CreateSession() => new SmallSession();

    /// <summary>Another page may have a program of its own.</summary>
    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        UX?.Reset();
        ForgetRoot();
        GameProtoData.ClearLoadedData();
        RequestManager.Reset();
        CVPluginManager.Cleanup();
    }

    protected override void PreloadAssets(Action callback) => StartRoutine(Preload(callback));

    /// <summary>Takes its time: otherwise nobody would see the bar.</summary>
    private static IEnumerator Preload(Action callback)
    {
        float start = Time.RealNow;
        float Progress() => (Time.RealNow - start) / LoadingTime;
        LoadingBar.Setup(Progress, static () => BuiltInStrings.Instance.LOADING_PRELOADING);
        while (Progress() < 1) yield return null;
        CVAudioManager.TryLoadDefaultSoundBanks(callback);
    }

    protected override void GameSpecificPreUXUpdate()
    {
        if (!_isBroken) return;
        _isBroken = false;
        throw new InvalidOperationException("The door has fallen on the program.");
    }

    protected override void GameSpecificPostBindStartup()
    {
        UX!.Context.SetNamedEffect("break_program", () => _isBroken = true);
        UX.SpawnUXSim("door", GameProtoData.LoadedData.ScriptInspect<ProtoUXSimulation>("door", "ux_sim")!).InstantiateSim("");
        UIManager ui = UIManager.Instance!;
        ui.SetAutoTap(true);
        ui.ShowTitleDialog(true);
        Engine.Current.Scenes.Find<TitleDialog>()!.TapToPlayButton!.OnClick.Add(BeginStory);
    }

    private static void BeginStory()
    {
        UIManager.Instance!.HideAndUnloadTitleDialog();
        UX!.Execute("begin");
    }
}

/// <summary>Needs no login.</summary>
internal sealed class SmallSession : GameSession
{
    public override void CreateSession(Action<Error?> callback)
    {
        UIManager.Instance?.TitleDialogSetCVID("1");
        CallServerCreateSession(new CVLocalAuthData { cvid = "1", token = "guest" }, callback);
    }
}
