namespace CV.Core;

/// <summary>One entry of a weak event.</summary>
public interface IWeakEventHandler
{
    /// <summary>False once the target is gone: the entry is dropped and never called again.</summary>
    bool IsAlive { get; }

    /// <summary>True when a call would reach some code.</summary>
    bool HasWork { get; }

    /// <summary>Does nothing once the target is gone.</summary>
    void Invoke(object?[] args_);
}
