using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Stage;
using EventPublish = CV.Core.EventTree.EventPublish;
using Work = System.Threading.Tasks.Task;

namespace CV.Praxel;

/// <remarks>The way of a player's command into the simulations, and of what happens there back to him.</remarks>
public partial class GameUX
{
    private const string SessionEventsKey = "session_events";

    /// <summary>Commands that answer each other for ever mustn't stop the frames.</summary>
    private const int MaxCommandsOfOneFrame = 1000;

    private readonly EventTree _recording = new();
    /// <summary>Events of simulations that are still to be shown.</summary>
    private readonly List<(EventPublish Shown, EventDispatcher Source)> _pending = [];

    private readonly Queue<UserCommand> _commands = [];
    private int _nextPending;
    private UserCommand? _commandInFlight;
    private Work? _backgroundTask;

    /// <summary>The last event that the simulation had published before the recording. Nothing can be put behind that any more.</summary>
    private Event? _lastBeforeRecording;

    private bool HasPending => _nextPending < _pending.Count;

    /// <summary>The simulations get it when all that came before was shown.</summary>
    /// <param name="onResponse">Takes the answer of a server, where one is asked.</param>
    public void QueueUserCommand(UserCommand command_, Action? onProcessed = null, Action<object?>? onResponse = null)
    {
        ArgumentNullException.ThrowIfNull(command_);
        command_.OnProcessed += onProcessed;
        command_.OnResponse += onResponse;
        Manager.Publish(new NamedEvent($"pre_queue_{command_.GetName()}", "user_command", command_));
        _commands.Enqueue(command_);
    }

    public void QueueUserCommand(
        ProtoSimCommand proto, Dictionary<string, object?>? parameters, Action? onProcessed = null, Action<object?>? onResponse = null) =>
        QueueUserCommand(new NamedCommand(proto.Name, parameters) { OnProcessed = onProcessed, OnResponse = onResponse });

    public virtual void ProcessCommand(string name, Dictionary<string, object?>? parameters, Action? onProcessed, Action<object?>? onResponse) =>
        QueueUserCommand(new NamedCommand(name, parameters) { OnProcessed = onProcessed, OnResponse = onResponse });

    public virtual void ProcessAction(
        string[]? simNames, int id, Dictionary<string, object?>? parameters, Action? onProcessed, Action<object?>? onResponse) =>
        QueueUserCommand(new AnonymousActionCommand(id, parameters) { SimNames = simNames, OnProcessed = onProcessed, OnResponse = onResponse });

    /// <summary>Hands the command to the simulations that it is for. What fails there is reported, and doesn't keep it from being done.</summary>
    public void ProcessUserCommand(UserCommand command)
    {
        UserCommand? other = _commandInFlight;
        _commandInFlight ??= command;
        try
        {
            if (other is not null)
            {
                throw new InvalidOperationException(
                    $"Attempt to process a new {nameof(UserCommand)}, '{command}', while waiting for '{other}' to complete");
            }
            UXSim[] concerned = [.. SimulationsFor(command)];
            if (concerned.Length == 0) Log.Warning($"No simulation knows the command {command}");
            foreach (UXSim simulation in concerned)
            {
                // The simulation before may have ended this one.
                if (simulation.Sim is { } sim) SubscribeAndProcess(sim, () => sim.ProcessCommandNow(command));
            }
            command.OnProcessed?.Invoke();
        }
        catch (Exception error)
        {
            throw new InvalidOperationException($"Failed Processing User Command: {other ?? command}", error);
        }
        finally
        {
            _commandInFlight = other;
        }
    }

    /// <summary>
    /// Runs what changes a simulation, and shows what it publishes meanwhile. The caller hears of no error: that is raised on the main thread
    /// later, and drops what was recorded.
    /// </summary>
    /// <param name="async">Runs it on another thread. Until it is over, nothing else goes on here.</param>
    public async void SubscribeAndProcess(EventDispatcher dispatcher_, Action action_, bool async = false)
    {
        ArgumentNullException.ThrowIfNull(dispatcher_);
        ArgumentNullException.ThrowIfNull(action_);
        if (_backgroundTask is not null) throw new InvalidOperationException("_backgroundTask != null");
        Event? last = dispatcher_.LastPublishedEvent;
        _recording.Subscribe(dispatcher_);
        _lastBeforeRecording = last;
        try
        {
            if (async) await (_backgroundTask = Work.Run(action_));
            else action_();
            ProcessCommandEvents();
        }
        catch
        {
            _recording.Cancel();
            throw;
        }
        finally
        {
            _backgroundTask = null;
        }
    }

