namespace CV.Praxel;

/// <summary>A dialog that content describes.</summary>
public class ScriptedDialog;

public class ScriptedPopup : ScriptedDialog;

public class ScriptedExclusivePopup : ScriptedDialog;
