using System.Collections;

namespace Stage;

internal sealed class Routines
{
    public Routine Start(ScriptBehaviour owner, IEnumerator steps) => throw new System.NotImplementedException();

    public void Stop(Routine? routine) => throw new System.NotImplementedException();

    public void Stop(ScriptBehaviour owner, string? method = null) => throw new System.NotImplementedException();
}
