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
using Lyrra.Desktop.Publisher;
using Quorrel.UI;
using Stage;
using Stage.Device;
using Stage.Platform;
using Stage.Text;
using Stage.UI;

namespace Lyrra;

/// <summary>
/// Plays a story in the real program as a player does who sees the screen and has a pointer, with choices from a seed. Now and then the
/// program is left and started again, and has to go on as it stood. Whatever is wrong ends as a <see cref="ReaderException"/>.
/// </summary>
/// <param name="project">The story's, to look up what must outlast a break.</param>
/// <param name="start">Starts the program, again and again on the same folder.</param>
/// <param name="stepsPerBreak">On average; 0 for no breaks.</param>
internal sealed class StoryReader(string project, int seed, Func<ProgramRun> start, int stepsPerBreak = 25) : IDisposable
{
    /// <summary>In seconds of the program's clock.</summary>
    private const double LongestPause = 60;

    /// <summary>A save may be 10 s old, and takes a moment.</summary>
    private const double LongestLoss = 11;

    /// <summary>To see a text in full.</summary>
    private const int MostTries = 50;

    private static readonly TimeSpan _longestSaving = TimeSpan.FromSeconds(10);

    private readonly System.Random _random = new(seed);
    private readonly HashSet<string> _seen = [], _all = [];
    private readonly List<(double Until, string Screen)> _past = [];
    private ProgramRun? _run;

    /// <summary>All that was on the screen, step by step.</summary>
    public List<string> Read { get; } = [];

    /// <summary>How often the program was left, by the way in which it was.</summary>
    public Dictionary<Break, int> Breaks { get; } = [];

    /// <summary>Finds what a player would complain about soon after a line has begun. Null where nothing is wrong.</summary>
    public Func<string?>? FindFault { get; init; }

    /// <summary>The lines that the story has and that never came.</summary>
    public IEnumerable<string> Unseen => _all.Except(_seen).Order();

    /// <summary>Of what a click would press.</summary>
    public static IEnumerable<string> Labels => Buttons().Where(static button => Clicks.Reach(button) is not null).Select(LabelOf);

    private ProgramRun Program => _run ??= start();

    private NullPlatform Device => Program.Device;

    /// <summary>From the catalog to the end of the last chapter, and back to the catalog.</summary>
    /// <param name="labels">Of buttons that lead into the story. Of those that are there, the first one is pressed.</param>
    public void PlaySeason(params string[] labels)
    {
        Play(static () => false, labels);
        Until("the catalog", () => HubFlow.Instance.CurrentFlowState is CatalogLandingFlowState, () => Press(Find("Back to the catalog")));
    }

    /// <summary>Until that is enough, or the last chapter has ended.</summary>
    /// <inheritdoc cref="PlaySeason"/>
    public void Play(Func<bool> isEnough, params string[] labels)
    {
        Open(labels);
        double changed = Device.Now;
        while (!isEnough() && FindWays() is { Count: > 0 } ways)
        {
            string screen = Look();
            if (Read.Count == 0 || Read[^1] != screen) changed = Device.Now;
            else if (Device.Now - changed > LongestPause) throw Fail("For a minute nothing changes, whatever is pressed.");
            Read.Add(screen);
            // Things that move may need a second to come to rest.
            for (int frames = 0; frames < 45 && FindFault?.Invoke() is not null; frames++) Run(1);
            if (FindFault?.Invoke() is { } fault) throw Fail(fault);
            // A refusal is only said, not kept: after a break the desk speaks of the cards again.
            bool isKept = KeptOf(screen) != KeptOf(Read.Count > 1 ? Read[^2] : "");
            if (stepsPerBreak > 0 && _random.Next(stepsPerBreak) == 0 && isKept)
            {
                (int count, string before) = (ways.Count, screen);
                TakeBreak((Break)_random.Next(4), screen);
                ways = FindWays();
                screen = Look();
                if (screen == before && ways.Count != count) throw Fail($"After a break, {ways.Count} buttons can be reached in place of {count}.");
                changed = Device.Now;
            }

            Device.Click(ways[_random.Next(ways.Count)]);
            _past.Add((Device.Now, screen));
            _past.RemoveAll(one => one.Until < Device.Now - LongestLoss);
            Run(3);
        }
    }

    /// <summary>The button with the first of these texts, or names where there is no text, that a click would press.</summary>
    public static Button? Find(params string[] labels)
    {
        List<Button> buttons = Buttons();
        return labels.Select(label => buttons.Find(button => LabelOf(button) == label && Clicks.Reach(button) is not null)).FirstOrDefault(static button => button is not null);
    }

