using System.Collections.Generic;

namespace Stage;

/// <summary>What waits for the end of the frame to be destroyed.</summary>
internal sealed class Destruction
{
    private readonly List<EngineObject> _due = [];

    public void Add(EngineObject condemned) => _due.Add(condemned);

    public void Run()
    {
        for (int i = 0; i < _due.Count; i++) _due[i].DestroyNow();
        _due.Clear();
    }
}
