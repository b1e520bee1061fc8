using System;
using System.Collections.Generic;
using System.Threading;
using System.Threading.Tasks;
using CV.Core;
using CV.Core.SaveService;
using CV.Hub.App;
using CV.Hub.Core;
using CV.Hub.Core.Util;
using CV.Hub.UI;
using CV.Praxel;
using Stage.Device;

namespace CV.UI;

/// <summary>
/// Tells the player of saves that have failed. Of a slot's two copies the cloud's stays when a read has found them; when a save has, the
/// player chooses.
/// </summary>
public sealed class FileErrorManager : IEventHandler, IDisposable
{
    /// <summary>In the order in which they came up. They outlive a hub: the save service holds everything until the last one is settled.</summary>
    private static readonly Stage.PerEngine<List<Conflict>> _conflicts = new(static () => []);

    private static DialogRequest? _message;

    private readonly UXManager _events;
    private bool _showingConflictDialog;
    private DialogRequest? _question;
    private bool _isOver;

    /// <summary>Begins with the conflicts that an earlier hub has left open.</summary>
    public FileErrorManager(UXManager events)
    {
        _events = events;
        Type[] heard =
        [
            typeof(LoadErrorEvent), typeof(LoadConflictEvent),
            typeof(SaveErrorEvent), typeof(SaveConflictEvent), typeof(SaveConflictResolutionEvent),
        ];
        foreach (Type type in heard) events.AddSubscription(this, new TypedSubscription(type));
        foreach (Conflict open in (Conflict[])[.. _conflicts.Current])
        {
            if (open.Met is LoadConflictEvent) OnEvent([], open.Met);
        }

        AskPlayer();
    }

    public void OnEvent(IEventScope?[] scopes, Event happened)
    {
        switch (happened)
        {
            case SaveLoadErrorEvent { ErrorCode: StatusCode.ErrorInterruptedByProfileSwitch } interrupted:
                HubDebug.Log($"FileErrorManager : {interrupted.Key} - {interrupted.ErrorMessage}");
                break;
            case LoadErrorEvent error:
                // A record that was never saved.
                if (error.ErrorCode != StatusCode.ErrorUnknownSlotId) ShowErrorWithMessage($"Loading Error - {error.ErrorMessage}");
                break;
            case LoadConflictEvent conflict:
                Tell("ormelle_slot_conflict_received", ("ormelle_save_slot_conflict_type", nameof(LoadConflictEvent)),
                    ("ormelle_save_slot_id", conflict.Key), ("ormelle_save_slot_remote_timestamp", conflict.RemoteServerSyncTimestamp));
                HubDebug.Log("Encountered a LoadConflictEvent, forcing resolve by keeping the remote save", true);
                Resolve(conflict, keepLocal: false);
                break;
            case SaveErrorEvent error:
                ShowErrorWithMessage($"Saving Error - {error.ErrorMessage}");
                break;
            case SaveConflictEvent conflict:
                Tell("ormelle_slot_conflict_received", ("ormelle_save_slot_conflict_type", nameof(SaveConflictEvent)),
                    ("ormelle_save_slot_id", conflict.Key), ("ormelle_save_slot_remote_timestamp", conflict.RemoteServerSyncTimestamp));
                HubDebug.Log("SaveService: SaveConflictEvent");
                AskPlayer();
                break;
            case SaveConflictResolutionEvent resolved:
                ShowErrorWithMessage($"Conflict Resolved - {resolved.ErrorMessage}");
                break;
        }
    }

    /// <summary>Ends with the hub. The next one asks again what was being asked.</summary>
    public void Dispose()
    {
        _isOver = true;
        _events.RemoveHandler(this);
        _question?.Release();
    }

    /// <summary>
    /// Tells the player of an error. Without a connection the player knows why. Saves that go on failing bring no second message over an
    /// unread one.
    /// </summary>
    public static void ShowErrorWithMessage(string message)
    {
        HubDebug.LogWarning($"FileErrorManager : {message}");
        if (Application.IsReachable && (_message is not { IsOver: false } || _message.dialogTypeInfo.Owner != UIManager.Instance))
            _message = ErrorDisplay.Show(LyrraErrorCodes.FatalError, true, null, message);
    }

