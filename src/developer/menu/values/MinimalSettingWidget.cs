namespace CV.Praxel;

/// <summary>The same in less room.</summary>
public class MinimalSettingWidget : SettingWidget
{
    public override string Type => "miniset";
}
