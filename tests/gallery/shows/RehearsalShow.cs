using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Core.SaveService;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Server;
using Lyrra.Source.Hub.Behaviours;
using Stage;
using Stage.Text;
using Stage.UI;

namespace Gallery;

/// <summary>
/// The program with its catalog, whose servers and save slots answer at once, late, with an error or never, as its buttons say. What players
/// then see can be tried on the whole way: into a story, on to the next chapter, and back.
/// </summary>
internal sealed class RehearsalShow : ScriptBehaviour
{
    private readonly Servers _servers = new();
    private readonly Slots _slots = new();

    [Authored] private Button? _serversButton = null;

    [Authored] private Button? _slotsButton = null;

    /// <summary>At first.</summary>
    [Authored] private Answer _serversAnswer = default, _slotsAnswer = default;

    public enum Answer
    {
        AtOnce,
        Late,
        Failing,
        Never,
    }

    public void TurnServers() => TellServers(Next(_servers.Answer));

    public void TurnSlots() => TellSlots(Next(_slots.Answer));

    protected override void WhenStarted()
    {
        TellServers(_serversAnswer);
        TellSlots(_slotsAnswer);
        SaveService.Start(Engine.Current, _slots);
        // The hub's scenes come and go.
        Engine.Current.Scenes.Keep(SceneObject);
        Engine.Current.Scenes.Load(HubBoot.BootSceneName);
    }

    /// <summary>Each start of the hub brings its own road to the servers.</summary>
    protected override void EachFrame()
    {
        if (RequestManager.ResponseProvider is not { } road || road == _servers) return;
        _servers.Road = road;
        RequestManager.ResponseProvider = _servers;
    }

    private static Answer Next(Answer answer) => (Answer)(((int)answer + 1) % 4);

    private void TellServers(Answer answer) => Tell(_servers, answer, _serversButton!, "Servers");

    private void TellSlots(Answer answer) => Tell(_slots, answer, _slotsButton!, "Save slots");

    private static void Tell(Neighbour neighbour, Answer answer, Button button, string name)
    {
        neighbour.Answer = answer;
        string how = answer switch
        {
            Answer.AtOnce => "at once",
            Answer.Late => "late",
            Answer.Failing => "failing",
            _ => "never",
        };
        button.SceneObject.GetBelow<MeshTextUI>()!.Text = $"{name}: {how}";
    }

    private abstract class Neighbour
    {
        private const int LateFrames = 180;

        public Answer Answer { get; set; }

        /// <returns>Whether it answers well, in its time.</returns>
        protected async Task<bool> Try()
        {
            Answer how = Answer;
            if (how == Answer.Late) await Frame.Count(LateFrames);
            if (how == Answer.Never) await new TaskCompletionSource().Task;
            return how != Answer.Failing;
        }
    }

    private sealed class Servers : Neighbour, IServerResponseProvider
    {
        public IServerResponseProvider? Road { get; set; }

        public async void PostRequest(Request request, Action<Response>? callback)
        {
            if (await Try()) Road!.PostRequest(request, callback);
            else callback?.Invoke(new Response(request, null, new Dictionary<string, string> { ["status"] = "500" }, "500 The rehearsal's servers fail."));
        }
    }

    /// <summary>The save slots of the publisher's platform.</summary>
    private sealed class Slots : Neighbour, ISaveServiceImplementation
    {
        private const string Message = "The rehearsal's slots fail.";

        private readonly ISaveServiceImplementation _slots = new OrmelleSaveServiceImplementation(static () => CVOrmelleManager.SDK, static (_, _, _) => { });

        public string? GlobalKeyPrefix { get => _slots.GlobalKeyPrefix; set => _slots.GlobalKeyPrefix = value; }

        public Task<SaveServiceReadResult> Read(string key) =>
            Ask(() => _slots.Read(key), new SaveServiceReadResult(false, StatusCode.ErrorIO, Message, null, key));

        public Task<SaveServiceWriteResult> Write(string key, byte[]? data) =>
            Ask(() => _slots.Write(key, data), new SaveServiceWriteResult(false, StatusCode.ErrorIO, Message, key));

        public Task<SaveServiceDeleteResult> Delete(string key) =>
            Ask(() => _slots.Delete(key), new SaveServiceDeleteResult(false, StatusCode.ErrorIO, Message, key));

        public void ResolveConflict(string key, bool keepLocal) => _slots.ResolveConflict(key, keepLocal);

        /// <summary>Even a late request goes to the player whom it was meant for.</summary>
        private async Task<T> Ask<T>(Func<Task<T>> ask, T failure)
        {
            string? player = GlobalKeyPrefix;
            if (!await Try()) return failure;
            (string? current, GlobalKeyPrefix) = (GlobalKeyPrefix, player);
            Task<T> answer = ask();
            GlobalKeyPrefix = current;
            return await answer;
        }
    }
}