    /// <summary>Has one of a slot's two copies chosen, however long that takes and whatever becomes of the hub.</summary>
    /// <returns>Whether the device's copy stays. Null when both do: another player has come, or the question can't be shown.</returns>
    internal static async Task<bool?> Settle(SlotEvent met)
    {
        // Without a hub the next one settles it.
        HubUX? hub = HubManager.UX is { Session: not null } current ? current : null;
        hub?.CheckErrorManager();
        var open = new Conflict(met);
        _conflicts.Current.Add(open);
        using CancellationTokenRegistration registration = SaveService.Player.Register(() => open.End(null));
        if (!open.Outcome.IsCompleted) hub?.Manager.Publish(met);
        return await open.Outcome;
    }

    /// <summary>Asks the player which copies to keep, one question after the other.</summary>
    private async void AskPlayer()
    {
        if (_showingConflictDialog) return;
        _showingConflictDialog = true;
        while (!_isOver && _conflicts.Current.Find(static open => open.Met is SaveConflictEvent) is { } open)
        {
            if (await DisplayConflictResolutionDialog(open) is { } keepLocal)
            {
                HubDebug.LogWarning(
                    $"FileErrorManager : File Conflict (Using {(keepLocal ? "Local" : "Remote")} Save) - {open.Met.ErrorMessage}");
                Resolve(open.Met, keepLocal);
                Tell("ormelle_slot_conflict_choice", ("ormelle_save_slot_id", open.Met.Key), ("ormelle_save_slot_local_chosen", keepLocal));
            }

            // In the middle of a reset it isn't known yet that the hub is over.
            await HubAsyncUtil.NextFrame();
        }

        _showingConflictDialog = false;
    }

    /// <returns>Whether the device's copy stays. Null without an answer.</returns>
    private async Task<bool?> DisplayConflictResolutionDialog(Conflict open)
    {
        var answer = new TaskCompletionSource<bool?>();
        bool isShown = false;
        _question = UIManager.Instance?.RequestDialog<HubSaveConflictDialog>(
            new HubConfirmDialogSetup { Confirm = () => answer.TrySetResult(true), Cancel = () => answer.TrySetResult(false) },
            callback: (dialog, setup) =>
            {
                dialog.CleanedUp += () => answer.TrySetResult(null);
                dialog.PreShow(() => dialog.SetupFromObject(setup, () =>
                {
                    dialog.Show();
                    isShown = true;
                }));
            });
        await HubAsyncUtil.Until(() => isShown || _question is not { IsOver: false }, HubAsyncUtil.DialogLimit);
        if (!isShown)
        {
            HubDebug.LogError($"The player can't be asked which copy of {open.Met.Key} stays.", true);
            _question?.Release();
            SaveService.LeaveConflict(open.Met.Key!);
            open.End(null);
            return null;
        }

        using IDisposable question = HubAsyncUtil.AskPlayer();
        await System.Threading.Tasks.Task.WhenAny(answer.Task, open.Outcome);
        if (answer.Task.IsCompleted) return await answer.Task;
        _question!.Release();
        return null;
    }

    private void Resolve(SlotEvent met, bool keepLocal)
    {
        bool? kept = null;
        try
        {
            byte[]? givenUp = SaveService.ResolveConflict(met.Key!, keepLocal);
            kept = keepLocal;
            // The player hasn't chosen that.
            if (met is LoadConflictEvent && givenUp is not null) DamagedSaves.Keep(met.Key!, givenUp);
            _events.Publish(new SaveLoadConflictResolutionEvent(met.Key, keepLocal));
        }
        catch (Exception error)
        {
            HubDebug.LogError(error.ToString(), true);
        }

        _conflicts.Current.Find(open => open.Met == met)?.End(kept);
    }

    private static void Tell(string name, params ReadOnlySpan<(string Name, object? Value)> parameters)
    {
        Dictionary<string, object?> values = Telemetry.RequestDictionary();
        foreach ((string parameter, object? value) in parameters) values[parameter] = value;
        Telemetry.Publish(name, values, true, TelemetryScope.Corvane);
    }

    private sealed class Conflict(SlotEvent met)
    {
        private readonly TaskCompletionSource<bool?> _outcome = new();

        public SlotEvent Met { get; } = met;

        public Task<bool?> Outcome => _outcome.Task;

        public void End(bool? keptLocal)
        {
            _conflicts.Current.Remove(this);
            _outcome.TrySetResult(keptLocal);
        }
    }
}
