using System;
using CV.Ivra;
using Stage;
using Stage.Text;
using Stage.UI;

namespace Corvane.Kelvar.UI;

/// <summary>Shows one cost: what is paid, how much, and whether the player has it.</summary>
public class CostItem : ScriptBehaviour
{
    public Image? Icon;
    public MeshText? Amount, NameLabel;
    public SceneObject[] Stars = [];

    public void Setup(Cost.Data costData_) => throw new NotImplementedException("CostItem.Setup is missing");

    public void Setup(Cost.Data costData_, ProtoSimAction.EvalResult evalResult_, bool showMax_ = false) =>
        Setup("", costData_, evalResult_, showMax_);

    public void Setup(string? prefix_, Cost.Data costData_, ProtoSimAction.EvalResult evalResult_, bool showMax_ = false) =>
        throw new NotImplementedException("CostItem.Setup is missing");
}
