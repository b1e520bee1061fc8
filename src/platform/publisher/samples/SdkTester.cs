/*
 * Wires the buttons of a test scene to calls of the SDK and writes what comes back into one text
 * object, debugText. WhenStarted finds each button by name and attaches an action; Calling
 * announces an operation before it runs, and Ask passes a finished task's result to a callback by
 * way of ResponseManager. SaveReadLoop awaits its own calls instead. The cloud save actions share
 * one slot, so each works on what the others left there. Show replaces the text at each call, so
 * just the latest message stays in view.
 */
using System;
using System.Buffers.Binary;
using System.Collections.Generic;
using System.Linq;
using System.Security.Cryptography;
using System.Text;
using System.Threading.Tasks;
using Stage;
using Stage.Text;
using Stage.UI;
using static Ormelle.OrmelleCloudSave;

namespace Ormelle;

/// <summary>A button for each call of the bridge, to try it by hand. It finds them in its scene by their names.</summary>
public class SdkTester : ScriptBehaviour
{
    /// <summary>
    /// Shared by the save, read, delete, resolve and loop actions: a run of SaveReadLoop overwrites
    /// what SaveSlot stored.
    /// </summary>
    public const string TEST_SLOT_ID = "highscores";
    /// <summary>
    /// Counted in characters. They are all ASCII, so they take as many bytes in UTF-8; the greeting
    /// in front comes on top.
    /// </summary>
    public const int TEST_RANDOM_PAYLOAD_LEN = 768_000;
    /// <summary>
    /// The longest message that Show prints whole, which keeps the large payload of SaveSlot out of
    /// the scene's text.
    /// </summary>
    public const int TEST_SHOW_PAYLOAD_LEN = 200;

    /// <summary>
    /// Used for the request and again in Describe, which prints one line for each id in this order,
    /// also for an id that the answer lacks.
    /// </summary>
    private static readonly List<string> _testPlayerIds = ["test-player-1", "test-player-2", "test-player-3", "notfound"];

    /// <summary>
    /// Either panel may be unset; its action then does nothing.
    /// </summary>
    [Authored] private SceneObject? leaderboardsPanel;
    [Authored] private SceneObject? achievementsPanel;

    public void ShowLeaderboard() => leaderboardsPanel?.SetActive(true);

    public void GetSdkVersion() => Show($"SDK version is {OrmelleSdk.GetSdkVersion()}");

    public static SceneObject? GetChildWithName(SceneObject parent, string name) => parent.Transform.Find(name)?.SceneObject;

    /// <summary>
    /// To add a call, add a row here and an object of the same name with a Button to the scene. A
    /// name that isn't found, or an object without a Button, is skipped silently, so a scene may
    /// hold just some of the buttons.
    /// </summary>
    protected override void WhenStarted()
    {
        OmLog.Log($"SdkTester start found this.gameObject={Name}");
        // The cast gives the list its type: without it foreach has no target type for the
        // collection expression, and the lambdas don't become Actions.
        foreach ((string button, Action act) in ((string, Action)[])
        [
            ("checkUserAuth", Calling("CheckUserAuth", OrmelleSdk.CheckUserAuth)),
            ("showOrmelleUi", OrmelleSdk.ShowOrmelleAccessButton),
            ("hideOrmelleUi", Calling("HideOrmelleAccessButton", OrmelleSdk.HideOrmelleAccessButton)),
            ("setLocale", Calling("SetLocale", static () => OrmelleSdk.SetLocale(new() { language = "en", country = "US" }))),
            ("saveSlot", Calling("SaveSlot", SaveSlot)),
            ("readSlot", Calling("ReadSlot", ReadSlot)),
            ("deleteSlot", Calling("DeleteSlot", () => Ask(DeleteSlot(TEST_SLOT_ID),
                static result => Show($"DeleteSlot status: {result.status} errorDesc: {result.errorDescription}")))),
            ("resolveConflict", ResolveConflict),
            ("getSlotIds", Calling("GetSlotIds", () => Ask(GetSlotIds(), static result => Show($"GetSlotIds status: {result.status}"
                + (result.status == CloudSaveStatus.Ok ? $"[{string.Concat(result.slotIds.Select(static id => id + ", "))}]" : ""))))),
            ("saveReadLoop", SaveReadLoop),
            ("getCurrentPlayer", static () => Show(OrmellePlayerIdentity.GetCurrentPlayer() is { } player
                ? $"Current player: playerId={player.playerId}, handle={player.handle}"
                : "Current player: null")),
            ("getPlayerIdentities", () => Ask(OrmellePlayerIdentity.GetPlayerIdentities(_testPlayerIds), static result => Show(Describe(result)))),
            ("sendInGameEvents", SendInGameEvents),
            ("showAchievements", () => achievementsPanel?.SetActive(true)),
            ("checkSupportedFeatures", static () => Show("TODO")),
            ("raiseException", static () =>
            {
                // Comes before the throw, so the text shows that the press arrived although the
                // exception leaves the handler.
                Show("raiseException button clicked");
                throw new InvalidOperationException($"SDK Tester raiseException {DateTime.Now}");
            }),
            ("setEditorCurrentProfile", static () => Show("SetEditorCurrentProfile is not supported on this platform")),
        ]) Engine.Current.Scenes.Find(button)?.Get<Button>()?.OnClick.Add(act);
    }

