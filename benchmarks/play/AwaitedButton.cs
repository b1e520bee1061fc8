using System.Numerics;

namespace Lyrra.Benchmarks.Play;

/// <summary>The first of these buttons that is there. Pages come in motion: a player waits until they stand.</summary>
internal sealed class AwaitedButton(string[] labels)
{
    private const int Rest = 30;

    private int _still;

    /// <summary>On the screen.</summary>
    public Vector2 Place { get; private set; }

    /// <summary>To be asked once a frame.</summary>
    public bool HasCome()
    {
        if (StoryReader.Find(labels) is not { } button)
        {
            _still = 0;
            return false;
        }

        Vector2 place = Clicks.MiddleOf(button);
        _still = place == Place ? _still + 1 : 0;
        Place = place;
        return _still == Rest;
    }
}
