namespace CV.Core;

/// <summary>Answers the members that scripts read. Named members have keys in snake_case.</summary>
public interface IScriptInspectable
{
    /// <summary>False with a null result when the key names nothing; a member may itself be null.</summary>
    bool ScriptTryGet(object? key, out object? result);
}

/// <summary>An object that shows scripts a view of itself.</summary>
public interface IHasInspector
{
    /// <summary>Null while there is no view.</summary>
    IScriptInspectable? GetInspector();
}
