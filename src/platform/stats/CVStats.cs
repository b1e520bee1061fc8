using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;

namespace CV.Stats;

/// <summary>Takes events for statistics, and hands them to the one provider that the program has chosen.</summary>
public static class CVStats
{
    private static readonly Stage.PerEngine<ICVStatsProvider> _provider = new();

    public static bool Ready => _provider.Known?.Ready ?? false;

    /// <param name="provider">Initialized already.</param>
    public static void Initialize(ICVStatsProvider provider)
    {
        if (_provider.Known is not null) throw new InvalidOperationException("CVStats is already initialized");
        ArgumentNullException.ThrowIfNull(provider);
        _provider.Known = provider;
    }

    public static void Flush() => Provider().Flush();

    public static void StartSession() => Provider().StartSession();

    public static void StopSession() => Provider().StopSession();

    /// <param name="parameters">Belongs to the provider from now on.</param>
    public static void LogEvent(Dictionary<string, object?> parameters) => Provider().LogEvent(parameters);

    public static void Cleanup()
    {
        _provider.Known?.Cleanup();
        _provider.Known = null;
    }

    private static ICVStatsProvider Provider([CallerMemberName] string operation = "") => _provider.Known
        ?? throw new InvalidOperationException($"CVStats.Initialize must be called with a provider before calling CVStats.{operation}");
}

public interface ICVStatsProvider
{
    /// <summary>Whether it is known what becomes of the session's events.</summary>
    bool Ready { get; }

    void Initialize(Dictionary<string, object?>? config);

    /// <summary>Sends what waits.</summary>
    void Flush();

    /// <summary>Sends what waits, and nothing more until <see cref="Resume"/>.</summary>
    void Pause();

    void Resume();

    /// <summary>Drops what waits. The provider can't be used any more.</summary>
    void Cleanup();

    void StartSession();

    void StopSession();

    /// <summary>Callable from any thread.</summary>
    void LogEvent(Dictionary<string, object?> evt);

    string? CurrentSessionID { get; }

    /// <summary>The time now, in UTC.</summary>
    Func<DateTime>? GetTime { set; }
}

/// <summary>For programs without statistics.</summary>
public class CVNullStatsProvider : ICVStatsProvider
{
    public bool Ready => true;

    public string CurrentSessionID => "";

    public Func<DateTime>? GetTime { set { } }

    public void Initialize(Dictionary<string, object?>? config)
    {
    }

    public void Flush()
    {
    }

    public void Pause()
    {
    }

    public void Resume()
    {
    }

    public void Cleanup()
    {
    }

    public void StartSession()
    {
    }

    public void StopSession()
    {
    }

    public void LogEvent(Dictionary<string, object?> evt)
    {
    }
}