    /// <summary>Whether a button with this text lies further down the page than the window shows.</summary>
    public static bool IsBelow(string label) => Buttons().Exists(button => LabelOf(button) == label && Clicks.Reach(button) is null && Clicks.MiddleOf(button).Y < Screen.Height / 5f);

    private void TakeBreak(Break way, string screen)
    {
        Breaks[way] = Breaks.GetValueOrDefault(way) + 1;
        double now = Device.Now;
        if (way == Break.Turn) Device.Resize(Device.Height, Device.Width);
        else if (way == Break.Menu)
        {
            Until("the menu", static () => Engine.Current.Scenes.Find<GlobalStoryMenuDialog>() is { IsShowing: true }, () => Press(Engine.Current.Scenes.Find<EpisodePlayHudDialog>()?.menuButton));
            Until("the catalog", static () => HubFlow.Instance.CurrentFlowState is CatalogLandingFlowState, () => Press(Engine.Current.Scenes.Find<GlobalStoryMenuDialog>()?.exitStoryButton));
        }
        else
        {
            if (way == Break.Close) Program.Close();
            CheckLog();
            Dispose();
        }

        if (way != Break.Turn) Open("Resume");
        FindWays();
        string after = Look();
        if (after != screen && !(way == Break.Stop && _past.Exists(one => one.Until >= now - LongestLoss && one.Screen == after)))
            throw Fail($"After a break ({way}) the story goes on elsewhere.\nBefore: {screen}\nAfter:  {after}");
        // A turned window saves nothing.
        if (way != Break.Turn) _past.Clear();
    }

    private void Open(params string[] labels) => Until(
        $"the story behind \"{labels[0]}\"",
        static () => HubFlow.Instance.CurrentFlowState is PlayingEpisodeFlowState,
        () => Press(Find(labels)));

