using System;
using System.Collections.Generic;

namespace Stage.Sound;

/// <summary>Events, which start, change and end sounds while the program runs.</summary>
public sealed partial class SoundEngine
{
    private readonly List<PostedEvent> _events = [];
    private readonly List<Player> _players = [];
    private readonly Stack<PostedEvent> _freeEvents = new();
    private readonly Stack<Player> _freePlayers = new();
    private readonly Random _random = new(0);
    private uint _lastId;

    /// <summary>0 for the empty name only.</summary>
    public static uint EventId(string? name)
    {
        if (string.IsNullOrEmpty(name)) return 0;
        return NameHash.Of(name) is var hash and not 0 ? hash : 1;
    }

    /// <summary>
    /// Does what the newest bank with such an event says. Gives the number under which it plays, or 0 where nothing plays. The callback
    /// comes once, in a later frame, when everything is over that the event has started; never after 0.
    /// </summary>
    public uint Post(uint eventId, SceneObject on, Action<uint>? ended = null)
    {
        if (!IsInitialized || Find(eventId) is not var (bank, actions)) return 0;
        if (!_freeEvents.TryPop(out PostedEvent? posted)) posted = new PostedEvent();
        (posted.Id, posted.On, posted.Bank, posted.Values) = (++_lastId, on, bank, _values);
        (posted.Ended, posted.Frame, posted.Players) = (ended, Time.Frame, 0);
        foreach (SoundAction action in actions) Run(action, posted);
        if (posted.Players > 0)
        {
            _events.Add(posted);
            return posted.Id;
        }

        posted.Forget();
        _freeEvents.Push(posted);
        return 0;
    }

    /// <summary>Whether something plays under this number that goes on until it is stopped.</summary>
    public bool IsEndless(uint playingId) => _players.Exists(player => player.Event.Id == playingId && player.IsEndless);

    /// <summary>Ends what plays under this number.</summary>
    public void Stop(uint playingId, int fadeMilliseconds = 0)
    {
        foreach (Player player in _players)
        {
            if (player.Event.Id == playingId) player.Stop(fadeMilliseconds / 1000f);
        }
    }

    /// <summary>Silence, until something new is played or a switch is set that sounds follow.</summary>
    public void StopAll()
    {
        foreach (Player player in _players) player.Silence(0);
    }

    /// <summary>Each object has its own value.</summary>
    public void SetSwitch(string group, string value, SceneObject on) => _values.SetSwitch(group, value, on);

    public void SetState(string group, string value) => _values.SetState(group, value);

    /// <summary>For one object, or for all that have no value of their own.</summary>
    public void SetParameter(string name, float value, SceneObject? on = null) => _values.SetParameter(name, value, on);

    private void Run(SoundAction action, PostedEvent posted)
    {
        float fade = action.Fade ?? 0;
        Dictionary<string, BankSound> sounds = posted.Bank.Sounds;
        if (sounds.TryGetValue(action.Play, out BankSound? sound)) Play(sound, posted, fade);
        if (sounds.TryGetValue(action.Stop, out sound))
        {
            foreach (Player player in _players)
            {
                if (player.Sound == sound && player.Event.On == posted.On) player.Stop(fade);
            }
        }

        if (action.SetSwitch.Length > 0) _values.SetSwitch(action.SetSwitch, action.To, posted.On, action.Fade);
        if (action.SetState.Length > 0) _values.SetState(action.SetState, action.To, action.Fade);
        if (action.SetParameter.Length > 0) _values.SetParameter(action.SetParameter, action.Value, null, fade);
    }

    /// <summary>Only one sound at a time follows a switch of an object: two kinds of music would be a mess.</summary>
    private void Play(BankSound sound, PostedEvent posted, float fade)
    {
        if (sound.Follows)
        {
            foreach (Player other in _players)
            {
                if (other.Follows && other.Sound.By == sound.By && other.Event.On == posted.On) other.Stop(sound.Fade);
            }
        }

        if (!_freePlayers.TryPop(out Player? player)) player = new Player(Voices, _random);
        player.Begin(posted, sound, fade);
        if (player.IsOver)
        {
            player.Forget();
            _freePlayers.Push(player);
            return;
        }

        _players.Add(player);
        posted.Players++;
    }

    private void UpdatePlayers()
    {
        for (int i = _players.Count - 1; i >= 0; i--)
        {
            Player player = _players[i];
            player.Update();
            if (!player.IsOver) continue;
            player.Event.Players--;
            _players.RemoveAt(i);
            player.Forget();
            _freePlayers.Push(player);
        }
    }

    /// <summary>Callbacks may post the next event at once.</summary>
    private void TellEnded()
    {
        for (int i = 0; i < _events.Count;)
        {
            PostedEvent posted = _events[i];
            if (posted.Players > 0 || posted.Frame == Time.Frame)
            {
                i++;
                continue;
            }

            _events.RemoveAt(i);
            (uint id, Action<uint>? ended) = (posted.Id, posted.Ended);
            posted.Forget();
            _freeEvents.Push(posted);
            if (ended is not null) Guarded.Run(ended, id);
        }
    }
}
