using System;
using System.Collections.Generic;
using System.IO;
using System.Threading.Tasks;
using CV.Core;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Managers.PlayerLevel;
using CV.Hub.Core.SaveState;
using CV.Praxel;
using Stage;

namespace CV.Hub.Core.Managers.Player;

using Task = System.Threading.Tasks.Task;

/// <summary>Keeps the player's record, and saves each change that the other managers tell of.</summary>
public class PlayerManager : Manager<PlayerManager>
{
    /// <summary>The key of the record's slot.</summary>
    public const string SaveKey = "player";

    private readonly Player _nobody = new();
    private KeptRecord<Player> _record = NewRecord(null);
    private IHubFlowStateAsync? _flowState;
    private IDisposable? _lastWork;
    private bool _isLoading;

    public PlayerManager() => ManagerType = ManagerTypes.Player;

    /// <summary>An empty one until <see cref="LoadPlayer"/>.</summary>
    public Player Player => _record.IsEmpty ? _nobody : _record.Value;

    public override void Initialize(Action<bool>? onInitialized)
    {
        base.Initialize(onInitialized);
        Events?.AddSubscription(this, new TypedSubscription(typeof(SaveLoadConflictResolutionEvent)));
        _lastWork = Stage.Engine.Running?.AddLastWork(SaveAgain);
        Initialized = true;
        onInitialized?.Invoke(true);
    }

    public override void Cleanup()
    {
        base.Cleanup();
        _lastWork?.Dispose();
        _record.Leave();
    }

    /// <summary>Reads the player's record, or begins one.</summary>
    /// <param name="languageCode">For a new record.</param>
    /// <exception cref="IOException">It can't be told whether there is one.</exception>
    public async Task LoadPlayer(string? playerId, string? languageCode)
    {
        _record.Leave();
        KeptRecord<Player> record = _record = NewRecord(playerId);
        record.Replaced += () =>
        {
            if (!_isLoading) Publish(new PlayerLoadedEvent(Player));
        };
        _isLoading = true;
        try
        {
            if (!await record.Read()) throw new IOException("The player's record can't be read.");
        }
        finally
        {
            _isLoading = false;
        }
        // Another player has come meanwhile, or another hub.
        if (record != _record || Instance != this) return;
        ManagerLog($"LoadPlayer player: \n{(record.IsEmpty ? null : Player)}");
        if (record.IsEmpty)
        {
            record.Value = InitializePlayer(playerId, languageCode);
            SavePlayer();
        }
        Publish(new PlayerLoadedEvent(Player));
    }

    /// <summary>In the background. <see cref="PlayerSavedEvent"/> follows when the slot has it.</summary>
    public async void SavePlayer()
    {
        if (await TrySavePlayer()) Publish(new PlayerSavedEvent());
    }

    /// <summary>Whether the slot has the record now.</summary>
    internal Task<bool> TrySavePlayer() => _record.Save();

    /// <summary>Forgets what is saved of the player, in the background. The program doesn't end before that is done.</summary>
    public async void DeletePlayer()
    {
        _record.GiveUp();
        if (GameManager.UX is not IHubRecords slots || !await slots.DeletePlayer()) ManagerLog("The player's record is still there.", LogKind.Warning);
    }

    public string? GetPlayerId() => Player.Id;

    public override void OnEvent(IEventScope?[] scopes, Event happened)
    {
        switch (happened)
        {
            case HubFlowStateEnterEvent enter:
                _flowState = enter.FlowState;
                _ = SaveAgain();
                break;
            case LanguageChangeEvent change:
                Player.LanguageCode = change.LanguageCode;
                SavePlayer();
                Tell("language_change", ("selected_language", change.LanguageCode), ("player_area", _flowState?.GetTypeDeclarationName(false)));
                break;
            case PlayerLevelReconcileEvent change:
                (Player.Experience, Player.Level) = (change.Experience, change.Level);
                SavePlayer();
                break;
            case PlayerLevelExperienceAddedEvent change:
                Player.Experience = change.Experience;
                SavePlayer();
                break;
            case PlayerLevelUpEvent change:
                (Player.Experience, Player.Level) = (change.Experience, change.Level);
                SavePlayer();
                Tell("player_level_up", ("player_experience", Player.Experience), ("player_level", Player.Level));
                break;
            case SaveLoadConflictResolutionEvent { Key: SaveKey, KeptLocal: false }:
                _ = _record.ReadAnew();
                break;
        }
    }

    private static KeptRecord<Player> NewRecord(string? playerId) => KeptRecord<Player>.Of(
        playerId, SaveKey, static slots => slots.ReadPlayer(), static (slots, player) => slots.WritePlayer(player));

    /// <summary>Saves the record again if it has to. Before a player is known, there is no slot for it.</summary>
    private Task SaveAgain() => Player.Id is null ? Task.CompletedTask : _record.SaveAgain();

    private static void Tell(string name, params ReadOnlySpan<(string Name, object? Value)> parameters)
    {
        Dictionary<string, object?> values = Telemetry.RequestDictionary();
        foreach ((string parameter, object? value) in parameters)
        {
            if (value is not null) values[parameter] = value;
        }
        Telemetry.Publish(name, values, true, TelemetryScope.Corvane);
    }

    private Player InitializePlayer(string? playerId, string? languageCode)
    {
        ManagerLog("Player null! Initializing now...");
        return new Player { Id = playerId, CreateDate = DateTime.UtcNow, LanguageCode = languageCode, Level = 1 };
    }
}
