using System.Collections.Generic;
using Stage.UI;

namespace CV.Praxel;

/// <summary>The game as a developer menu sees it: widgets read and change everything through this.</summary>
public interface IDebugAPI
{
    /// <summary>The value as a T; its default where there is none. Raises an error where it can't be read.</summary>
    T? GetValueFromLocation<T>(DebugRequest request);

    void Process(DebugRequest request);

    /// <summary>Follows each processed request: widgets read their values anew.</summary>
    event RequestReceived? RequestReceivedAction;

    void SetSprite(Image? image, string? imagePath);
}

public delegate void RequestReceived();

/// <summary>Names a value.</summary>
public class DebugRequest
{
    /// <summary>The object that the path begins at; null for the top.</summary>
    public object? root;

    public string? pathID;
}

/// <summary>Runs an action of the named object.</summary>
public class ActionRequest : DebugRequest
{
    public string? actionName;

    /// <summary>In the order of the widgets that they come from.</summary>
    public readonly Dictionary<string, object?> parameters = [];
}

public class ValueChangeRequest : DebugRequest
{
    public object? newValue;
}
