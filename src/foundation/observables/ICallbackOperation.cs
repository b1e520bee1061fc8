namespace CV.Core;

/// <summary>An action that is an object, so that it can be compared, inspected and saved.</summary>
public interface ICallbackOperation
{
    void Execute();

    /// <summary>True while executing would still have an effect.</summary>
    bool IsValid();
}
