using System;
using System.Collections.Generic;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Stage.Input;

internal sealed class TouchStates
{
    /// <summary>No finger has this number: the left mouse button takes its place.</summary>
    public const long MouseFinger = long.MinValue;

    private readonly List<Touch> _touches = [];
    private int _lastId;

    public bool AreMultiple { get; set; } = true;

    public ReadOnlySpan<Touch> All => CollectionsMarshal.AsSpan(_touches);

    public void BeginFrame()
    {
        _touches.RemoveAll(static touch => touch.IsOver);
        foreach (ref Touch touch in CollectionsMarshal.AsSpan(_touches))
            touch = touch with { Phase = TouchPhase.Stationary, Delta = Vector2.Zero };
    }

    public void Begin(long finger, Vector2 position)
    {
        if (Find(finger) >= 0 || !AreMultiple && _touches.Exists(static touch => !touch.IsOver)) return;
        _touches.Add(new Touch
        {
            Id = ++_lastId, Finger = finger, Phase = TouchPhase.Began,
            Position = position, StartPosition = position, StartTime = Time.RealNow,
        });
    }

    /// <summary>False where the touch began in this frame: it has to be seen where it began.</summary>
    public bool TryMove(long finger, Vector2 position)
    {
        int index = Find(finger);
        if (index < 0) return true;
        if (_touches[index].Phase == TouchPhase.Began) return false;
        Change(index, position, TouchPhase.Moved);
        return true;
    }

    /// <inheritdoc cref="TryMove"/>
    public bool TryEnd(long finger, Vector2 position, bool isCancelled = false)
    {
        int index = Find(finger);
        if (index < 0) return true;
        if (_touches[index].Phase == TouchPhase.Began) return false;
        Change(index, position, isCancelled ? TouchPhase.Cancelled : TouchPhase.Ended);
        return true;
    }

    public bool TryCancelAll()
    {
        if (_touches.Exists(static touch => touch.Phase == TouchPhase.Began)) return false;
        foreach (ref Touch touch in CollectionsMarshal.AsSpan(_touches))
        {
            if (!touch.IsOver) touch = touch with { Phase = TouchPhase.Cancelled };
        }

        return true;
    }

    private int Find(long finger)
    {
        for (int i = 0; i < _touches.Count; i++)
        {
            if (_touches[i].Finger == finger && !_touches[i].IsOver) return i;
        }

        return -1;
    }

    private void Change(int index, Vector2 position, TouchPhase phase)
    {
        Touch touch = _touches[index];
        if (phase == TouchPhase.Moved && position == touch.Position) phase = touch.Phase;
        _touches[index] = touch with { Position = position, Delta = touch.Delta + position - touch.Position, Phase = phase };
    }
}
