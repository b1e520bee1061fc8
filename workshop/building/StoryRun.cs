using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using CV.Ivra;

namespace Lyrra.Workshop.Stories;

/// <summary>
/// Plays the simulation of a story without a window: sends it commands, lets time pass, and writes down its events and what they changed.
/// With the same seed and the same commands it always writes the same, also when it saves and loads after each of them.
/// </summary>
internal sealed class StoryRun : IEventHandler
{
    private static readonly DateTime _start = new(2030, 1, 1);

    private readonly TextWriter _writer;
    private readonly bool _isReloading;
    private Dictionary<string, string> _state = [];

    private StoryRun(ProtoSimulation proto, long? seed, bool isReloading, TextWriter writer)
    {
        (_writer, _isReloading) = (writer, isReloading);
        Sim = new ScriptedSim(proto, _start, seed);
        Sim.AddSubscriber(this);
    }

    public ScriptedSim Sim { get; private set; }

    /// <param name="commands">
    /// A number lets so many seconds pass. All else is a command of the simulation, with its parameters: <c>pack:thing=bread,from=bench</c>
    /// </param>
    public static void Run(Story story, long? seed, bool isReloading, IEnumerable<string> commands, TextWriter writer)
    {
        StoryBuilder.Write(story, out byte[] bytes);
        var data = (GameProtoData)CVDeserializer.Deserialize(bytes, SerializableTypes.Instance).Object!;
        GameProtoData.LoadData(story.Project, data);
        try
        {
            ProtoSimulation proto = data.ScriptInspect<ProtoUXSimulation>(story.Project, "ux_sim")?.Sim
                ?? throw new InvalidDataException($"{story.Project} has no simulation");
            StoryRun run;
            try
            {
                run = new StoryRun(proto, seed, isReloading, writer);
            }
            catch (Exception error)
            {
                throw new InvalidDataException($"{story.Project} can't begin: {MessagesOf(error)}");
            }
            run.Do("start", run.Sim.PerformCreateAction);
            foreach (string command in commands) run.Send(command);
        }
        finally
        {
            GameProtoData.UnloadData(story.Project);
        }
    }

    void IEventHandler.OnEvent(IEventScope?[] scopes, Event happened)
    {
        // Each action is an object too, and tells that it was made.
        if (happened is SimObjectCreatedEvent { ScriptedObject.Transient: true } || happened.Names is [SimAction.CREATED_EVENT]) return;
        if (happened is NamedEvent { Names: ["begin_command" or "end_command"] }) return;
        string what = happened is SimObjectCreatedEvent created ? $" {created.ScriptedObject}" : "";
        _writer.WriteLine($"  {(Sim.Now - _start).TotalSeconds:0.###}s {happened.Names[^1]}{what}");
    }

    private void Send(string text)
    {
        if (double.TryParse(text, out double seconds))
        {
            Do($"{text} s", () => Sim.UpdateTo(Sim.Now.AddSeconds(seconds)));
            return;
        }
        string[] parts = text.Split(':', 2);
        if (!Sim.TryResolveProtoSimCommandByName(parts[0], out ProtoSimCommand? command))
        {
            // A season has hundreds: those of the same scene are near enough.
            string scene = parts[0][..(parts[0].LastIndexOf('.') + 1)];
            string[] all = [.. (Sim.Proto!.Commands?.Keys ?? Enumerable.Empty<string>()).Order()], near = [.. all.Where(name => name.StartsWith(scene))];
            throw new InvalidDataException($"There is no command '{parts[0]}'. There are: {(near.Length > 0 ? near : all).Join(", ")}");
        }

        Dictionary<string, object?> parameters = parts.Length == 1 ? [] : parts[1].Split(',').Select(part => part.Split('=', 2))
            .ToDictionary(part => part[0], object? (part) => long.TryParse(part[^1], out long number) ? number : part[^1]);
        Do(text, () =>
        {
            // As the button of the command does.
            List<LocalizedString> reasons = [];
            if (command!.CanExecute(Sim.Context, parameters, reasons)) Sim.ProcessCommandNow(new CV.Praxel.NamedCommand(parts[0], parameters));
            else _writer.WriteLine($"  refused: {reasons.Select(reason => reason.ID ?? reason).Join(", ")}");
        });
    }

    private void Do(string title, Action action)
    {
        _writer.WriteLine(title);
        Try(action);
        WriteChanges();
        if (_isReloading) Try(Reload);
    }

    /// <summary>The story goes on, as it does for a player.</summary>
    private void Try(Action action)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            _writer.WriteLine($"  failed: {MessagesOf(error)}");
        }
    }

    /// <summary>A line each, from what failed to why.</summary>
    private static string MessagesOf(Exception error) => error.GetMessages().Trim().Replace("\n", "\n    ");

    private void Reload()
    {
        byte[] saved = CVSerializer.Serialize(Sim, SerializableTypes.Instance)!;
        Sim = (ScriptedSim)CVDeserializer.Deserialize(saved, SerializableTypes.Instance).Object!;
        Sim.AddSubscriber(this);
        Sim.PostDeserialize();
    }

    private void WriteChanges()
    {
        Dictionary<string, string> before = _state;
        _state = [];
        // Values are made when they are first read, and may draw then.
        Sim.Process(() =>
        {
            AddValues(Sim.ScriptName, Sim.Values);
            foreach (SimObject one in (Sim.SimObjectsByID?.Values ?? []).OrderBy(one => one.InstanceID))
            {
                string name = $"{one.Proto?.Name}:{one.InstanceID}";
                _state[name] = one.Parent is null ? "is there" : $"is there, below {one.Parent.Proto?.Name}:{one.Parent.InstanceID}";
                AddValues(name, (one as ScriptedObject)?.Values);
            }
        });
        foreach ((string name, string text) in _state)
        {
            if (before.GetValueOrDefault(name) != text) _writer.WriteLine($"  {name} {text}");
        }
        foreach (string name in before.Keys.Except(_state.Keys).Where(name => !name.Contains('.'))) _writer.WriteLine($"  {name} is gone");
    }

    private void AddValues(string owner, ValueCollection? values)
    {
        // A save brings them in another order.
        foreach (string name in (values?.Keys ?? []).Order(StringComparer.Ordinal))
        {
            try
            {
                // After a load, timers only know when they tick next once they have ticked.
                if (values![name] is var value and not CV.Ivra.Interval) _state[$"{owner}.{name}"] = $"= {ScriptFunctions.Print(value.Get())}";
            }
            catch (Exception error)
            {
                _state[$"{owner}.{name}"] = $"failed: {MessagesOf(error)}";
            }
        }
    }
}
