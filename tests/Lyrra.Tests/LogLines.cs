using System;
using System.Collections.Generic;
using Stage;

namespace Lyrra.Tests;

/// <summary>The lines that the test's own thread writes to the log.</summary>
internal sealed class LogLines : List<string>, IDisposable
{
    private readonly int _thread = Environment.CurrentManagedThreadId;

    public LogLines() => Log.Written += Take;

    public void Dispose() => Log.Written -= Take;

    private void Take(LogEntry entry)
    {
        if (Environment.CurrentManagedThreadId == _thread) Add(entry.Text);
    }
}
