using System;
using System.Globalization;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Text;
using CV.Core.SaveService;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.UI;
using CV.Praxel;
using Lyrra.Desktop.Publisher;
using Ormelle;
using Quorrel.UI;
using Stage;
using Stage.Input;
using Stage.Platform;
using Stage.Tests;
using Stage.UI;
using Xunit;
using StatusCode = CV.Core.SaveService.StatusCode;

namespace Lyrra.Desktop.Tests;

/// <summary>Who plays, and what becomes of saves when that changes.</summary>
public sealed class PlayerTests : PublisherTest
{
    [Theory]
    [InlineData((int)Answering.InOrder)]
    [InlineData((int)Answering.InsideTheCall)]
    [InlineData((int)Answering.OnSeveralThreads)]
    public void Players_take_turns_without_touching_each_others_progress(int answering)
    {
        Start(answering: (Answering)answering);
        Assert.Equal("boot, nobody, visible", Hub.Take());
        SignIn("Ann");
        Assert.Equal("signed in, boot, hidden, known", Hub.Take());
        Assert.Equal(StatusCode.Ok, Wait(SaveService.Write("player", "Ann's"u8.ToArray(), 0)).status);
        Assert.Equal("Ann's", Read());

        // An ordinary start is no news.
        Start(answering: (Answering)answering);
        Assert.Equal(("boot, known", "Ann's"), (Hub.Take(), Read()));

        OrmelleSdk.ShowOrmelleMenu(OrmelleSdk.TOP_RIGHT);
        Run();
        Press("Sign out");
        Assert.Equal(("visible, signed out, nobody, visible", null, false), (Hub.Take(), OrmellePlayerIdentity.GetCurrentPlayer(), ScriptedHub.State.IsLoggedIn));
        SignIn("Bo");
        Assert.Equal(("signed in, boot, hidden, known", null), (Hub.Take(), Read()));

        OrmelleSdk.ShowOrmelleMenu(OrmelleSdk.TOP_RIGHT);
        Run();
        Press("Ann");
        Assert.Equal(("visible, changed, boot, hidden, known", "Ann's"), (Hub.Take(), Read()));
        Assert.Equal("Ann", OrmellePlayerIdentity.GetCurrentPlayer()!.handle);
    }

    /// <summary>In a tall window, a name lies where the menu had that button.</summary>
    [Fact]
    public void A_double_click_on_signing_out_signs_nobody_in()
    {
        Start("Ann");
        Platform.Profiles.Add("Bo", "");
        Device.Resize(720, 1280);
        OrmelleSdk.ShowOrmelleMenu(0);
        Engine.Current.Run(frames: 60);
        Vector2 place = DoubleClick("Sign out", () => Platform.Player is null);
        Assert.Null(Platform.Player);
        Device.Click(place);
        Run();
        Assert.Equal("Bo", Platform.Player?.name);
    }