    /// <summary>
    /// Drops the message when it is null or when the scene has no debugText with a MeshText. The
    /// object is looked up at each call, which lets static methods and late callbacks use it
    /// without a reference to the tester.
    /// </summary>
    private static void Show(string? message)
    {
        if (message is null || Engine.Current.Scenes.Find("debugText")?.Get<MeshText>() is not { } text) return;
        // A message of 768,050 characters becomes its first 200 followed by " ...(768050)"; one of
        // exactly 200 is shown unchanged.
        text.Text = message.Length <= TEST_SHOW_PAYLOAD_LEN ? message : $"{message[..TEST_SHOW_PAYLOAD_LEN]} ...({message.Length})";
    }

    /// <summary>
    /// Builds the action without running it; both steps happen at the press. The announcement comes
    /// first so that a result can replace it, and it stays in view if act throws. The operation is
    /// plain text, to be kept in step with the call by hand.
    /// </summary>
    private static Action Calling(string operation, Action act) => () =>
    {
        Show($"calling OrmelleSdk.{operation}");
        act();
    };

    /// <summary>Results come on a thread of the platform: what they do to the scene waits for the main thread.</summary>
    private static async void Ask<T>(Task<T> pending, Action<T> take)
    {
        // The code after this may run on the thread that completed the task, so it must not touch
        // the scene itself. It is reached just when the task completes normally; the callbacks
        // read failures from the result's status.
        T result = await pending.ConfigureAwait(false);
        ResponseManager.AddNewResponseFromAnyThread(new ResponseDispatcher(() => take(result)));
    }

    /// <summary>
    /// A conflict is resolved at once, without asking the user. ResolveConflict then writes its own
    /// messages over the status shown here.
    /// </summary>
    private static void SaveSlot()
    {
        // The time stands at the front, where the shortened text of ReadSlot can still show it, so
        // one can tell which save came back.
        string payload = $"Hello world! Now {DateTime.Now} - "
            + RandomNumberGenerator.GetString("ABCDEFGHIJKLMNOPQRSTUVWXYZ1234567890", TEST_RANDOM_PAYLOAD_LEN);
        Ask(OrmelleCloudSave.SaveSlot(TEST_SLOT_ID, new SlotInfo(Encoding.UTF8.GetBytes(payload))), static result =>
        {
            Show($"SaveSlot status: {result.status} errorDecription: {result.errorDescription}");
            if (result.status == CloudSaveStatus.SlotConflict) ResolveConflict();
        });
    }

    private static void ReadSlot() => Ask(OrmelleCloudSave.ReadSlot(TEST_SLOT_ID), static result =>
    {
        SlotInfo? slot = result.slotInfo;
        // The word null marks a missing slot or missing data; an empty array gives an empty text
        // instead, so the two can be told apart.
        string data = slot?.data is { } bytes ? Encoding.UTF8.GetString(bytes) : "null";
        Show($"ReadSlot status: {result.status} errorDesc: {result.errorDescription} "
            + $"timestamp: {(slot?.data is null ? "null" : slot.serverSyncTimestamp)} data: {data}");
        // Replaces the message above, so after a conflict the timestamps of the local and the
        // remote version are what stays in view. Either side may be missing and then prints as
        // nothing.
        if (result.status == CloudSaveStatus.SlotConflict) Show($"read status: {result.status}, "
            + $"{result.conflictResolution?.local?.serverSyncTimestamp}, remote.timestamp: {result.conflictResolution?.remote?.serverSyncTimestamp}");
    });

    /// <summary>
    /// Runs from its own button and from SaveSlot after a conflict. It announces itself because
    /// neither way goes through Calling. KeepLocal is the only choice tried.
    /// </summary>
    private static void ResolveConflict()
    {
        Show("calling OrmelleSdk.ResolveConflict");
        Ask(OrmelleCloudSave.ResolveConflict(TEST_SLOT_ID, CloudSaveResolution.KeepLocal),
            static result => Show($"ResolveConflict status: {result.status}"));
    }

