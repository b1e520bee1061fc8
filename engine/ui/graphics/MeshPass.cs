using System.Collections.Generic;

namespace Stage.UI;

/// <summary>Builds the meshes that changed, after the layout.</summary>
internal sealed class MeshPass
{
    /// <summary>The most rounds in a frame, for meshes that change while others are built.</summary>
    private const int MostRounds = 4;

    private List<Graphic> _changed = [];
    private List<Graphic> _current = [];
    private bool _isRunning;

    /// <summary>How many meshes were built since the start.</summary>
    public long BuildCount { get; private set; }

    public void Add(Graphic graphic) => _changed.Add(graphic);

    /// <summary>A call while a mesh is built waits for the next round.</summary>
    public void Run()
    {
        if (_isRunning) return;
        _isRunning = true;
        for (int round = 0; round < MostRounds && _changed.Count > 0; round++)
        {
            (_changed, _current) = (_current, _changed);
            foreach (Graphic graphic in _current)
            {
                if (!graphic.IsOn || graphic.IsBuiltByOthers) continue;
                BuildCount++;
                Guarded.Run(static graphic => graphic.Build(), graphic);
            }

            _current.Clear();
        }

        _isRunning = false;
    }
}
