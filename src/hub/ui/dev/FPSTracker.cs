using System;
using Stage;

namespace CV.Hub.UI;

/// <summary>Reports how smoothly episodes play.</summary>
public class FPSTracker : ScriptBehaviour
{
    public void Initialize() => throw new NotImplementedException("FPSTracker.Initialize is missing");
}
