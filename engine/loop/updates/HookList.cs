using System;
using System.Collections.Generic;
using System.Runtime.InteropServices;

namespace Stage;

/// <summary>The components that have one frame hook, in their order. Whoever joins while it runs is called from the next time on.</summary>
internal sealed class HookList<THook> where THook : struct, IFrameHook
{
    private readonly List<Turn> _joining = [];
    private Turn[] _turns = new Turn[16];
    private int _count;

    public void Join(Turn turn)
    {
        if (turn.Component.Kind.Has(THook.Hook)) _joining.Add(turn);
    }

    public void Run()
    {
        if (_joining.Count > 0) Merge();
        int kept = 0;
        for (int next = 0; next < _count;)
        {
            try
            {
                for (; next < _count; next++)
                {
                    Turn turn = _turns[next];
                    if (turn.IsOver) continue;
                    if (kept != next) _turns[kept] = turn;
                    kept++;
                    THook.Call(turn.Component);
                }
            }
            catch (Exception error)
            {
                Log.Exception(error);
                next++;
            }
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
