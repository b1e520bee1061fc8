using System;
using System.Collections.Generic;
using System.Runtime.InteropServices;

namespace Stage;

/// <summary>
/// The components that have one frame hook, in their order. One that joins while it runs is called from the next time on.
/// </summary>
internal sealed class HookList<THook> where THook : struct, IFrameHook
{
    private readonly List<Turn> _joining = [];
    private Turn[] _turns = new Turn[16];
    private int _count;
    private int _next;
    private bool _hasGaps;

    public void Join(Turn turn)
    {
        if (turn.Component.Kind.Has(THook.Hook)) _joining.Add(turn);
    }

    public void Run()
    {
        if (_joining.Count > 0) Merge();
        _next = 0;
        _hasGaps = false;
        while (_next < _count)
        {
            try
            {
                CallAll(_turns.AsSpan(0, _count));
            }
            catch (Exception error)
            {
                Log.Exception(error);
            }
        }

        if (_hasGaps) CloseGaps();
    }

    /// <summary>On its own, because the compiler keeps nothing in registers around a guard.</summary>
    private void CallAll(ReadOnlySpan<Turn> turns)
    {
        for (int i = _next; i < turns.Length; i++)
        {
            _next = i + 1;
            ref readonly Turn turn = ref turns[i];
            if (turn.IsOver) _hasGaps = true;
            else THook.Call(turn.Component);
        }
    }

    private void CloseGaps()
    {
        int kept = 0;
        foreach (Turn turn in _turns.AsSpan(0, _count))
        {
            if (!turn.IsOver) _turns[kept++] = turn;
        }

        Array.Clear(_turns, kept, _count - kept);
        _count = kept;
    }

    /// <summary>Both lists are sorted, so they are merged from the end, mostly without moving anything.</summary>
    private void Merge()
    {
        _joining.Sort(Turn.Order);
        Span<Turn> joining = CollectionsMarshal.AsSpan(_joining);
        int end = _count + joining.Length;
        if (end > _turns.Length) Array.Resize(ref _turns, Math.Max(end, _turns.Length * 2));
        int old = _count - 1;
        _count = end;
        for (int added = joining.Length - 1; added >= 0;)
        {
            bool oldIsLater = old >= 0 && Turn.Order(_turns[old], joining[added]) > 0;
            _turns[--end] = oldIsLater ? _turns[old--] : joining[added--];
        }

        _joining.Clear();
    }
}

/// <summary>Calls one frame hook. A type of its own for each hook lets the compiler put the call right into the loop.</summary>
internal interface IFrameHook
{
    static abstract Hooks Hook { get; }

    static abstract void Call(ScriptBehaviour component);
}

/// <summary>
/// A component's place in the frame since it was enabled last. Once it is disabled its turn is over, and lists that still hold it
/// pass it by.
/// </summary>
internal readonly record struct Turn(ScriptBehaviour Component, int Number)
{
    /// <summary>Lower frame orders first, then the component that was enabled first.</summary>
    public static Comparison<Turn> Order { get; } = static (a, b) =>
        a.Component.Kind.Order != b.Component.Kind.Order
            ? a.Component.Kind.Order.CompareTo(b.Component.Kind.Order)
            : a.Number.CompareTo(b.Number);

    public bool IsOver => Component.TurnNumber != Number;
}
