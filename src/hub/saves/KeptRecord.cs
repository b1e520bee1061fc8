using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Hub.Core.Util;
using CV.Praxel;

namespace CV.Hub.Core.SaveState;

using Task = System.Threading.Tasks.Task;

/// <summary>
/// A record in memory, with the slot that it is saved in. A slot that fails costs nothing that was played. What couldn't be written is
/// written again, and until that works nothing is read over it. What was played while there was no record to play on is played again on the
/// record that comes; before that nothing is written.
/// </summary>
internal sealed class KeptRecord<T> where T : class, new()
{
    /// <summary>
    /// Records that hadn't reached their slots when the hub started anew, or another player came. Their players go on with them.
    /// </summary>
    private static readonly Stage.PerEngine<List<KeptRecord<T>>> _left = new(static () => []);

    private readonly string _name;
    private readonly Func<IHubRecords, Task<T?>> _read;
    private readonly Func<IHubRecords, T, Task> _write;
    private readonly List<Action> _missed = [];
    private T? _value;
    private Task<bool>? _reading;
    private int _lastSave;
    private int _runningSaves;
    private bool _isUnsaved;

    /// <summary>Whether the slot's record isn't known: it wasn't read yet, is being read, or that has failed.</summary>
    private bool _isUnknown = true;

    private KeptRecord(string name, string? playerId, Func<IHubRecords, Task<T?>> read, Func<IHubRecords, T, Task> write) =>
        (_name, PlayerId, _read, _write) = (name, playerId, read, write);

    /// <summary>A record that was read has taken the place of the one in memory.</summary>
    public event Action? Replaced;

    public string? PlayerId { get; }

    public bool IsEmpty => _value is null;

    /// <summary>A new one as long as nothing was read.</summary>
    public T Value { get => _value ??= new(); set => _value = value; }

    /// <summary>Whether <see cref="Value"/> has all that the slot holds.</summary>
    public bool IsKnown => !_isUnknown;

    /// <summary>Whether something was played that only memory has.</summary>
    public bool IsAhead => _isUnsaved || _missed.Count > 0;

    /// <summary>A save may still wait when the next player has come: it must not reach that one's slot.</summary>
    private IHubRecords Slots => GameManager.UX is IHubRecords records && records.PlayerId == PlayerId ? records
        : throw new InvalidOperationException("Its player isn't signed in.");

    /// <param name="name">The slot's key.</param>
    /// <param name="read">Gives null for a slot that was never written, and fails when it can't tell.</param>
    /// <param name="write">Fails unless the slot holds the record afterwards.</param>
    public static KeptRecord<T> Of(string? playerId, string name, Func<IHubRecords, Task<T?>> read, Func<IHubRecords, T, Task> write)
    {
        if (_left.Current.Find(left => left.IsOf(playerId, name)) is not { } left) return new(name, playerId, read, write);
        _left.Current.Remove(left);
        return left;
    }

    public bool IsOf(string? playerId, string name) => (PlayerId, _name) == (playerId, name);

    /// <summary>Saves those that a player has left, unless that is under way.</summary>
    public static async Task SaveLeft(string? playerId)
    {
        foreach (KeptRecord<T> left in _left.Current.FindAll(left => left.PlayerId == playerId))
        {
            await left.SaveAgain();
            if (!left.IsAhead) _left.Current.Remove(left);
        }
    }

    /// <summary>Called when the record's user is done with it. A record that its slot lacks is kept, to be saved later.</summary>
    public void Leave()
    {
        Replaced = null;
        if (PlayerId is null || !IsAhead) return;
        _left.Current.RemoveAll(left => left.IsOf(PlayerId, _name));
        _left.Current.Add(this);
    }

    /// <summary>For each change that is made on <see cref="Value"/>: makes it again on a record that comes later.</summary>
    public void Remember(Action change)
    {
        if (_isUnknown) _missed.Add(change);
    }

    /// <summary>Reads the slot, unless memory is newer. One read runs at a time: all callers wait for that.</summary>
    /// <returns>False when what the slot holds can't be told.</returns>
    public Task<bool> Read() => _reading is { IsCompleted: false } ? _reading : _reading = ReadNow();

    /// <summary>Reads the slot, whatever is in memory: the player, or the cloud, has decided for another copy.</summary>
    public Task<bool> ReadAnew()
    {
        if (_reading is { IsCompleted: false }) return _reading;
        GiveUp();
        return Read();
    }

    /// <summary>Gives up the changes that haven't reached the slot.</summary>
    public void GiveUp()
    {
        _lastSave++;
        _isUnsaved = false;
        _missed.Clear();
    }

    /// <summary>Whether the slot has all that memory had at the time of the call.</summary>
    public async Task<bool> Save()
    {
        int save = ++_lastSave;
        _isUnsaved = true;
        _runningSaves++;
        try
        {
            if (_isUnknown && !await Read()) return false;
            await _write(Slots, Value);
            if (save == _lastSave) _isUnsaved = false;
            return true;
        }
        catch (Exception error)
        {
            HubDebug.LogWarning($"{_name} can't be saved yet. {error.Message}", true);
            return false;
        }
        finally
        {
            _runningSaves--;
        }
    }

    /// <summary>Saves what only memory has, unless a save is under way, which does the same.</summary>
    public Task SaveAgain() => IsAhead && _runningSaves == 0 ? Save() : Task.CompletedTask;

    private async Task<bool> ReadNow()
    {
        if (_isUnsaved && !_isUnknown)
        {
            _ = SaveAgain();
            return true;
        }
        _isUnknown = true;
        try
        {
            Take(await _read(Slots));
        }
        catch (Exception error)
        {
            HubDebug.LogWarning($"{_name} can't be read yet. {error.Message}", true);
            return false;
        }
        if (_isUnsaved) _ = SaveAgain();
        return true;
    }

    private void Take(T? found)
    {
        _isUnknown = false;
        Action[] missed = [.. _missed];
        _missed.Clear();
        // Without a saved one the record in memory is all there is, and has these changes.
        if (found is null) return;
        _value = found;
        foreach (Action change in missed) Repeat(change);
        Replaced?.Invoke();
    }

    private void Repeat(Action change)
    {
        try
        {
            change();
        }
        catch (Exception error)
        {
            HubDebug.LogError($"A change of {_name} is lost. {error}", true);
        }
    }
}
