using System.Collections.Generic;

namespace Stage;

/// <summary>The objects that wait for the end of the frame to be destroyed.</summary>
internal sealed class Destruction
{
    private readonly List<EngineObject> _due = [];

    public void Add(EngineObject condemned) => _due.Add(condemned);

    /// <summary>Destroys all objects that wait, and those that are destroyed by them in turn, but not for ever.</summary>
    public void Run()
    {
        for (int round = 0; round < PostedWork.MostRounds && _due.Count > 0; round++)
        {
            int count = _due.Count;
            for (int i = 0; i < count; i++) _due[i].DestroyNow();
            _due.RemoveRange(0, count);
        }
    }
}
