/*
 * Drives a TestRoot through the login against a CannedServer and checks what follows from errors,
 * resets, warnings and settings. The constructor writes the few content files that a start needs.
 * Tests then call Start, often after AddUI, and let frames pass, since logins and messages take
 * several of them. TestRoot.Starts tells how often the program began, State what the message box
 * was given, and the server's Asked what was sent. Much of this state is static, so the
 * constructor resets it and Dispose checks that it was given up.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Reflection;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using CV.Praxel.Data;
using CV.Server;
using Lyrra.Tests.Platform;
using Stage;
using Stage.Bridge;
using Stage.Device;
using Stage.Platform;
using Stage.Tests;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Shell;

/// <summary>The whole way from an empty scene to a session, and back to the login after errors.</summary>
public sealed class GameManagerTests : ContentTest
{
    /// <summary>
    /// Goes into the string table as it is; messages with an error code are expected as "Say " and
    /// the code.
    /// </summary>
    private const string ErrorCodeText = "Say {0}";

    /// <summary>
    /// Sets the static field as well, so the root that Start creates talks to this server. Field
    /// initializers run before constructor bodies, so the server is in place from the beginning.
    /// </summary>
    private readonly CannedServer _server = TestRoot.Server = new CannedServer();

    public GameManagerTests()
    {
        (TestRoot.InFrame, TestRoot.Starts, TestRoot.Preload) = (null, 0, null);
        Write("config.json", """{ "appUrl": "http://game.test", "bundleVersion": "1.2" }""");
        // The same version that CannedServer.Session names, so the content on disk matches what
        // the login asks for.
        Write("protoData.version.txt", "v1");
        // The data is written by the real serializer with the program's own registry, so the login
        // reads it the way it reads any content.
        File.WriteAllBytes(Path.Combine(Folder, "content", "protoData.bytes"), CVSerializer.Serialize(Content, SerializableTypes.Instance)!);
        Write("localization/program_en-US.json", $$"""
            { "data": "StringTable", "fields": { "entries": { "program_error_code": "{{ErrorCodeText}}", "program_error": "Oh" } } }
            """);
        Write("UI/Alert.json", """
            { "object": { "rect": {}, "components": { "EventSystem": {}, "CanvasGroup": {},
                "Alert": { "events": "#:EventSystem", "group": "#:CanvasGroup", "title": "#text:MeshTextUI", "message": "#text:MeshTextUI", "button": "#text:MeshTextUI" } },
              "children": [ { "id": "text", "active": false, "rect": {}, "components": { "MeshTextUI": {} } } ] } }
            """);
        // AddUI registers "box" for MessageBox; this makes the dialog a TestBox, which State
        // relies on.
        Write("box.json", """{ "object": { "rect": {}, "components": { "TestBox": {} } } }""");
        StringTableManager.Instance.Tables = new EngineStringTables(Engine.Localizer);
    }

    /// <summary>
    /// GameManager's assembly is added to those of the base class.
    /// </summary>
    protected override IReadOnlyList<Assembly> Components => [.. base.Components, typeof(GameManager).Assembly];

    /// <summary>
    /// The keys are what the server sends as session_warning_message. "warning" leads to
    /// program_error, which the string table turns into "Oh".
    /// </summary>
    private static GameProtoData Content => new()
    {
        Strings = new() { ["warning"] = new LocalizedString("program_error"), ["empty"] = new LocalizedString("") },
    };

    /// <summary>The state that the message on the screen was made with.</summary>
    private static MessageBox.SetupState State => Assert.IsType<TestBox>(UIManager.Instance!.TopDialog).State;

    [Fact]
    public void The_program_starts_and_signs_the_player_in()
    {
        Start();
        Assert.Equal("/game/create_session", _server.Asked);
        Assert.NotNull(GameManager.UX);
        Assert.Same(GameManager.Session, GameManager.UX!.Session);
        Assert.Equal(("en-US", 7L), (GameManager.Session!.CurrentLanguage, GameManager.Session.CVID));
        Assert.NotNull(GameProtoData.LoadedData);
        Assert.Equal(30, Engine.TargetFrameRate);
        // The id is the machine's, an @ and 18 more characters that differ from one install to the
        // next, so these are cut off before comparing.
        Assert.Equal($"{Machine.Id}@", Preferences.GetText("INSTALL_ID")[..^18]);
        // The steps are compared in order, so a new, renamed or moved login step has to be entered
        // here.
        Assert.Equal(
            ["Initial: PreLogin", "Login: CreateSession", "Login: ShowTitleDialog", "Login: Misc A", "Login: LoadProtoData", "Login: ShowSessionWarning", "Login: PreloadAssets", "Login: StartSession"],
            GameManager.LoadingStepTracker.Keys);
    }

    [Fact]
    public void A_second_root_does_nothing()
    {
        Start();
        Engine.Scenes.Create("Second").Add<TestRoot>();
        Assert.Contains("Multiple instances of GameManager!", Assert.Single(TakeLog()));
        Engine.Run(frames: 5);
        Assert.Equal(1, TestRoot.Starts);
        var roots = new List<TestRoot>();
        // Inactive objects are included, so the second root must be gone and not just switched
        // off.
        Engine.Scenes.FindAll(roots, includeInactive: true);
        Assert.Single(roots);
        Assert.NotNull(GameManager.UX);
        _server.Requests.Clear();
        // A single request shows that one root listens to the log: two listeners would have sent
        // two.
        Log.Exception(new InvalidOperationException("The first one still reports errors."));
        Assert.Equal("/game/client_exception", _server.Asked);
        TakeLog();
    }

    [Fact]
    public void An_error_in_each_frame_is_reported_once_and_resets_once()
    {
        UIManager ui = AddUI();
        Start();
        GameSession first = GameManager.Session!;
        _server.Requests.Clear();
        int errors = 0;
        // The number is divided by 100, so the first hundred errors share the text "Broken 0" and
        // look like one error that keeps coming back.
        TestRoot.InFrame = () => throw new InvalidOperationException($"Broken {errors++ / 100}");
        Engine.Run(frames: 10);
        Assert.True(errors > 3);
        // Many errors, but one report and one new login: the second start doesn't lead to a third
        // while the message is open.
        Assert.Equal("/game/client_exception /game/create_session", _server.Asked);
        Assert.Equal((2, 1), (TestRoot.Starts, ui.StackCount));
        Assert.NotSame(first, GameManager.Session);
        // The code sent with the report is the one the player reads, which lets the two be
        // matched.
        string code = _server.Requests[0].FormFields!["cor"];
        Assert.Matches("^[0-9A-F]{1,8}$", code);
        Assert.Equal($"Say {code}", State.MessageString);

        // The player has read it: the program starts once more, and the next error counts again.
        TestRoot.InFrame = null;
        // The answer closes the box and starts the program a third time. After that, a new error
        // resets it again, which gives the fourth start.
        State.OkCallback!();
        Engine.Run(frames: 10);
        Assert.Equal((3, 0), (TestRoot.Starts, ui.StackCount));
        GameManager.SendClientException("Broken");
        Assert.Equal(4, TestRoot.Starts);

        // A story may close the message without an answer.
        Engine.Run(frames: 10);
        // Closes the box without calling OkCallback. The next error must still cause a reset, so
        // the end of the message can't depend on the callback alone.
        ui.PopDialog();
        Engine.Run(frames: 1);
        GameManager.SendClientException("Broken again");
        Assert.Equal(5, TestRoot.Starts);
        TakeLog();
    }

    [Fact]
    public void Errors_in_the_log_are_reported_without_a_reset()
    {
        Start();
        _server.Requests.Clear();
        Log.Warning("Nothing");
        Log.Assert(false, "Wrong");
        Log.Exception(new InvalidOperationException("Broken"));
        // Two reports for three log entries: the warning isn't sent.
        Assert.Equal("/game/client_exception /game/client_exception", _server.Asked);
        Assert.StartsWith("Wrong\n", _server.Requests[0].FormFields!["exception"]);
        Assert.Equal(("false", 1), (_server.Requests[0].FormFields!["shown"], TestRoot.Starts));
        TakeLog();
    }

    [Fact]
    public void Without_a_user_interface_the_message_waits_for_the_next_one()
    {
        Start();
        GameManager.ResetWithError("Sorry");
        // Comes while the first message still waits. It causes no further start, and its text is
        // dropped in favour of "Sorry".
        GameManager.ResetWithError("Again");
        Engine.Run(frames: 10);
        Assert.Equal(2, TestRoot.Starts);
        // The user interface arrives after the reset; the waiting message has to find it without
        // another error.
        UIManager ui = AddUI();
        Engine.Run(frames: 5);
        Assert.Equal("Sorry", State.MessageString);
        State.OkCallback!();
        Engine.Run(frames: 5);
        Assert.Equal(2, TestRoot.Starts);
        TakeLog();
    }

    [Fact]
    public void A_login_that_fails_again_and_again_tells_the_player_once()
    {
        UIManager ui = AddUI();
        _server.Answers["/game/create_session"] = new Dictionary<string, object?> { ["error"] = "Unauthorized" };
        Start();
        Engine.Run(frames: 100);
        // In 100 frames of refused logins there is one retry and one box. The program then waits
        // for the player's answer.
        Assert.Equal((2, 1), (TestRoot.Starts, ui.StackCount));
        Assert.Equal(BuiltInStrings.Instance.AUTHENTICATION_FAILED!.ToString(), State.MessageString);
        // The server accepts the login from now on, so the answer to the box leads to a complete
        // start.
        _server.Answers["/game/create_session"] = CannedServer.Session;
        State.OkCallback!();
        Engine.Run(frames: 15);
        Assert.NotNull(GameManager.UX);
        TakeLog();
    }

    [Fact]
    public void The_program_starts_without_a_title_where_that_cannot_be_loaded()
    {
        UIManager ui = AddUI();
        // Points the title at content that doesn't exist. The login has to log that and go on.
        ui.RegisterDialogType<TitleDialog>(ui.Transform, "missing", DialogMode.Fullscreen);
        Start();
        Assert.NotNull(GameManager.UX);
        Assert.Contains(TakeLog(), static text => text.Contains("missing"));
    }

    [Fact]
    public void A_login_that_a_reset_has_overtaken_ends()
    {
        var waiting = new List<Action>();
        // Keeps the callbacks instead of calling them, which holds each login at its preload step.
        TestRoot.Preload = waiting.Add;
        Start();
        GameManager.Reset();
        Engine.Run(frames: 10);
        Assert.Equal(2, waiting.Count);
        // The first login's callback comes after the reset. It must not start a session; the
        // second login alone may do that.
        waiting[0]();
        Assert.Null(GameManager.UX);
        waiting[1]();
        Assert.NotNull(GameManager.UX);
    }

    [Fact]
    public void A_script_may_go_back_to_the_title_from_its_own_queue()
    {
        Start();
        GameUX ended = GameManager.UX!;
        bool wentOn = false;
        ended.Context.SetNamedEffect("go_on", () => wentOn = true);
        // All three effects are queued before the first one runs, so going back to the title has
        // to drop "go_on" from a queue that is just being worked on.
        new IExecutable[] { new WaitEffect(), new CustomEffect { EffectName = "quit_to_title" }, new CustomEffect { EffectName = "go_on" } }.QueueAll(ended.Context);
        Engine.Run(frames: 15);
        Assert.Equal((2, false, 0), (TestRoot.Starts, wentOn, ended.Manager.Count));
        Assert.NotNull(GameManager.UX);
        Assert.NotSame(ended, GameManager.UX);
    }

    [Fact]
    public void Telemetry_hears_of_pauses_low_memory_and_the_end()
    {
        var provider = new FakeProvider(TelemetryScope.Corvane);
        Telemetry.AddTelemetryProvider(provider);
        Start();
        // Forgets what the start itself reported.
        provider.Events.Clear();
        foreach (PlatformEventKind kind in (PlatformEventKind[])[PlatformEventKind.Paused, PlatformEventKind.Resumed, PlatformEventKind.LowMemory])
        {
            Platform.Send(new PlatformEvent(kind));
            // Each event gets a frame of its own, which keeps the reports in the order of the
            // events.
            Engine.Run(frames: 1);
        }
        Engine.Quit();
        Engine.Run(frames: 5);
        // A report is a name, a space and JSON. It is split at the first space only, as the JSON
        // may contain more. Fields that are missing become empty and Trim takes their spaces away,
        // so low memory leaves just its name.
        Assert.Equal(
            ["app_state_changed true background", "app_state_changed false background", "perf_low_memory", "app_state_changed true app_closed"],
            provider.Events.Select(static text => text.Split(' ', 2)).Select(static parts => (parts[0], Data: (Dictionary<string, object?>)Json.Read(parts[1])!))
                .Select(static told => $"{told.Item1} {told.Data.GetValueOrDefault("app_paused_status")?.ToString()?.ToLowerInvariant()} {told.Data.GetValueOrDefault("reason")}".Trim()));
        Assert.Equal((null, null), (GameManager.Session, GameManager.UX));
    }

    [Fact]
    public void What_the_server_refuses_is_explained()
    {
        UIManager ui = AddUI();
        TestRoot root = Start();
        BuiltInStrings texts = BuiltInStrings.Instance;
        (string? Message, LocalizedString? Shown, bool IsLast)[] rows =
        [
            ("MaximumAccounts", texts.MAX_PLAYERS_REACHED, true),
            ("UnsupportedClient", texts.VERSION_OUTDATED_MSG, true),
            ("400 UnsupportedClient", texts.VERSION_OUTDATED_MSG, true),
            ("x 555 Unknown", texts.SERVICE_UNAVAILABLE_MSG, true),
            ("404", null, false),
            ("Unauthorized", texts.AUTHENTICATION_FAILED, false),
        ];
        foreach ((string? message, LocalizedString? shown, bool isLast) in rows)
        {
            // Clears the previous row's box and gives the frames to do so; otherwise State could
            // still be that of the row before.
            UIManager.Reset();
            Engine.Run(frames: 5);
            // The method tells whether it has explained the error. It returns false for "404", and
            // then no box is looked for. A known word or number is found inside a longer text,
            // too, as in "x 555 Unknown".
            Assert.Equal((message, shown is not null), (message, root.OnSessionRequestError(message)));
            Engine.Run(frames: 10);
            if (shown is null) continue;
            Assert.Equal((message, shown.ToString()), (message, State.MessageString));
            MessageBox.SetupState state = State;
            Assert.Equal((message, isLast), (message, state.DisableHardwareBackButton));
            Assert.False(state.CloseButton);
        }
        // The six rows together add a single start to the first one.
        Assert.Equal(2, TestRoot.Starts);
        TakeLog();
    }

    [Fact]
    public void The_server_may_warn_the_player_first()
    {
        _server.Answers["/game/create_session"] = new Dictionary<string, object?>(CannedServer.Session)
        {
            ["session_warning_message"] = "warning",
        };
        UIManager ui = AddUI();
        Start();
        // The login stands still while the warning is open, so there is no UX yet. The answer
        // finishes it at once, without another frame.
        Assert.Equal(("Oh", true), (State.MessageString, GameManager.UX is null));
        State.OkCallback!();
        Assert.NotNull(GameManager.UX);

        _server.Answers["/game/create_session"] = new Dictionary<string, object?>(CannedServer.Session)
        {
            ["session_warning_message"] = "empty",
        };
        GameManager.Reset();
        // With the key "empty" nobody has to answer: the login goes through, and one log entry
        // names the key.
        Engine.Run(frames: 10);
        Assert.NotNull(GameManager.UX);
        Assert.Contains("empty", Assert.Single(TakeLog()));
    }

    [Fact]
    public void A_lost_connection_is_told_once()
    {
        Start();
        // A text instead of a dictionary makes CannedServer report a transport error.
        _server.Answers["/x"] = "Cannot connect to host";
        RequestManager.QueueRequest(new Request("", "/x"), null);
        RunUntil(() => Engine.Scenes.Find<Alert>() is not null);
        // Sixty more frames give a second alert or log entry the time to appear; the log must hold
        // just the cause and the message.
        Engine.Run(frames: 60);
        Assert.Collection(TakeLog(), cause => Assert.Equal("/x doesn't answer: Cannot connect to host", cause), told => Assert.Matches("^Oh: .+ 1188$", told));
        // The queue stands still until the alert is answered, so further requests don't run into
        // the same error.
        Assert.True(RequestManager.PauseRequestQueue);
        Engine.Scenes.Find<Alert>()!.Answer();
        Engine.Run(frames: 2);
        Assert.False(RequestManager.PauseRequestQueue);
    }

    [Fact]
    public void Time_and_resolution_follow_the_settings()
    {
        TestRoot root = Start();
        (GameManager.BaseTimeScale, GameManager.OverrideTimeScale) = (2, 0.5f);
        // The two scales are multiplied: 2 times 0.5 gives 1.
        Assert.Equal((1, 0.01f), (Time.Scale, Time.FixedStep));
        Assert.Equal((false, true), (root.ChangeToResolutionDivisor(1), root.ChangeToResolutionDivisor(4)));
        root.ResolutionDivisor = 2;
        // The setter can't be reached by a message. The size below is still that of divisor 2, so
        // the 9 had no effect.
        Assert.False(root.SceneObject.Send("set_ResolutionDivisor", 9));
        Assert.Equal((640, 360), (Screen.Width, Screen.Height));
        string language = GameManager.ChatLanguage;
        // An empty language falls back to the application's, which is also what applied before
        // anything was set.
        GameManager.ChatLanguage = "";
        Assert.Equal((Application.Language, Application.Language), (language, GameManager.ChatLanguage));
    }

    public override void Dispose()
    {
        // Comes first, because taking the engine down is what has to clear the session, the UX and
        // the built-in texts that are checked next.
        base.Dispose();
        Assert.Null(GameManager.Session);
        Assert.Null(GameManager.UX);
        Assert.False(GameManager.IsCreated);
        Assert.Equal("ERROR", BuiltInStrings.Instance.ERROR!.ToString());
        StringTableManager.Instance.Tables = null;
        GameProtoData.ClearLoadedData();
    }

    /// <summary>
    /// May be called before or after Start, as a waiting message finds the interface later. The
    /// event system is made first.
    /// </summary>
    private static UIManager AddUI()
    {
        new SceneObject("input").Add<EventSystem>();
        UIManager ui = new SceneObject("ui", rectangle: true).Add<UIManager>();
        ui.RegisterDialogType<MessageBox>(ui.Transform, "box", DialogMode.ExclusivePopup);
        return ui;
    }

    private TestRoot Start()
    {
        TestRoot root = Engine.Scenes.Create("Root").Add<TestRoot>();
        // Fifteen frames are enough for a login that nothing holds up.
        Engine.Run(frames: 15);
        return root;
    }
}

/// <summary>Shows nothing, but knows what it should.</summary>
internal sealed class TestBox : MessageBox
{
    /// <summary>
    /// Makes the protected state visible to the tests. It is null until the box has been set up.
    /// </summary>
    public SetupState State => TypedSetupState!;
}