    /// <summary>
    /// Saves a number and reads it back, up to 20 times, and stops at the first difference. The
    /// statuses aren't looked at: the two numbers alone decide the verdict.
    /// </summary>
    private static async void SaveReadLoop()
    {
        Show("start SaveReadLoopTest");
        // Both start equal so that the loop's condition lets the first round run.
        long score = 10, read = 10;
        for (int i = 0; i < 20 && score == read; i++)
        {
            Show($"SaveReadLoopTest Loop {i}");
            // Gives 20, 41, 84 and so on, up to 11,534,315 in the last round, far below the limit
            // of a long. The score grows each time, so a value left from an earlier round can't
            // pass for the new one.
            score = score * 2 + i;
            byte[] data = new byte[sizeof(long)];
            BinaryPrimitives.WriteInt64LittleEndian(data, score);
            // The awaits leave out ConfigureAwait(false), unlike Ask: the loop writes to the scene
            // afterwards and so returns to the caller's synchronization context, if there is one.
            await OrmelleCloudSave.SaveSlot(TEST_SLOT_ID, new SlotInfo(data));
            ReadSlotResult result = await OrmelleCloudSave.ReadSlot(TEST_SLOT_ID);
            // Missing data or fewer than 8 bytes count as 0, which no score equals, so the loop
            // ends with "fail". Of longer data the first 8 bytes are read, in the byte order used
            // for writing.
            read = result.slotInfo?.data is { Length: >= sizeof(long) } bytes ? BinaryPrimitives.ReadInt64LittleEndian(bytes) : 0;
        }

        Show($"SaveReadLoopTest result :{(score == read ? "passed" : "fail")}\n Saved : {score}\n Read  : {read}");
    }

    /// <summary>
    /// Sends the events in the listed order and waits for no answer; the text names them once, the
    /// log gets a line for each. The last one carries broken JSON, which Custom passes on unread.
    /// </summary>
    private static void SendInGameEvents()
    {
        Show("sending mulitple inGameEvents (Start, FirstTimeUserExperienceStart, FirstTimeUserExperienceStepComplete, "
            + "ProgressCheckpointComplete, GameComplete, Custom)");
        foreach (InGameEvent sent in (InGameEvent[])
        [
            new NewGameStart(),
            new FirstTimeUserExperienceStart(),
            new FirstTimeUserExperienceStepComplete(1, "TestStep", "This is just a Test step."),
            new FirstTimeUserExperienceComplete(),
            new ProgressCheckpointComplete(1, "TestCheckpoint", "TEST", "A Test checkpoint"),
            new GameComplete(),
            new Custom("game.inGame.Action", """
                {
                    "actionName": "dummy",
                    "actionReceiver": "no_one",
                    "actionOutcome": "success",
                    "count": 1
                }
                """),
            new Custom("inGame.Failure", """{"failureType": "puzzle", "failureName": "puzzle_01", "failureOutcome": "failed"}"""),
            new Custom("badJsonEvent", "{{}"),
        ])
        {
            // The first text isn't interpolated, so its braces are printed as they stand and match
            // the payload.
            OmLog.Log(sent.name == "badJsonEvent" ? "Sending badJsonEvent {{}" : $"Sending {sent.name} - {sent.ToJson()}");
            OrmelleSdk.LogInGameEvent(sent);
        }
    }

    /// <summary>
    /// Checks from the outside in: first the status of the whole request, then the dictionary, then
    /// each id by itself, since single players can fail in a request that is Ok.
    /// </summary>
    private static string Describe(GetPlayerIdentitiesResult result)
    {
        if (result.status != RequestStatus.Ok) return $"GetPlayerIdentities() returned status={result.status}"
            + (result.description is null ? "" : $", description={result.description}");
        if (result.identities is not { } identities) return "Unexpected! result.identities is null when status is Ok";
        // The order of the cases matters: an absent id gives null and is reported as NotFound,
        // then come other failures, then players. What is left is an Ok entry without a player.
        return $"GetPlayerIdentities() returned [ {string.Concat(_testPlayerIds.Select(id => $"{id}: {(identities.GetValueOrDefault(id) switch
        {
            null => $"error={PlayerIdentityStatus.NotFound}",
            { status: not PlayerIdentityStatus.Ok } failure => $"error={failure.status}",
            { playerIdentity: { } player } => $"playerId={player.playerId}, handle={player.handle}",
            _ => "UNEXPECTED null playerIdentity",
        })}\n"))} ]";
    }
}
