using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using System.Threading;
using CV.Core;
using CV.Hub.App.FlowStates;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core.Flow;
using CV.Hub.UI;
using CV.Ivra;
using CV.Praxel;
using Quorrel.UI;
using Stage;
using Stage.Platform;
using Stage.Text;
using Stage.UI;

namespace Lyrra.Desktop.Tests.Stories;

/// <summary>
/// Plays a story in the real program as a player does who sees the screen and has a pointer, with choices from a seed. Now and then the
/// program is left and started again, and has to go on as it stood. Whatever is wrong ends as a <see cref="ReaderException"/>.
/// </summary>
/// <param name="project">The story's, to look up what must outlast a break.</param>
/// <param name="start">Starts the program, again and again on the same folder, and ends the one before without a word.</param>
/// <param name="forget">Drops what the process still knows of the story, as its end would.</param>
internal sealed class Reader(string project, int seed, Func<NullPlatform> start, Action forget)
{
    private const int FramesPerSecond = 60, StepsPerBreak = 25;

    /// <summary>A save may be 10 s old, and takes a moment.</summary>
    private const double LongestLoss = 11;

    private readonly System.Random _random = new(seed);
    private readonly List<string> _errors = [];
    private readonly HashSet<string> _seen = [], _all = [];
    private readonly List<(double Until, string Screen)> _past = [];
    private NullPlatform _device = null!;

    /// <summary>All that was on the screen, step by step.</summary>
    public List<string> Read { get; } = [];

    /// <summary>How often the program was left, by the way in which it was.</summary>
    public Dictionary<Break, int> Breaks { get; } = [];

    /// <summary>The lines that the story has and that never came.</summary>
    public IEnumerable<string> Unseen => _all.Except(_seen).Order();

    /// <summary>From the catalog to the end of the last chapter, and back to the catalog.</summary>
    public void PlaySeason()
    {
        Launch();
        Open("Play");
        while (FindWays() is { Count: > 0 } ways)
        {
            string screen = Look();
            Read.Add(screen);
            // A refusal is only said, not kept: after a break the desk speaks of the cards again.
            bool isKept = ValuesOf(screen) != ValuesOf(Read.Count > 1 ? Read[^2] : "");
            if (_random.Next(StepsPerBreak) == 0 && isKept)
            {
                TakeBreak((Break)_random.Next(3), screen);
                ways = FindWays();
                screen = Look();
            }

            _device.Click(ways[_random.Next(ways.Count)]);
            _past.Add((_device.Now, screen));
            Run(3);
        }

        Until("the catalog", () => HubFlow.Instance.CurrentFlowState is CatalogLandingFlowState, () => Press("Back to the catalog"));
    }

    private void TakeBreak(Break way, string screen)
    {
        Breaks[way] = Breaks.GetValueOrDefault(way) + 1;
        double now = _device.Now;
        if (way == Break.Menu)
        {
            Until("the menu", static () => Engine.Current.Scenes.Find<GlobalStoryMenuDialog>() is { IsShowing: true }, () => Press(Engine.Current.Scenes.Find<EpisodePlayHudDialog>()?.menuButton));
            Until("the catalog", static () => HubFlow.Instance.CurrentFlowState is CatalogLandingFlowState, () => Press(Engine.Current.Scenes.Find<GlobalStoryMenuDialog>()?.exitStoryButton));
        }
        else
        {
            if (way == Break.Close)
            {
                _device.Send(new PlatformEvent(PlatformEventKind.Quit));
                Engine.Current.Run();
            }

            forget();
            Launch();
        }

        Open("Resume");
        FindWays();
        string after = Look();
        if (after != screen && !(way == Break.Stop && _past.Exists(one => one.Until >= now - LongestLoss && one.Screen == after)))
            throw Fail($"After a break ({way}) the story goes on elsewhere.\nBefore: {screen}\nAfter:  {after}");
        _past.Clear();
    }

    private void Launch()
    {
        _device = start();
        Log.Written += entry =>
        {
            // A new player's first start logs that nothing is saved yet.
            if (entry.Kind is LogKind.Error or LogKind.Exception
                && HubFlow.Instance.CurrentFlowState is PlayingEpisodeFlowState or CompletedEpisodeFlowState) _errors.Add(entry.Text);
        };
    }

    private void Open(string label) =>
        Until($"the story behind \"{label}\"", static () => HubFlow.Instance.CurrentFlowState is PlayingEpisodeFlowState, () => Press(label));

    /// <summary>What can be pressed in the story, once all of the text is there. None at the end of the season.</summary>
    private List<Vector2> FindWays()
    {
        List<Vector2> ways = [];
        bool isOver = false;
        Until("something to press", () =>
        {
            ways = HubFlow.Instance.CurrentFlowState is PlayingEpisodeFlowState ? FindControls() : [];
            return isOver || ways.Count > 0;
        }, () =>
        {
            if (HubFlow.Instance.CurrentFlowState is CompletedEpisodeFlowState && !Press("Next chapter")) isOver = Find("Back to the catalog") is not null;
        });
        if (isOver) return [];
        // Until all of it has come.
        Run(30);
        if (Engine.Current.Scenes.Find<CVTypewriter>() is not { Done: false }) return FindControls() is { Count: > 0 } all ? all : FindWays();
        // The first click completes the text.
        _device.Click(ways[0]);
        Run(3);
        return FindWays();
    }

