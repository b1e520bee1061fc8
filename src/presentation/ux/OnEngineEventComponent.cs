using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>Tells others what happens to its scene object.</summary>
public class OnEngineEventComponent : ScriptBehaviour
{
    private CallbackToken? _token;

    /// <summary>Fires once, when the object is destroyed, even if it was never active.</summary>
    public CallbackToken Token
    {
        get
        {
            if (_token is null) SceneObject.Destroyed += (_token = new CallbackToken()).Invoke;
            return _token;
        }
    }
}