    /// <summary>Puts what was recorded before all that still waits, and shows as much as may be shown now.</summary>
    public void ProcessCommandEvents()
    {
        if (_commandInFlight is not null) UIManager.Instance?.HideConnectingPopUp();
        if (_recording.Empty) _recording.Cancel();
        else
        {
            EventDispatcher source = _recording.Dispatcher!;
            _pending.InsertRange(_nextPending, _recording.Unsubscribe().Select(shown => (shown, source)).ToArray());
        }

        while (HasPending && Manager.ShowsEvents) PublishPendingEvent();
    }

    public void PublishPendingEvent()
    {
        EventPublish next = _pending[_nextPending++].Shown;
        if (!HasPending)
        {
            _pending.Clear();
            _nextPending = 0;
        }
        if (next.Event is not null) Manager.Publish(next.Event, next.Scopes);
        if (next.Actions is not { } actions) return;
        // Each action makes or ends the view of another object: an error in one must not stop the others.
        Manager.Teardown.Run(() =>
        {
            foreach (Action action in actions) Manager.Teardown.Step(action);
        });
    }

    /// <summary>Runs the action when the event that the simulation has published last is shown: at once where none is being recorded.</summary>
    public void SequenceAction(Action action_)
    {
        ArgumentNullException.ThrowIfNull(action_);
        if (_recording.Dispatcher?.LastPublishedEvent is { } last && last != _lastBeforeRecording) _recording.Insert(action_, last);
        else action_();
    }

    /// <summary>Tells scripts what has happened at the server.</summary>
    /// <param name="given">A list of names.</param>
    public void PublishSessionEvents(object? given)
    {
        if (ScriptConvert.ConvertOrDefault<string?[]>(given) is not { } events) return;
        string[] names = [.. events.Where(static name => !string.IsNullOrEmpty(name)).Select(static name => $"session_event_{name}")];
        if (names.Length > 0) Manager.Publish(new NamedEvent(["session_event", .. names], "events", events));
    }

    /// <summary>Whether a command waits for its turn, or is being done.</summary>
    internal bool IsUnderWay(UserCommand? command) => command is not null && (_commandInFlight == command || _commands.Contains(command));

    /// <summary>The first simulation that knows the command.</summary>
    internal ScriptedSim? FindSim(string? commandName) => SimulationsKnowing(commandName).FirstOrDefault()?.Sim;

    /// <summary>
    /// Forgets the events and commands of a simulation that has ended. The next episode may have the same ones, and would hear of what has
    /// happened in this one.
    /// </summary>
    private void ForgetWhatComesFrom(UXSim ended)
    {
        if (ended.Sim is not { } sim) return;
        if (_recording.Dispatcher == sim) _recording.Cancel();
        _pending.RemoveRange(0, _nextPending);
        _nextPending = 0;
        _pending.RemoveAll(pending => pending.Source == sim);
        UserCommand[] waiting = [.. _commands];
        _commands.Clear();
        foreach (UserCommand command in waiting)
        {
            UXSim[] concerned = [.. SimulationsFor(command)];
            if (concerned is not [UXSim only] || only != ended) _commands.Enqueue(command);
        }
    }

    /// <summary>Runs the action when the rest of the recording that is being shown has been shown.</summary>
    private void RunAfterRecording(Action action)
    {
        // All that it holds lies deeper than the event that closes it.
        int end = _pending.FindIndex(_nextPending, static waiting => waiting.Shown.Depth == 0);
        if (end < 0) action();
        else _pending.Insert(end, (new EventPublish(0, null, [action], []), _pending[end].Source));
    }

    private IEnumerable<UXSim> SimulationsKnowing(string? commandName) =>
        _simulations.Values.Where(simulation => simulation.Sim?.TryResolveProtoSimCommandByName(commandName, out _) == true);

    private IEnumerable<UXSim> SimulationsFor(UserCommand command) => command switch
    {
        NamedCommand named => SimulationsKnowing(named.Name),
        AnonymousActionCommand { SimNames: { } names } => names.Select(GetUXSim).OfType<UXSim>(),
        _ => [],
    };

    /// <summary>Events go first: the player has to see what has happened before he is answered.</summary>
    private void ShowEventsAndTakeCommands()
    {
        for (int commands = 0; Session is { } session && _backgroundTask is null;)
        {
            if (HasPending && Manager.ShowsEvents) PublishPendingEvent();
            else if (_commands.Count > 0 && Manager.TakesCommands && _commandInFlight is null && !session.RequiresSync)
            {
                if (++commands > MaxCommandsOfOneFrame) return;
                ProcessUserCommand(_commands.Dequeue());
            }
            else return;
        }
    }
}
