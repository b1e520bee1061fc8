using System.Collections.Generic;
using System.Threading;

namespace Stage;

/// <summary>Work that any thread hands over, and that one thread runs in order.</summary>
internal sealed class PostedWork
{
    /// <summary>Work that posts work goes on in the same frame, but not for ever.</summary>
    public const int MostRounds = 32;

    private readonly Lock _lock = new();
    private List<(SendOrPostCallback Run, object? State)> _posted = [];
    private List<(SendOrPostCallback Run, object? State)> _running = [];

    public void Post(SendOrPostCallback run, object? state)
    {
        lock (_lock) _posted.Add((run, state));
    }

    public void Clear()
    {
        lock (_lock) _posted.Clear();
    }

    public void Run()
    {
        for (int round = 0; round < MostRounds; round++)
        {
            lock (_lock)
            {
                if (_posted.Count == 0) return;
                (_posted, _running) = (_running, _posted);
            }

            foreach ((SendOrPostCallback Run, object? State) work in _running) Guarded.Run(static work => work.Run(work.State), work);
            _running.Clear();
        }
    }
}
