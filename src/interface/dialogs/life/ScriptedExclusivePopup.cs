namespace CV.Praxel;

public class ScriptedExclusivePopup : ScriptedDialog;
