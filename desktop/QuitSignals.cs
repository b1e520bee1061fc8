using System;
using System.Runtime.InteropServices;
using System.Threading;
using Microsoft.Win32;
using Stage;

namespace Lyrra.Desktop;

/// <summary>
/// Ctrl+C, logging out and closing the terminal quit the running engine as the window's close button does, so that everything is
/// saved. A second signal ends the program at once. Disposed after the engine.
/// </summary>
internal sealed class QuitSignals : IDisposable
{
    private readonly ManualResetEventSlim _isOver = new();
    private readonly PosixSignalRegistration[] _registrations;
    private int _count;

    public QuitSignals()
    {
        _registrations = Array.ConvertAll(
            [PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP], signal => PosixSignalRegistration.Create(signal, Quit));
        // A program with a window gets no signal there.
        if (OperatingSystem.IsWindows()) SystemEvents.SessionEnded += QuitWithSession;
    }

    public void Dispose()
    {
        _isOver.Set();
        foreach (PosixSignalRegistration registration in _registrations) registration.Dispose();
        if (OperatingSystem.IsWindows()) SystemEvents.SessionEnded -= QuitWithSession;
    }

    private void Quit(PosixSignalContext context)
    {
        if (Engine.Running is not { } engine || Interlocked.Increment(ref _count) > 1) return;
        context.Cancel = true;
        MainThread.Post(engine.Quit);
        // Windows ends the process as soon as this returns.
        if (OperatingSystem.IsWindows() && context.Signal != PosixSignal.SIGINT) _isOver.Wait();
    }

    /// <summary>Runs on a thread of its own. Windows ends the process once this has returned.</summary>
    private void QuitWithSession(object sender, SessionEndedEventArgs ending)
    {
        if (Engine.Running is not { } engine) return;
        MainThread.Post(engine.Quit);
        _isOver.Wait();
    }
}
