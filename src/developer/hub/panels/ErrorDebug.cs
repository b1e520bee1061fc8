using System;
using CV.Hub.Core.DataProviders.CVOrmelle;
using Stage;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>Shows each of the hub's errors as players see it.</summary>
public class ErrorDebug : DebugElement
{
    public Button? showErrorButton, testExceptionButton;
    public ChoiceList? errorSelector;

    protected override void WhenStarted()
    {
        showErrorButton?.OnClick.Add(ShowError);
        testExceptionButton?.OnClick.Add(ReportException);
        errorSelector?.Clear();
        errorSelector?.Add(Enum.GetNames<LyrraErrorCodes>());
    }

    private static void ReportException()
    {
        try
        {
            throw new TestAppFlowFakeException("THROWING FAKE EXCEPTION HERE!!!");
        }
        catch (TestAppFlowFakeException error)
        {
            Log.Error(error.Message);
            CVOrmelleManager.SDK.LogHandledException(error);
        }
    }

    private void ShowError()
    {
        if (errorSelector is { IsAlive: true } choice && Enum.TryParse(choice.ChosenText, out LyrraErrorCodes code)) ErrorDisplay.ShowErrorDialog(code, true);
    }
}

public class TestAppFlowFakeException : Exception
{
    public TestAppFlowFakeException()
    {
    }

    public TestAppFlowFakeException(string message) : base(message)
    {
    }
}