    /// <summary>The points that can be pressed in the story, once all of the text is there. None at the end of the season.</summary>
    private List<Vector2> FindWays()
    {
        for (int tries = 0; tries < MostTries; tries++)
        {
            List<Vector2> ways = [];
            bool isOver = false;
            Until("something to press", () =>
            {
                ways = HubFlow.Instance.CurrentFlowState is PlayingEpisodeFlowState ? FindControls() : [];
                return isOver || ways.Count > 0;
            }, () =>
            {
                if (HubFlow.Instance.CurrentFlowState is CompletedEpisodeFlowState && !Press(Find("Next chapter"))) isOver = Find("Back to the catalog") is not null;
            });
            if (isOver) return [];
            // Until all of it has come.
            Run(30);
            if (Engine.Current.Scenes.Find<CVTypewriter>() is { Done: false })
            {
                // The first click completes the text.
                Device.Click(ways[0]);
                Run(3);
            }
            else if (FindControls() is { Count: > 0 } all) return all;
        }

        throw Fail("What is said is never finished.");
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

    private static string LabelOf(Button button) => button.SceneObject.GetBelow<MeshText>() is { Text: { Length: > 0 } text } ? text : button.SceneObject.Name;

    private bool Press(Button? button)
    {
        if (button is not { IsAlive: true } || Clicks.Reach(button) is not { } point) return false;
        Device.Click(point);
        return true;
    }

    /// <summary>The text on the screen, and the values of the story and its people, but for those that grow with time.</summary>
    private string Look()
    {
        Simulation sim = GameManager.UX!.GetUXSim(project)!.Sim!;
        var proto = (ProtoSimulation)sim.ScriptGet("proto")!;
        _all.UnionWith(proto.Commands!.Keys.Select(static key => key.Split('.')).Where(static parts => parts.Length > 2).Select(static parts => string.Join('.', parts.Take(3))));
        _seen.Add(TextOf(sim.ScriptGet("beat")));
        IEnumerable<string> ones = sim.Roots.Select(static one => $"{one.Proto!.Name}({ValuesOf(one, ((ProtoScriptedObject)one.Proto).Values!)})");
        return $"{ReadDialog()} [{ValuesOf(sim, proto.Values!)} {string.Join(' ', ones)}]";
    }

    private static string ValuesOf(IScriptInspectable owner, ProtoValueCollection protos) => string.Join(
        ' ', protos.Values!.Where(static value => value.Value is not ProtoRegen).Select(value => $"{value.Key}={TextOf(owner.ScriptGet(value.Key))}"));

    private static string KeptOf(string screen) => screen[(screen.LastIndexOf(" [", StringComparison.Ordinal) + 1)..];

    private static string TextOf(object? value) => value is IEnumerable list and not string ? $"({string.Join(',', list.Cast<object?>())})" : $"{value}";

    /// <summary>The texts and answers that the story shows now.</summary>
    public static string ReadDialog()
    {
        List<MeshText> texts = [];
        Dialogs().FindLast(static dialog => dialog is ScriptedDialog)?.SceneObject.GetAllBelow(texts);
        return string.Join(" | ", texts.Where(static text => text.Text.Length > 0).Select(static text => text.Text));
    }

    /// <summary>The text over which the arrow lies, or will lie, that says how to go on. Null where it has a place of its own.</summary>
    public static string? FindCoveredText()
    {
        foreach (SceneObject dialog in Dialogs().OfType<ScriptedDialog>().Select(static dialog => dialog.SceneObject))
        {
            List<Image> arrows = [];
            dialog.GetAllBelow(arrows, includeInactive: true);
            List<MeshText> texts = [];
            dialog.GetAllBelow(texts);
            foreach (RectTransform arrow in arrows.Where(static image => image.SceneObject.Name is "more" or "More").Select(static image => (RectTransform)image.Transform))
            {
                Matrix4x4.Invert(arrow.LocalToWorld, out Matrix4x4 toArrow);
                // What is drawn has some air around it.
                Vector2 half = arrow.Rect.Size * 0.3f;
                foreach (MeshText text in texts)
                {
                    Matrix4x4 way = text.Transform.LocalToWorld * toArrow;
                    for (int i = 0; i <= text.Info.Characters.Count; i++)
                    {
                        Rect caret = text.FindCaret(i);
                        Vector3 low = Vector3.Transform(new(caret.X, caret.Y, 0), way), high = Vector3.Transform(new(caret.X, caret.Y + caret.Height, 0), way);
                        Vector2 middle = arrow.Rect.Centre;
                        if (Math.Abs(low.X - middle.X) < half.X && low.Y < middle.Y + half.Y && high.Y > middle.Y - half.Y) return text.Text;
                    }
                }
            }
        }

        return null;
    }

    private static List<DialogBase> Dialogs()
    {
        List<DialogBase> dialogs = [];
        Engine.Current.Scenes.FindAll(dialogs);
        return dialogs.FindAll(static dialog => dialog.IsShowing);
    }

    /// <summary>Does something twice a second until something has happened. Servers and saves need real time, so that has to pass as well.</summary>
    private void Until(string what, Func<bool> hasHappened, Action act)
    {
        (long start, double begun) = (Environment.TickCount64, Device.Now);
        for (int frames = 0; !hasHappened(); frames++)
        {
            if (Device.Now - begun > LongestPause && Environment.TickCount64 - start > 60_000) throw Fail($"For a minute the player waits for {what}.");
            if (frames % 30 == 0) act();
            Run(1);
            if (ProgramRun.IsBusy) Thread.Sleep(1);
        }
    }

    /// <summary>The frames take no time of their own, so what is saved in them would be old before it is on the disk.</summary>
    private void Run(int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            Engine.Current.Run(1);
            PublisherPlatform.Current.Worker.Finish().Wait(_longestSaving);
        }

        CheckLog();
    }

    private void CheckLog()
    {
        if (Program.Errors.Count > 0) throw Fail($"The log has an error: {Program.Errors[0]}");
    }

    /// <summary>The program ends without a word.</summary>
    public void Dispose()
    {
        _run?.Dispose();
        _run = null;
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

    /// <summary>The tasks that wait themselves, not for others.</summary>
    private static IEnumerable<string> Leaves(ITask task) =>
        task is TaskManagerTask { TaskManager.Count: > 0 } parent ? parent.Tasks.SelectMany(Leaves) : [$"{task.GetType().Name} ({task.State}, {(task as CV.Core.Task)?.AwaitedNow})"];

    /// <summary>The ways to leave a story in the middle, or to look at it in another way.</summary>
    public enum Break
    {
        Menu,
        Close,
        /// <summary>Without a word, as when the power fails.</summary>
        Stop,
        /// <summary>The window is as high as it was wide.</summary>
        Turn,
    }
}

/// <summary>A fault that a player would see, with what is needed to find its cause.</summary>
internal sealed class ReaderException(string message) : Exception(message);
