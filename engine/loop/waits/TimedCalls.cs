namespace Stage;

internal sealed class TimedCalls
{
    public void Add(ScriptBehaviour owner, string method, float delay, float? interval) => throw new System.NotImplementedException();

    public bool Has(ScriptBehaviour owner, string? method) => throw new System.NotImplementedException();

    public void Cancel(ScriptBehaviour owner, string? method) => throw new System.NotImplementedException();
}
