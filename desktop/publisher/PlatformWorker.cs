using System;
using System.Threading;
using System.Threading.Tasks;
using Stage;

namespace Lyrra.Desktop.Publisher;

/// <summary>How the platform's answers come.</summary>
internal enum Answering
{
    /// <summary>One after the other, in the order of the calls.</summary>
    InOrder,

    /// <summary>While the call still runs, on its thread.</summary>
    InsideTheCall,

    /// <summary>In any order, and several at once.</summary>
    OnSeveralThreads,
}

/// <summary>Does the platform's work beside the frames. For calls from any thread.</summary>
internal sealed class PlatformWorker
{
    private readonly Lock _lock = new();
    private Task _events = Task.CompletedTask, _all = Task.CompletedTask;

    /// <summary>For tests: a program must cope with all of them.</summary>
    public Answering Answering { get; set; }

    public void Answer(Action work)
    {
        if (Answering != Answering.OnSeveralThreads)
        {
            Tell(work);
            return;
        }

        lock (_lock) _all = Task.WhenAll(_all, Task.Run(() => Guarded.Run(work)));
    }

    /// <summary>Tells the program something about its player. Such calls always keep their order.</summary>
    public void Tell(Action work)
    {
        if (Answering == Answering.InsideTheCall)
        {
            Guarded.Run(work);
            return;
        }

        lock (_lock)
        {
            _events = _events.ContinueWith(_ => Guarded.Run(work), TaskScheduler.Default);
            _all = _all.IsCompleted ? _events : Task.WhenAll(_all, _events);
        }
    }

    /// <summary>Ends when nothing is left to do, also while the main thread waits for it.</summary>
    public async Task Finish()
    {
        while (!_all.IsCompleted) await _all.ConfigureAwait(false);
    }
}
