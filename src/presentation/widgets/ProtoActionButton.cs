using System;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>A button for an action. For now it has a label and calls back.</summary>
public class ProtoActionButton : ScriptBehaviour
{
    public Button? Button;
    public MeshText? Label;

    public void Setup(State? state_, DialogBase? parent_) => throw new NotImplementedException("ProtoActionButton.Setup is missing");

    public class State
    {
        /// <summary>Before the cost.</summary>
        public string Prefix = "";

        public Action<State>? OnProcessed;
    }
}
