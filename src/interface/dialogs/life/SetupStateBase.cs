using System;

namespace CV.Praxel;

/// <summary>The values that a dialog is opened with. Each dialog has its own kind.</summary>
public class SetupStateBase
{
    /// <summary>Runs when the dialog has ended.</summary>
    public Action? CleanedUp { get; set; }

    /// <summary>Takes what a script gives. What it leaves out keeps its default.</summary>
    public virtual void InitFromScriptSetupState(ScriptSetupState scriptState)
    {
    }

    /// <summary>False where no dialog can be made of it.</summary>
    public virtual bool TryInitFromScriptSetupState(ScriptSetupState scriptState)
    {
        InitFromScriptSetupState(scriptState);
        return true;
    }
}
