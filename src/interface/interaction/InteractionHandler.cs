using System;
using System.Linq;
using System.Numerics;
using CV.Core;
using Stage;
using Stage.Animation;
using Stage.Input;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// Makes interactions out of what pointers do to its object, and leads each of them through its phases. What they mean is up to the
/// features beside it. A finger doesn't slow down with the story: all times are real.
/// </summary>
public partial class InteractionHandler : ScriptBehaviour, IDownHandler, IUpHandler, IEnterHandler, IExitHandler
{
    /// <summary>By interaction and phase. A row stays once something was registered for its interaction.</summary>
    private readonly Action<InteractionHandler>?[]?[] _eventTable = new Action<InteractionHandler>[(int)Interactions.Drop + 1][];

    /// <summary>The touch whose press or drag is under way. Other fingers change nothing until it is over.</summary>
    private int? _touch;

    private bool _awaitsHold;

    /// <summary>When the hold was reported last.</summary>
    private float _lastHold;

    private InteractionDragHandler? _dragHandler;
    private InteractionDropHandler? _dropHandler;

    /// <summary>The animator whose parameters the features set.</summary>
    [Authored]
    public Animator? Animator { get; set; }

    [Authored]
    public DebugFeatures Debug { get; set; }

    [Authored]
    public InteractionSettings Settings { get => field ??= new InteractionSettings { Name = "Default Settings" }; set; } = null!;

    /// <summary>The name under which events carry the handler's object.</summary>
    [Authored]
    public string ObjectKey { get; set; } = "source";

    /// <summary>In seconds.</summary>
    public float HoldRepeatRate { get; set; } = 1;

    /// <summary>Whether taps in a row are one success with their number, or one each.</summary>
    public bool DiscreteMultiTap { get; set; }

    public Interactions CurrentInteraction { get; private set; }

    public InteractionPhase CurrentPhase { get; private set; }

    /// <summary>Where the pointer was pressed, in pixels of the screen.</summary>
    public Vector2 StartPosition { get; private set; }

    /// <summary>Where a swipe was seen last, or the drag is now.</summary>
    public Vector2 CurrentPosition { get; private set; }

    public Vector2 NetDelta => CurrentPosition - StartPosition;

    /// <summary>The taps in a row, or how often the hold was reported.</summary>
    public int Count { get; private set; }

    /// <summary>Whether another tap would belong to the last one.</summary>
    public bool AwaitingMultiTap { get; private set; }

    public bool AwaitingSwipe { get; private set; }

    public float LastTap { get; private set; }

    public float LastPress { get; private set; }

    public bool MultiTapExpired => IsOver(LastTap, Settings.MultiTapTime);

    /// <summary>Whether the last tap is too long ago to be what is held.</summary>
    public bool ValidHold => IsOver(LastTap, Settings.HoldTime);

    /// <summary>Whether the pointer is over the object.</summary>
    public bool Over { get; private set; }

    public bool Pressed { get; private set; }

    /// <summary>The pointer that did something here last.</summary>
    public PointerData? PointerData { get; private set; }

    /// <summary>Whole milliseconds, so that rounding errors of the clock hold nothing up.</summary>
    public static int SecondsToMS(float time) => (int)MathF.Round(time * 1000);

    /// <summary>Callbacks of one phase run in the order in which they came. An error in one stops no other.</summary>
    public void Register(Interactions i, InteractionPhase p, Action<InteractionHandler> d)
    {
        Action<InteractionHandler>?[] phases = _eventTable[(int)i] ??= new Action<InteractionHandler>[(int)InteractionPhase.End + 1];
        phases[(int)p] += d;
        if (i == Interactions.Drag && _dragHandler is not { IsAlive: true })
            (_dragHandler = SceneObject.Add<InteractionDragHandler>()).InteractionHandler = this;
        if (i == Interactions.Drop && _dropHandler is not { IsAlive: true })
            (_dropHandler = SceneObject.Add<InteractionDropHandler>()).InteractionHandler = this;
    }

    /// <summary>Registers for all phases.</summary>
    public void Register(Interactions i, Action<InteractionHandler> d)
    {
        for (InteractionPhase phase = 0; phase <= InteractionPhase.End; phase++) Register(i, phase, d);
    }

    public void Unregister(Interactions i, InteractionPhase p, Action<InteractionHandler> d)
    {
        if (_eventTable[(int)i] is { } phases) phases[(int)p] -= d;
    }

    /// <summary>Whether the interaction ever had a callback, also after all of them were taken out.</summary>
    public bool HasRegistration(Interactions i) => _eventTable[(int)i] is not null;