    /// <summary>The middles of what would take a click there, but for the menu.</summary>
    private static List<Vector2> FindControls()
    {
        CVButton? menu = Engine.Current.Scenes.Find<EpisodePlayHudDialog>()?.menuButton;
        return [.. Buttons().Where(button => button != menu).Select(Clicks.Reach).OfType<Vector2>()];
    }

    private static List<Button> Buttons()
    {
        List<Button> buttons = [];
        Engine.Current.Scenes.FindAll(buttons);
        return buttons.FindAll(static button => button.IsInteractable);
    }

    private static Button? Find(string label) => Buttons().Find(button => button is CVButton { Text.Text: { } text } && text == label && Clicks.Reach(button) is not null);

    private bool Press(string label) => Press(Find(label));

    private bool Press(Button? button)
    {
        if (button is not { IsAlive: true } || Clicks.Reach(button) is not { } point) return false;
        _device.Click(point);
        return true;
    }

    /// <summary>What is read, and what the simulation keeps. What grows with time is no part of it.</summary>
    private string Look()
    {
        Simulation sim = GameManager.UX!.GetUXSim(project)!.Sim!;
        var proto = (ProtoSimulation)sim.ScriptGet("proto")!;
        _all.UnionWith(proto.Commands!.Keys.Select(static key => key.Split('.')).Where(static parts => parts.Length > 2).Select(static parts => string.Join('.', parts.Take(3))));
        _seen.Add(TextOf(sim.ScriptGet("beat")));
        IEnumerable<string> values = proto.Values!.Values!.Where(static value => value.Value is not ProtoRegen)
            .Select(value => $"{value.Key}={TextOf(sim.ScriptGet(value.Key))}");
        return $"{ReadDialog()} [{string.Join(' ', values)}]";
    }

    private static string ValuesOf(string screen) => screen[(screen.LastIndexOf(" [", StringComparison.Ordinal) + 1)..];

    private static string TextOf(object? value) => value is IEnumerable list and not string ? $"({string.Join(',', list.Cast<object?>())})" : $"{value}";

    /// <summary>What the story says and offers now.</summary>
    public static string ReadDialog()
    {
        List<MeshText> texts = [];
        Dialogs().FindLast(static dialog => dialog is ScriptedDialog)?.SceneObject.GetAllBelow(texts);
        return string.Join(" | ", texts.Where(static text => text.Text.Length > 0).Select(static text => text.Text));
    }

    private static List<DialogBase> Dialogs()
    {
        List<DialogBase> dialogs = [];
        Engine.Current.Scenes.FindAll(dialogs);
        return dialogs.FindAll(static dialog => dialog.IsShowing);
    }

    /// <summary>Does something twice a second until something has happened. Files are read in real time, so that has to pass as well.</summary>
    private void Until(string what, Func<bool> hasHappened, Action act)
    {
        long start = Environment.TickCount64;
        for (int frames = 0; !hasHappened(); frames++)
        {
            if (frames > 60 * FramesPerSecond && Environment.TickCount64 - start > 60_000) throw Fail($"For a minute the player waits for {what}.");
            if (frames % 30 == 0) act();
            Run(1);
            Thread.Sleep(1);
        }
    }

    private void Run(int frames)
    {
        Engine.Current.Run(frames);
        if (_errors.Count > 0) throw Fail($"The log has an error: {_errors[0]}");
    }

    private ReaderException Fail(string message)
    {
        UXManager? ux = GameManager.UX?.Manager;
        IEnumerable<ITask> tasks = ux is null ? [] : ux.Tasks.Concat(ux.AsyncTaskManager.Tasks);
        return new ReaderException($"""
            {message}
            Seed {seed}, step {Read.Count}, beat {GameManager.UX?.GetUXSim(project)?.Sim?.ScriptGetOrDefault<object>("beat")}, {HubFlow.Instance.CurrentFlowState?.GetType().Name}
            Dialogs: {string.Join(", ", Dialogs().Select(static dialog => dialog.SceneObject.Name))}
            Tasks: {string.Join(", ", tasks.SelectMany(Leaves))}
            """);
    }

    /// <summary>Those that wait themselves, not for others.</summary>
    private static IEnumerable<string> Leaves(ITask task) =>
        task is TaskManagerTask { TaskManager.Count: > 0 } parent ? parent.Tasks.SelectMany(Leaves) : [$"{task.GetType().Name} ({task.State}, {(task as CV.Core.Task)?.AwaitedNow})"];

    /// <summary>The ways to leave a story in the middle.</summary>
    public enum Break
    {
        Menu,
        Close,
        /// <summary>Without a word, as when the power fails.</summary>
        Stop,
    }
}

/// <summary>What a player would complain about, with what is needed to find the fault.</summary>
internal sealed class ReaderException(string message) : Exception(message);
