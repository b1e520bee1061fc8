using System;
using System.Collections.Generic;

namespace Stage;

/// <summary>All awaits of later frames, in the order in which they began.</summary>
internal sealed class FrameAwaits
{
    private readonly List<Entry> _waiting = [];
    private readonly List<Action> _atEnd = [];

    public void Add(Entry entry) => _waiting.Add(entry);

    public void AddToEnd(Action continuation) => _atEnd.Add(continuation);

    public void Run()
    {
        int kept = 0, count = _waiting.Count;
        for (int i = 0; i < count; i++)
        {
            Entry entry = _waiting[i];
            if (entry.IsDue) Guarded.Run(entry.Continuation);
            else _waiting[kept++] = entry;
        }

        _waiting.RemoveRange(kept, count - kept);
    }

    public void RunAtEnd()
    {
        int count = _atEnd.Count;
        for (int i = 0; i < count; i++) Guarded.Run(_atEnd[i]);
        _atEnd.RemoveRange(0, count);
    }

    public readonly record struct Entry(Action Continuation, long NotBefore, Delay Delay, FrameAwait.Question? Question)
    {
        public bool IsDue => Time.Frame >= NotBefore && Delay.IsOver && (Question?.IsAnswered ?? true);
    }
}
