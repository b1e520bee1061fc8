using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Hub.Core.Util;

namespace CV.Hub.Core.SaveState;

/// <summary>
/// A record in memory, with the slot that it is saved in. A slot that fails costs nothing that was played. What couldn't be written is
/// written again, and until that works nothing is read over it. What was played while there was no record to play on is played again on the
/// record that comes; before that nothing is written.
/// </summary>
/// <param name="read">Gives null for a slot that was never written, and fails when it can't tell.</param>
/// <param name="write">Fails unless the slot holds the record afterwards.</param>
internal sealed class KeptRecord<T>(string name, Func<Task<T?>> read, Func<T, Task> write) where T : class, new()
{
    private readonly List<Action> _missed = [];
    private T? _value;
    private Task? _reading;
    private int _lastSave;
    private int _runningSaves;
    private bool _isUnsaved;

    /// <summary>What the slot holds isn't known: it wasn't read yet, is being read, or that has failed.</summary>
    private bool _isUnknown = true;

    /// <summary>An empty one as long as nothing was read.</summary>
    public T Value { get => _value ??= new(); set => _value = value; }

    /// <summary>Only memory has something that was played.</summary>
    public bool IsAhead => _isUnsaved || _missed.Count > 0;

    /// <summary>For each change that is made on <see cref="Value"/>: makes it again on a record that comes later.</summary>
    public void Remember(Action change)
    {
        if (_isUnknown) _missed.Add(change);
    }

    /// <summary>Reads the slot, unless memory is newer. One read runs at a time: all callers wait for that.</summary>
    public Task Read() => _reading is { IsCompleted: false } ? _reading : _reading = ReadNow();

    /// <summary>Reads the slot, whatever is in memory: the player, or the cloud, has decided for another copy.</summary>
    public Task ReadAnew()
    {
        if (_reading is { IsCompleted: false }) return _reading;
        _lastSave++;
        _isUnsaved = false;
        _missed.Clear();
        return Read();
    }

    /// <summary>Whether the slot has all that memory had at the time of the call.</summary>
    public async Task<bool> Save()
    {
        int save = ++_lastSave;
        _isUnsaved = true;
        _runningSaves++;
        try
        {
            if (_isUnknown) await Read();
            if (_isUnknown) return false;
            await write(Value);
            if (save == _lastSave) _isUnsaved = false;
            return true;
        }
        catch (Exception error)
        {
            HubDebug.LogWarning($"{name} can't be saved yet. {error.Message}", true);
            return false;
        }
        finally
        {
            _runningSaves--;
        }
    }

    private async Task ReadNow()
    {
        if (_isUnsaved && !_isUnknown)
        {
            SaveAgain();
            return;
        }
        _isUnknown = true;
        try
        {
            T? found = await read();
            _isUnknown = false;
            Action[] missed = [.. _missed];
            _missed.Clear();
            // Without a saved one the record in memory is all there is, and has these changes.
            if (found is null) return;
            _value = found;
            foreach (Action change in missed) Repeat(change);
        }
        catch (Exception error)
        {
            HubDebug.LogWarning($"{name} can't be read yet. {error.Message}", true);
        }
        if (!_isUnknown && _isUnsaved) SaveAgain();
    }

    private void Repeat(Action change)
    {
        try
        {
            change();
        }
        catch (Exception error)
        {
            HubDebug.LogError($"A change of {name} is lost. {error}", true);
        }
    }

    /// <summary>Unless a save is under way, which does the same.</summary>
    private void SaveAgain()
    {
        if (_runningSaves == 0) _ = Save();
    }
}