    [Fact]
    public void A_double_click_presses_nothing_in_the_program_below()
    {
        Start("Ann");
        Platform.Profiles.Add("Bo", "");
        int clicks = 0;
        SceneObject below = Engine.Current.Scenes.Create("below", rectangle: true);
        below.Add<EventSystem>();
        below.Add<Canvas>();
        below.Add<Image>();
        below.Add<Button>().OnClick.Add(() => clicks++);
        OrmelleSdk.ShowOrmelleMenu(0);
        Engine.Current.Run(frames: 60);
        Vector2 place = DoubleClick("Bo", () => Platform.Player?.name == "Bo");
        Assert.Equal(("Bo", 0), (Platform.Player?.name, clicks));
        Device.Click(place);
        Run();
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void A_double_click_on_a_new_player_leaves_the_name_ready_for_typing()
    {
        Start("Ann");
        Wait(Platform.ChangePlayer(null));
        OrmelleSdk.CheckUserAuth();
        Engine.Current.Run(frames: 60);
        DoubleClick("New player", () => Buttons.Contains("Play"));
        Assert.True(Engine.Current.Scenes.Find<Stage.UI.InputField>()!.IsFocused);
    }

    [Theory]
    [InlineData("es-MX", "es-MX")]
    [InlineData("es-419", "es-MX")]
    [InlineData("es-ES", "es-ES")]
    [InlineData("pt-PT", "pt-BR")]
    [InlineData("nl-NL", "en-US")]
    [InlineData("", "en-US")]
    public void A_new_player_is_greeted_in_the_language_of_the_system(string system, string greeting)
    {
        CultureInfo before = CultureInfo.CurrentUICulture;
        try
        {
            CultureInfo.CurrentUICulture = new CultureInfo(system);
            Start();
            Assert.Equal(greeting, Engine.Current.Localizer.Selected!.Code);
        }
        finally
        {
            CultureInfo.CurrentUICulture = before;
        }
    }

    /// <summary>They can show every template of the program, and read its texts.</summary>
    [Fact]
    public void Stories_neither_change_the_player_nor_see_the_login()
    {
        Start("Ann");
        SceneObject page = Show("publisher/Menu"), tools = Show("hub/dev/panels/Player"), form = Show("publisher/NewPlayer");
        Run();
        page.Get<PlayersPage>()!.SignOut();
        Run();
        Assert.Equal("Ann", Platform.Player?.name);
        Assert.Equal(("", ""), (tools.GetBelow<PlayerGAT>()!.GATInputField!.Text, form.GetBelow<InputField>()!.Text));

        static SceneObject Show(string template) => Engine.Current.Assets.LoadBuiltIn<SceneObject>(template)!.Copy();
    }

    [Fact]
    public void What_waits_to_be_saved_reaches_the_player_who_made_it()
    {
        Start("Ann", Answering.InsideTheCall);
        Platform.Profiles.Add("Bo", "");
        Wait(SaveService.Write("player", "old"u8.ToArray(), 0));
        // Two saves of a slot keep a pause of ten seconds.
        var waiting = SaveService.Write("player", "new"u8.ToArray(), 0);
        Run();
        Assert.False(waiting.IsCompleted);
        OrmelleSdk.ShowOrmelleMenu(0);
        Run();
        Press("Bo");
        EngineTest.RunUntil(() => Platform.Player!.name == "Bo");
        Run();
        Assert.Equal((StatusCode.Ok, null), (Wait(waiting).status, Read()));
        Assert.Equal("new", File.ReadAllText(Path.Combine(Platform.Profiles.FolderOf(Platform.Profiles.FindByName("ann")!.Id), "player.slot")));
    }

    [Fact]
    public void Nothing_changes_while_something_can_not_be_saved()
    {
        Start("Ann", Answering.InsideTheCall);
        Platform.Profiles.Add("Bo", "");
        Wait(SaveService.Write("player", "Ann's"u8.ToArray(), 0));
        Platform.Slots.ChangeElsewhere("player", "other"u8.ToArray());
        Assert.Equal(StatusCode.SlotConflict, Wait(SaveService.Read("player", 0)).status);
        var waiting = SaveService.Write("series", "Ann's, too"u8.ToArray(), 0);
        OrmelleSdk.ShowOrmelleMenu(0);
        Run();
        Hub.Take();
        Press("Bo");
        Assert.Empty(Buttons);
        EngineTest.RunUntil(() => Buttons.Contains("Bo"));
        Assert.Equal(("", "Ann", false), (Hub.Take(), Platform.Player!.name, waiting.IsCompleted));

        // Once the hub has settled it, the player can change.
        SaveService.ResolveConflict("player", keepLocal: true);
        Press("Bo");
        EngineTest.RunUntil(() => Platform.Player!.name == "Bo");
        Assert.Equal(StatusCode.Ok, Wait(waiting).status);
    }

    [Fact]
    public void Progress_that_could_not_be_saved_is_given_up_only_by_choice()
    {
        Start("Ann", Answering.InsideTheCall);
        Profile ann = Platform.Player!, bo = Platform.Profiles.Add("Bo", "");
        Assert.Equal((StatusCode.ErrorIO, StatusCode.Ok), (Save(failures: 1), Save(failures: 0)));
        Assert.Null(Wait(Platform.ChangePlayer(bo)));
        OrmelleSdk.CheckUserAuth();
        Run();
        Assert.Equal(StatusCode.ErrorIO, Save(failures: 1));
        Assert.Equal(("save_failed", bo), (Wait(Platform.ChangePlayer(ann)), Platform.Player));
        Assert.Equal((null, ann), (Wait(Platform.ChangePlayer(ann)), Platform.Player));

        StatusCode Save(int failures)
        {
            Platform.Slots.Fail("player", failures, (int)StatusCode.ErrorIO);
            return Wait(SaveService.Write("player", "new"u8.ToArray(), 0)).status;
        }
    }

    [Fact]
    public void A_player_named_at_the_start_takes_the_place_of_the_last_one()
    {
        Start("Ann");
        Wait(SaveService.Write("player", "Ann's"u8.ToArray(), 0));
        Start("Bo");
        Assert.Equal(("boot, known", null, StatusCode.Ok), (Hub.Take(), Read(), Wait(SaveService.Write("player", "Bo's"u8.ToArray(), 0)).status));
        Start("ANN");
        Assert.Equal(("Ann's", 2), (Read(), Platform.Profiles.All.Count));
    }

    [Fact]
    public void A_player_who_was_never_stored_is_not_offered()
    {
        Start("Ann");
        string folder = Platform.Profiles.FolderOf(new string('a', 32));
        Directory.CreateDirectory(folder);
        Start();
        Assert.Equal("Ann", Assert.Single(Platform.Profiles.All).name);
        // The power went while the file was being written.
        File.WriteAllText(Path.Combine(folder, "profile.json.new"), "{ \"name\": \"Bo");
        Start();
        Assert.Equal("Ann", Assert.Single(Platform.Profiles.All).name);
        // A save in the folder may still be somebody's.
        File.WriteAllText(Path.Combine(folder, "player.slot"), "saved");
        Start();
        Assert.Equal(2, Platform.Profiles.All.Count);
    }

    [Fact]
    public void Requests_that_may_mean_the_former_player_are_refused()
    {
        Start("Ann", Answering.InsideTheCall);
        Wait(Platform.ChangePlayer(Platform.Profiles.Add("Bo", "")));
        // The program asks who plays, but has not yet taken the news.
        OrmelleSdk.CheckUserAuth();
        Assert.Equal(OrmelleCloudSave.CloudSaveStatus.ErrorInterruptedByProfileSwitch, Save());
        Run();
        Assert.Equal(OrmelleCloudSave.CloudSaveStatus.Ok, Save());

        // Ann has gone and come back before the program hears of either.
        Wait(Platform.ChangePlayer(null));
        Wait(Platform.ChangePlayer(Platform.Profiles.FindByName("Ann")));
        Assert.Equal(OrmelleCloudSave.CloudSaveStatus.ErrorInterruptedByProfileSwitch, Save());
        Run();
        Assert.Equal(OrmelleCloudSave.CloudSaveStatus.Ok, Save());

        OrmelleCloudSave.CloudSaveStatus Save() => Wait(OrmelleCloudSave.SaveSlot("player", new("late"u8.ToArray()))).status;
    }

    [Fact]
    public void The_access_button_opens_the_menu_and_goes_with_the_player()
    {
        Start("Ann");
        Platform.Profiles.Add("Bo", "");
        Engine.Current.Scenes.Create("events").Add<EventSystem>();
        Hub.Take();
        CVOrmelleManager.SDK.ShowOrmelleAccessButton();
        Run();
        CVButton button = Assert.Single(FindButtons());
        Assert.Equal(new Rect(1280 - 112 * 0.72f, 720 - 88 * 0.72f, 64 * 0.72f, 64 * 0.72f), UIHelpers.ScreenRect(button.Transform), Near);
        Assert.Equal("", Hub.Take());
        Click(button);
        Assert.Equal("visible", Hub.Take());
        // Below the page it can't be pressed.
        Click(button);
        // A new page takes no pointer at first.
        Engine.Current.Run(frames: 30);
        Click(FindButtons().Single(static other => other.Text?.Text == "Bo"));
        Assert.Equal("changed, boot, hidden, known", Hub.Take());
        Assert.Empty(FindButtons());

        static bool Near(Rect a, Rect b) => MathF.Abs(a.X - b.X) + MathF.Abs(a.Y - b.Y) + MathF.Abs(a.Width - b.Width) < 3;
    }

    [Fact]
    public void Pages_take_all_input_and_only_the_first_one_stays()
    {
        Start("Ann");
        Hub.Take();
        OrmelleSdk.ShowOrmelleMenu(0);
        Run();
        CVOrmelleManager.SDK.CheckUserAuth();
        Run();
        Assert.Equal(("visible, known, visible", true), (Hub.Take(), ScriptedHub.State.IsOrmelleUIShowing));
        Send(PlatformEventKind.KeyDown, (long)Key.Escape);
        Assert.Equal("hidden", Hub.Take());
        Send(PlatformEventKind.KeyUp, (long)Key.Escape);
        Wait(Platform.ChangePlayer(null));
        Run();
        Hub.Take();
        Send(PlatformEventKind.KeyDown, (long)Key.Escape);
        OrmelleSdk.HideOrmelleMenu();
        Run();
        Assert.Equal(("", true), (Hub.Take(), Buttons.Contains("Ann")));
    }

    [Fact]
    public void Names_and_slots_choose_no_place_of_their_own()
    {
        Start("Ann");
        Assert.Throws<UsageException>(() => Platform.SignInAtStart("<size=9999>"));
        foreach (string name in (string[])["", "   ", "a\nb", "<b>", new('x', 25)]) Assert.False(Profile.CanBeCalled(name));
        Wait(Platform.ChangePlayer(null));
        Run();
        Press("New player");
        foreach ((string name, string problem) in ((string, string)[])[("<size=9>", "unfit_name"), (" ANN ", "taken_name")])
        {
            Engine.Current.Scenes.Find<Stage.UI.InputField>()!.Text = name;
            Press("Play");
            Assert.Contains(Platform.Text(problem), Texts());
        }

        Press("Back");
        Press("Ann");
        Assert.Equal(OrmelleCloudSave.CloudSaveStatus.Ok, Wait(OrmelleCloudSave.SaveSlot("../../x", new("1"u8.ToArray()))).status);
        Assert.True(File.Exists(Path.Combine(Platform.Profiles.FolderOf(Platform.Player!.Id), "..%2F..%2Fx.slot")));
        Assert.Equal(["../../x"], Wait(OrmelleCloudSave.GetSlotIds()).slotIds);

        static string[] Texts()
        {
            var texts = new System.Collections.Generic.List<Stage.Text.MeshText>();
            Engine.Current.Scenes.FindAll(texts);
            return [.. texts.Select(static text => text.Text)];
        }
    }

    [Fact]
    public void Damaged_files_lose_nobody()
    {
        Start("Ann");
        Wait(SaveService.Write("player", "Ann's"u8.ToArray(), 0));
        string id = Platform.Player!.Id, file = Path.Combine(Platform.Profiles.FolderOf(id), "profile.json");
        File.WriteAllText(file, "{ \"name\": \"An");
        File.WriteAllText(Path.Combine(Folder, "state.json"), "?");
        Start();
        Assert.Equal("boot, nobody, visible", Hub.Take());
        Press(id);
        Assert.Equal("Ann's", Read());
        Wait(Stats.SubmitStatNow(new(Awards.Stat, 1)));
        Assert.Equal("{ \"name\": \"An", File.ReadAllText(file));
    }

    [Fact]
    public void The_log_keeps_secrets()
    {
        Start();
        SignIn("Ann");
        byte[] content = Encoding.UTF8.GetBytes("nobody else may read this");
        Wait(SaveService.Write("player", content, 0));
        Assert.Equal("nobody else may read this", Read());
        Assert.Contains("SaveSlot", Log);
        foreach (string secret in (string[])[ScriptedHub.State.CurrentProfile!.ormelleAccessToken!, Convert.ToBase64String(content), "nobody else may"])
            Assert.DoesNotContain(secret, Log);
    }

    private string? Read() => Wait(SaveService.Read("player", 0)).result is { } content ? Encoding.UTF8.GetString(content) : null;

    /// <summary>Where the page stands still. The second click comes a third of a second after what the first one does, which saves can hold up.</summary>
    private Vector2 DoubleClick(string label, Func<bool> isDone)
    {
        Vector2 place = Clicks.MiddleOf(FindButtons().Single(button => button.Text?.Text == label));
        Device.Click(place);
        EngineTest.RunUntil(isDone);
        Engine.Current.Run(frames: 20);
        Device.Click(place);
        Engine.Current.Run(frames: 60);
        return place;
    }
}
