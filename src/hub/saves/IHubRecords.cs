using System.Threading.Tasks;
using CV.Hub.Core.Managers.Player;

namespace CV.Hub.Core.SaveState;

/// <summary>
/// The road to a player's save slots, which the hub's root offers. Reading gives null where nothing was saved yet, and fails when that can't be
/// told. Writing fails unless the slot holds the record afterwards. A conflict is settled on the way.
/// </summary>
public interface IHubRecords
{
    /// <summary>The player who owns the slots.</summary>
    string? PlayerId { get; }

    Task<ContentHubSummaries?> ReadSummaries();

    Task WriteSummaries(ContentHubSummaries summaries);

    Task<Player?> ReadPlayer();

    Task WritePlayer(Player player);

    /// <summary>The simulations of a series.</summary>
    /// <param name="key">The slot of the series.</param>
    Task<ContentProjectState?> ReadStates(string key);

    Task WriteStates(string key, ContentProjectState states);

    /// <returns>Whether the slot is empty now.</returns>
    Task<bool> DeletePlayer();
}