    /// <summary>A drag lasts until it is released, and taps until no other one can follow.</summary>
    public bool CanTransition(Interactions newInteraction) =>
        !(CurrentInteraction == Interactions.Drag && Pressed) && !(newInteraction == Interactions.Idle && AwaitingMultiTap);

    public void SetInteraction(Interactions newInteraction)
    {
        if (!CanTransition(newInteraction)) return;
        if (Debug == DebugFeatures.All) Log.Info($"Entering interaction {newInteraction} from {CurrentInteraction}.");
        if (newInteraction == CurrentInteraction) return;
        CloseMultiTap();
        // An interaction that never got beyond its start has failed.
        if (CurrentPhase == InteractionPhase.Start) SetPhase(InteractionPhase.Cancel);
        // Who hears of the end may switch the object off and on, which ends it, too.
        if (CurrentPhase != InteractionPhase.End) SetPhase(InteractionPhase.End);
        Reset();
        CurrentInteraction = newInteraction;
        SetPhase(InteractionPhase.Start);
    }

    public void SetPhase(InteractionPhase p)
    {
        if (Debug == DebugFeatures.All || Debug == DebugFeatures.EventsAndRegisteredStates && CallbacksOf(CurrentPhase) is not null)
            Log.Info($"Setting phase {p} for {CurrentInteraction}.");
        CurrentPhase = p;
        Guarded.Raise(CallbacksOf(p), this);
    }

    /// <summary>Tells the story's scripts, with the object and alternating names and values.</summary>
    public void PublishEvent(string? e, params object?[]? parameters)
    {
        if (string.IsNullOrEmpty(e)) return;
        GameManager.UX?.Manager?.Publish(new NamedEvent(e, [ObjectKey, SceneObject, .. parameters ?? []]));
        if (Debug == DebugFeatures.None) return;
        object?[][] pairs = [.. (parameters ?? []).Chunk(2)];
        if (pairs is [.., [var last]]) Log.Warning($"Mismatched params for event last item was {last}");
        string values = string.Concat(pairs.Where(static pair => pair.Length == 2).Select(static pair => $"'{pair[0]}':{pair[1]}  "));
        Log.Info($"Interaction generated CVEvent '{e}' for '{ObjectKey}' {SceneObject.Name} with params {values}");
    }

    public void OnPointerDown(PointerData data)
    {
        if (!Follows(data)) return;
        (PointerData, _touch, Pressed) = (data, data.TouchId, true);
        (StartPosition, LastPress) = (data.PressPosition, Time.RealNow);
        if (CurrentInteraction == Interactions.Tap) SetPhase(InteractionPhase.While);
        else SetInteraction(Interactions.Tap);
        (AwaitingSwipe, _awaitsHold) = (HasRegistration(Interactions.Swipe), HasRegistration(Interactions.Hold));
    }

    /// <summary>A press that was taken away is no tap.</summary>
    public void OnPointerUp(PointerData data)
    {
        if (_touch != data.TouchId) return;
        PointerData = data;
        if (CurrentInteraction == Interactions.Drag)
        {
            FinishDrag(data.IsCancelled);
            return;
        }

        (_touch, Pressed, _awaitsHold) = (null, false, false);
        if (data.IsCancelled) AwaitingSwipe = false;
        CheckForSwipe();
        if (CurrentInteraction == Interactions.Tap && Over && !data.IsCancelled) CountTap();
        SetInteraction(Interactions.Idle);
    }

    public void OnPointerEnter(PointerData data)
    {
        if (!Follows(data)) return;
        (PointerData, Over) = (data, true);
        // An object that was just tapped doesn't wait for another tap while something is dragged onto it.
        if (IsDragging && AwaitingMultiTap && !Pressed) EndMultiTap();
        if (data.Pressed == SceneObject && SceneObject.IsAlive)
        {
            (_touch, Pressed) = (data.TouchId, true);
            SetInteraction(Interactions.Tap);
        }
        else if (CurrentInteraction == Interactions.Idle)
        {
            SetInteraction(Interactions.Hover);
        }
    }

    /// <summary>A press that leaves the object stays a tap until it is released or comes back.</summary>
    public void OnPointerExit(PointerData data)
    {
        if (CurrentInteraction == Interactions.Drag || !Follows(data)) return;
        (PointerData, Over, Pressed) = (data, false, false);
        if (CurrentInteraction != Interactions.Tap) SetInteraction(Interactions.Idle);
    }

    /// <summary>The end of an earlier press may have passed a disabled handler by.</summary>
    protected override void WhenEnabled()
    {
        if (CurrentInteraction == Interactions.Drag) FinishDrag(isCancelled: true);
        (_touch, Pressed, AwaitingSwipe, _awaitsHold) = (null, false, false, false);
        CloseMultiTap();
        Reset();
        SetInteraction(Interactions.Idle);
    }

