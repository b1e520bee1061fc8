using CV.Core;
using CV.Hub.Core.Managers.Player;
using Task = System.Threading.Tasks.Task;

namespace CVOrmelle.SDKInt._AppsFlyer.IO;

/// <summary>The hub's root, as attribution needs it: a component that has the player, the hub's events and timed calls.</summary>
public interface IAttributionHub
{
    /// <summary>The one that counts; others are remains of an earlier hub.</summary>
    CVAppsFlyerCommunicator? Communicator { get; }

    /// <summary>Null before the hub's session begins.</summary>
    IEventDispatcher? Events { get; }

    /// <summary>Null before the record is read.</summary>
    Player? Player { get; }

    /// <summary>Ends when the record is written, and fails with the error of writing it.</summary>
    Task SavePlayer(Player player);

    /// <summary>Calls the root's method of that name, which passes the call on to the communicator.</summary>
    void CallEvery(string method, float delay, float interval);

    void CancelCalls(string? method);
}
