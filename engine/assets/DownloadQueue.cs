using System.Collections.Generic;
using System.Linq;
using System.Threading.Tasks;

namespace Stage.Assets;

/// <summary>
/// Lets some downloads run at once, in the order in which they were asked for. What is asked for after <see cref="Hurry"/> doesn't wait for
/// anything that was asked for before.
/// </summary>
internal sealed class DownloadQueue
{
    private const int MostAtOnce = 8;

    /// <summary>While something more urgent comes, the rest must not take the line away from it, nor stand still.</summary>
    private const int MostBesideUrgent = 1;

    /// <summary>All that run or wait, in the order in which they came.</summary>
    private readonly List<Place> _places = [];

    private int _turn;

    public void Hurry()
    {
        lock (_places) _turn++;
    }

    public Place Enter()
    {
        lock (_places)
        {
            var place = new Place { Turn = _turn };
            _places.Add(place);
            Admit();
            return place;
        }
    }

    /// <summary>Someone else asks for the same now.</summary>
    public void Renew(Place place)
    {
        lock (_places)
        {
            if (place.Turn == _turn) return;
            place.Turn = _turn;
            Admit();
        }
    }

    public void Leave(Place place)
    {
        lock (_places)
        {
            _places.Remove(place);
            Admit();
        }
    }

    private void Admit()
    {
        int beside = 0;
        foreach (IGrouping<int, Place> turn in _places.GroupBy(static place => place.Turn).OrderByDescending(static turn => turn.Key))
        {
            int free = (beside > 0 ? MostBesideUrgent : MostAtOnce) - turn.Count(static place => place.IsAdmitted);
            foreach (Place place in turn.Where(static place => !place.IsAdmitted).Take(free)) place.Admit();
            beside += turn.Count();
        }
    }

    internal sealed class Place
    {
        private readonly TaskCompletionSource _admitted = new(TaskCreationOptions.RunContinuationsAsynchronously);

        /// <summary>Ends when the download may begin.</summary>
        public Task Admitted => _admitted.Task;

        public bool IsAdmitted => Admitted.IsCompleted;

        public int Turn { get; set; }

        public void Admit() => _admitted.SetResult();
    }
}