    /// <summary>Pointers were served before: what was released in time counts, however long the frame took.</summary>
    protected override void EachFrame()
    {
        if (AwaitingMultiTap && MultiTapExpired) EndMultiTap();
        if (AwaitingSwipe && IsOver(LastPress, Settings.SwipeTime)) CheckForSwipe();
        if (_awaitsHold && IsOver(LastPress, Settings.HoldTime))
        {
            _awaitsHold = false;
            if (CurrentInteraction != Interactions.Tap || !Pressed || !ValidHold) return;
            SetInteraction(Interactions.Hold);
            ReportHold(InteractionPhase.Success);
        }
        else if (CurrentInteraction == Interactions.Hold && Pressed && IsOver(_lastHold, HoldRepeatRate))
        {
            ReportHold(InteractionPhase.While);
        }
    }

    protected override void WhenDestroyed()
    {
        CancelDrag();
        Array.Clear(_eventTable);
        (_dragHandler, _dropHandler) = (null, null);
    }

    private static bool IsOver(float since, float duration) => SecondsToMS(Time.RealNow - since) >= SecondsToMS(duration);

    private Action<InteractionHandler>? CallbacksOf(InteractionPhase phase) => _eventTable[(int)CurrentInteraction]?[(int)phase];

    /// <summary>Whether no other finger has the object.</summary>
    private bool Follows(PointerData data) => _touch is null || _touch == data.TouchId;

    private void Reset()
    {
        Count = 0;
        // A swipe and a press under way are measured from there.
        if (!HasRegistration(Interactions.Swipe) && !Pressed) StartPosition = default;
    }

    private void CountTap()
    {
        LastTap = Time.RealNow;
        Count++;
        if (!DiscreteMultiTap) SetPhase(InteractionPhase.Success);
        // The callbacks may have led elsewhere.
        if (CurrentInteraction != Interactions.Tap) return;
        AwaitingMultiTap = true;
        SetPhase(InteractionPhase.While);
    }

    /// <summary>A press that outlasts the taps before it begins a new one.</summary>
    private void EndMultiTap()
    {
        CloseMultiTap();
        SetInteraction(Interactions.Idle);
        if (Pressed) SetInteraction(Interactions.Tap);
    }

    /// <summary>Taps that were made count, also where another interaction follows.</summary>
    private void CloseMultiTap()
    {
        if (!AwaitingMultiTap) return;
        AwaitingMultiTap = false;
        if (DiscreteMultiTap) SetPhase(InteractionPhase.Success);
    }

    private void ReportHold(InteractionPhase phase)
    {
        if (CurrentInteraction != Interactions.Hold) return;
        _lastHold = Time.RealNow;
        Count++;
        SetPhase(phase);
    }

    private void CheckForSwipe()
    {
        if (!AwaitingSwipe) return;
        AwaitingSwipe = false;
        if (CurrentInteraction == Interactions.Drag || PointerData is null) return;
        CurrentPosition = PointerData.Position;
        if (Vector2.Distance(StartPosition, CurrentPosition) > Settings.SwipeDistance)
        {
            SetInteraction(Interactions.Swipe);
            SetPhase(InteractionPhase.Success);
            SetInteraction(Interactions.Idle);
        }

        StartPosition = default;
    }

    public enum DebugFeatures
    {
        None = 0,
        Events = 1,
        EventsAndRegisteredStates = 2,
        All = 3,
    }
}

public enum Interactions
{
    Idle = 0,
    Tap = 1,
    Hold = 2,
    Hover = 3,
    Swipe = 4,
    Drag = 5,
    /// <summary>Something was dropped on the object, and the pointer is still there.</summary>
    Drop = 6,
}

/// <summary>Every interaction begins with the first and ends with the last.</summary>
public enum InteractionPhase
{
    Start = 0,
    While = 1,
    Success = 2,
    Cancel = 3,
    End = 4,
}

/// <summary>The limits that tell gestures apart; handlers can share them. Times are in seconds.</summary>
public class InteractionSettings : DataAsset
{
    public InteractionSettings() => Reset();

    [Authored]
    public float HoldTime { get; set; }

    [Authored]
    public float MultiTapTime { get; set; }

    /// <summary>Within it the way of a swipe has to be made.</summary>
    [Authored]
    public float SwipeTime { get; set; }

    /// <summary>In pixels of the screen.</summary>
    [Authored]
    public float SwipeDistance { get; set; }

    public void Reset() => (HoldTime, MultiTapTime, SwipeTime, SwipeDistance) = (Gestures.HoldTime, Gestures.MultiTapTime, 0.25f, 100);
}
