namespace CV.Praxel;

/// <summary>A <see cref="SettingWidget"/> that takes less room.</summary>
public class MinimalSettingWidget : SettingWidget
{
    public override string Type => "miniset";
}
