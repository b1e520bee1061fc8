using System;
using System.Collections.Generic;
using System.Linq;
using Ormelle;
using Stage.Bridge;
using static Ormelle.OrmelleCloudSave;

namespace Lyrra.Desktop.Publisher;

/// <summary>The calls that come over the bridge.</summary>
internal sealed partial class PublisherPlatform
{
    public void Initialize() => _isInitialized = true;

    /// <param name="program">Gets the events from now on.</param>
    public void Register(JavaObject program) => _program = program;

    /// <summary>The answer never waits for the player, whom a page asks meanwhile.</summary>
    public void CheckPlayer()
    {
        bool isNobody;
        string? meant = MeantPlayer;
        lock (_lock)
        {
            if (_change == Change.Told && (meant is null || meant == _player?.Id)) _change = Change.None;
            isNobody = _player is null;
        }

        Worker.Tell(() =>
        {
            Report();
            // A program that has started anew meanwhile hears again that a page is open.
            if (_isVisible) Send(Event.ON_ORMELLE_UI_VISIBLE);
        });
        if (isNobody) ShowPage(PageKind.Players);
    }

    public void FindPlayers(string?[] ids, JavaObject callback) => Worker.Answer(() => callback.Call("onGetPlayerIdentities",
        new IdentitiesAnswer(_isInitialized ? 0 : (int)RequestStatus.ErrorPlatformNotInitialized, playerIdentities: !_isInitialized ? null :
        [
            .. ids.Select(id => Profiles.Find(id) is { } found ? new Identity(0, found.Id, found.name) : new Identity(1, id ?? "")),
        ])));

    public void ListSlots(JavaObject callback)
    {
        (int status, Profile? player) = FindSlotOwner();
        Worker.Answer(() =>
        {
            (int result, List<string> ids) = player is null ? (status, []) : Slots.List(Profiles.FolderOf(player.Id));
            callback.Call("onResult", result, ids);
        });
    }

    /// <summary>The slot is that of the player at the time of the call, however long the answer takes.</summary>
    /// <param name="use">Gets the player's folder and the slot's id.</param>
    public void UseSlot(string? id, JavaObject callback, Func<string, string, SlotAnswer> use)
    {
        (int status, Profile? player) = FindSlotOwner();
        if (player is null) Refuse(callback, new SlotAnswer(status));
        else if (string.IsNullOrEmpty(id)) Refuse(callback, new SlotAnswer((int)CloudSaveStatus.ErrorValidation, "A slot needs a name."));
        else Worker.Answer(() => callback.Call("onResult", use(Profiles.FolderOf(player.Id), id)));
    }

    /// <param name="data">In Base64.</param>
    public SlotAnswer Save(string folder, string slot, string? data)
    {
        byte[]? content = null;
        try
        {
            content = data is null ? null : Convert.FromBase64String(data);
        }
        catch (FormatException)
        {
        }

        return content is null or []
            ? new SlotAnswer((int)CloudSaveStatus.ErrorValidation, "There is nothing to save.")
            : Slots.Save(folder, slot, content);
    }

    /// <summary>On its own, so that nothing holds the data of a refused save.</summary>
    private void Refuse(JavaObject callback, SlotAnswer answer) => Worker.Answer(() => callback.Call("onResult", answer));

    private (int Status, Profile? Player) FindSlotOwner()
    {
        lock (_lock)
        {
            return !_isInitialized ? ((int)CloudSaveStatus.ErrorPlatformNotInitialized, null)
                : _change != Change.None ? ((int)CloudSaveStatus.ErrorInterruptedByProfileSwitch, null)
                : _player is null ? ((int)CloudSaveStatus.ErrorUserProfileNotSelected, null)
                : (0, _player);
        }
    }
}
