using System;
using CV.Core;

namespace CV.Praxel;

/// <remarks>What a dialog hears until it ends.</remarks>
public partial class DialogBase
{
    /// <param name="token_">Ends the subscription earlier.</param>
    public void Subscribe(string name_, Action<IEventScope?[], Event> handler_, CallbackToken? token_ = null) =>
        Subscribe(name_, null, handler_, token_);

    public void Subscribe(string name_, Action handler_, CallbackToken? token_ = null) => Subscribe(name_, null, handler_, token_);

    public void Subscribe(IEventScope scope_, Action<IEventScope?[], Event> handler_, CallbackToken? token_ = null) =>
        Subscribe(null, scope_, handler_, token_);

    public void Subscribe(IEventScope scope_, Action handler_, CallbackToken? token_ = null) => Subscribe(null, scope_, handler_, token_);

    /// <summary>Without a name it hears all of the scope, without a scope that name everywhere.</summary>
    public void Subscribe(string? name_, IEventScope? scope_, Action<IEventScope?[], Event> handler_, CallbackToken? token_ = null) =>
        throw new NotImplementedException("DialogBase.Subscribe is missing");

    public void Subscribe(string? name_, IEventScope? scope_, Action handler_, CallbackToken? token_ = null) =>
        Subscribe(name_, scope_, (_, _) => handler_(), token_);

    public void Subscribe(Action<IEventScope?[], Event> handler_, CallbackToken? token_ = null) => Subscribe(null, null, handler_, token_);

    public void Subscribe(Action handler_, CallbackToken? token_ = null) => Subscribe(null, null, handler_, token_);

    public void UnsubscribeAll() => throw new NotImplementedException("DialogBase.UnsubscribeAll is missing");
}
