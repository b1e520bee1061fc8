using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Security.Cryptography;
using System.Text;
using System.Threading;
using Stage;
using Stage.Device;

namespace Ormelle;

/// <summary>
/// Writes reports of errors to files on this machine, each with the notes that came before it. For any thread. Where a report can't be
/// written, the program goes on without it.
/// </summary>
public sealed class CrashReporter
{
    private const int MostReports = 20;
    private const int MostBreadcrumbs = 100;

    private readonly Lock _lock = new();
    private readonly string _folder;
    private readonly SortedDictionary<string, string?> _attributes = new(StringComparer.Ordinal);
    private readonly Queue<string> _breadcrumbs = new();

    /// <summary>Until the engine ends, it also reports the error that ends the process.</summary>
    /// <exception cref="IOException">The folder can't be made.</exception>
    public CrashReporter(string folder)
    {
        _folder = folder;
        Directory.CreateDirectory(folder);
        AppDomain.CurrentDomain.UnhandledException += SendLast;
        if (Engine.Running is { } engine) engine.Disposing += () => AppDomain.CurrentDomain.UnhandledException -= SendLast;
    }

    /// <summary>None before the platform has been set up, and where the program runs without it.</summary>
    public static CrashReporter? Current => SdkHolder.Now.CrashReporter;

    /// <summary>Told with every later report.</summary>
    public string? this[string attribute]
    {
        get
        {
            lock (_lock) return _attributes.GetValueOrDefault(attribute);
        }
        set
        {
            lock (_lock) _attributes[attribute] = value;
        }
    }

    /// <summary>Notes go into the next reports, the last hundred of them.</summary>
    public void AddBreadcrumb(string message)
    {
        lock (_lock)
        {
            if (_breadcrumbs.Count == MostBreadcrumbs) _breadcrumbs.Dequeue();
            _breadcrumbs.Enqueue($"{DateTime.UtcNow:HH:mm:ss.fff} {message}");
        }
    }

    /// <summary>An error that was reported from the same place already gets no second file. Many say the same at other places: a null reference does.</summary>
    public void Send(Exception error)
    {
        try
        {
            string name = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(error.ToString())).AsSpan(0, 8)) + ".txt";
            lock (_lock)
            {
                string path = Path.Combine(_folder, name);
                if (File.Exists(path)) return;
                Files.Write(path, Encoding.UTF8.GetBytes(Write(error)), isPrivate: true);
                foreach (FileInfo old in new DirectoryInfo(_folder).GetFiles("*.txt").OrderByDescending(static file => file.LastWriteTimeUtc)
                    .Skip(MostReports)) old.Delete();
            }
        }
        catch (Exception problem)
        {
            Log.Warning($"A crash report can't be written: {problem.Message}");
        }
    }

    private string Write(Exception error)
    {
        var report = new StringBuilder($"{DateTime.UtcNow:yyyy-MM-dd HH:mm:ss}Z\n");
        foreach ((string attribute, string? value) in _attributes) report.Append($"{attribute}: {value}\n");
        report.Append($"\n{error}\n\n");
        return report.AppendJoin('\n', _breadcrumbs).Append('\n').ToString();
    }

    private void SendLast(object sender, UnhandledExceptionEventArgs failure)
    {
        if (failure.ExceptionObject is Exception error) Send(error);
    }
}
