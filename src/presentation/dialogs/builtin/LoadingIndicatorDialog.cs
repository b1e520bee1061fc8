using System;

namespace CV.Praxel;

/// <summary>Says that the program waits for a server.</summary>
public class LoadingIndicatorDialog : DialogBase
{
    public float ShowDelayInSeconds = 1.3f;

    public void SetMessage(string? text_) => throw new NotImplementedException("LoadingIndicatorDialog.SetMessage is missing");
}
