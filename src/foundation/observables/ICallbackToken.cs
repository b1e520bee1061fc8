namespace CV.Core;

/// <summary>The end of a lifetime: whoever wants to hear of it registers an operation.</summary>
public interface ICallbackToken
{
    void Invoke();

    void OnInvoke(ICallbackOperation callback_);
}
