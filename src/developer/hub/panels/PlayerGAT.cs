using CV.Hub.Core.Managers.Profile;
using Stage.UI;

namespace CV.Hub.UI;

public class PlayerGAT : CopiedField
{
    public InputField? GATInputField;

    protected override InputField? Field => GATInputField;

    protected override string Content => $"GAT: {ProfileManager.Instance?.GAT}";
}
