using System;
using System.Runtime.ExceptionServices;
using Stage;

namespace CV.Praxel;

/// <summary>
/// Ends things wholly: each step runs, whatever becomes of the others. The first error is raised when the outermost teardown is over; the
/// others are logged.
/// </summary>
internal sealed class Teardown
{
    private int _depth;
    private ExceptionDispatchInfo? _first;

    /// <summary>Runs a whole teardown. One within another leaves its errors to that.</summary>
    public void Run(Action teardown)
    {
        _depth++;
        Step(teardown);
        if (--_depth > 0) return;
        ExceptionDispatchInfo? first = _first;
        _first = null;
        first?.Throw();
    }

    public void Step(Action step)
    {
        try
        {
            step();
        }
        catch (Exception error)
        {
            if (_first is null && _depth > 0) _first = ExceptionDispatchInfo.Capture(error);
            else Log.Error(error.ToString());
        }
    }
}
