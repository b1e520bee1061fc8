using CV.Hub.Core.Managers.Profile;
using Stage.UI;

namespace CV.Hub.UI;

public class PlayerId : CopiedField
{
    public InputField? PlayerIdInputField;

    protected override InputField? Field => PlayerIdInputField;

    protected override string Content => $"PlayerId: \n{ProfileManager.Instance?.PlayerId}";
}
