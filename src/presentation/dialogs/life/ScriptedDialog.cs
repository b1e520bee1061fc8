namespace CV.Praxel;

/// <summary>A dialog that content describes.</summary>
public class ScriptedDialog : DialogBase<ScriptSetupState>;

public class ScriptedPopup : ScriptedDialog;

public class ScriptedExclusivePopup : ScriptedDialog;
