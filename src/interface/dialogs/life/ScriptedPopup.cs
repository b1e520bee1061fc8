namespace CV.Praxel;

public class ScriptedPopup : ScriptedDialog;
