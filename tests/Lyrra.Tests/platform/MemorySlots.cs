using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Core.SaveService;

namespace Lyrra.Tests;

/// <summary>Slots that keep what is written, and fail or meet conflicts as a test says.</summary>
internal sealed class MemorySlots : ISaveServiceImplementation
{
    public readonly List<string> Calls = [];
    public readonly Dictionary<string, byte[]?> Stored = [];

    /// <summary>How each operation ends.</summary>
    public StatusCode Next;
    public Exception? Error;

    /// <summary>Reads that begin meanwhile wait for it.</summary>
    public TaskCompletionSource? Hold;

    private byte[]? _refused;

    public string? GlobalKeyPrefix { get; set; }

    private bool Succeeds => Next < StatusCode.ErrorUnknown;

    public async Task<SaveServiceReadResult> Read(string key)
    {
        Calls.Add($"read {key}");
        if (Hold is not null) await Hold.Task;
        return Error is null ? new SaveServiceReadResult(Succeeds, Next, null, Next == StatusCode.Ok ? Stored.GetValueOrDefault(key) : null, key) : throw Error;
    }

    public Task<SaveServiceWriteResult> Write(string key, byte[]? data)
    {
        Calls.Add($"write {GlobalKeyPrefix}{key} {data![0]}");
        if (Next == StatusCode.Ok) Stored[key] = data;
        else _refused = data;
        return Task.FromResult(new SaveServiceWriteResult(Succeeds, Next, null, key));
    }

    public Task<SaveServiceDeleteResult> Delete(string key)
    {
        if (Next == StatusCode.Ok) Stored.Remove(key);
        return Task.FromResult(new SaveServiceDeleteResult(Succeeds, Next, null, key));
    }

    /// <summary>The local copy is what the write has brought that met the conflict.</summary>
    public void ResolveConflict(string key, bool keepLocal)
    {
        Calls.Add($"resolve {key} {keepLocal}");
        if (keepLocal && _refused is not null) Stored[key] = _refused;
    }
}
