using System;

namespace CV.Ivra;

/// <summary>Calls callbacks at a later time. What is scheduled can be saved; which callbacks there are, can't.</summary>
public interface IDelayedInvokeScheduler
{
    InvokableKey GenerateInvokableKey();

    /// <summary>Takes the place of the callback that had this key. Null only removes that one.</summary>
    void RegisterInvokable(InvokableKey key, Action<object?[]?>? action);

    /// <summary>Lets go of the callback. What is still scheduled for it comes to nothing.</summary>
    void UnregisterInvokable(InvokableKey key);

    bool AnyInvokesScheduled(InvokableKey key);

    void ScheduleInvoke(DateTime callAt, InvokableKey key, object?[]? parameters);

    void CancelAllInvokes(InvokableKey key);
}
