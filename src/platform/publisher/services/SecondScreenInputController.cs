using System;

namespace Ormelle;

/// <summary>Chooses what a second device shows when it serves as a controller.</summary>
public static class SecondScreenInputController
{
    public static void SetActiveLayout(string layoutName)
    {
        try
        {
            SdkHolder.Sdk.GetSecondScreenInputControllerApi().SetActiveLayout(layoutName);
        }
        catch (NotImplementedException)
        {
            OmLog.Log("SecondScreenInputController - Not supported on current platform");
        }
    }
}
