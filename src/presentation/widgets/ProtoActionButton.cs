using System;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>A button for an action. For now it has a label and calls back.</summary>
public class ProtoActionButton : ScriptBehaviour
{
    private State? _state;

    public Button? Button;
    public MeshText? Label;

    /// <summary>May be called again. Without a state there is no button.</summary>
    public void Setup(State? state_, DialogBase? parent_)
    {
        _state = state_;
        if (!GuiHelper.ActivateIf(this, state_ is not null)) return;
        GuiHelper.SetTextSafe(Label, state_!.Prefix);
        Button?.OnClick.Remove(Press);
        Button?.OnClick.Add(Press);
    }

    private void Press()
    {
        if (_state is { } state) state.OnProcessed?.Invoke(state);
    }

    public class State
    {
        /// <summary>Before the cost.</summary>
        public string Prefix = "";

        public Action<State>? OnProcessed;
    }
}
