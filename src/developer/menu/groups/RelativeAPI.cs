using Stage.UI;

namespace CV.Praxel;

/// <summary>Stands between some widgets and the menu's own API.</summary>
public abstract class RelativeAPI : IDebugAPI
{
    protected IDebugAPI ParentAPI { get; private set; } = null!;

    public void SetParentAPI(IDebugAPI parentAPI_) => ParentAPI = parentAPI_;

    public abstract T? GetValueFromLocation<T>(DebugRequest request_);

    public abstract void Process(DebugRequest request_);

    public abstract event RequestReceived? RequestReceivedAction;

    public void SetSprite(Image? image_, string? imageName_) => ParentAPI.SetSprite(image_, imageName_);
}

/// <summary>Lets widgets change the parameters of an action in place of the game. Lists to choose from still come from there.</summary>
public class ActionAPI(ActionRequestWidget target_) : RelativeAPI
{
    public override event RequestReceived? RequestReceivedAction;

    public override T? GetValueFromLocation<T>(DebugRequest request_) where T : default => request_ is ValueChangeRequest
        ? target_.GetParamValue<T>(request_.pathID)
        : ParentAPI.GetValueFromLocation<T>(request_);

    public override void Process(DebugRequest request_)
    {
        if (request_ is not ValueChangeRequest change) return;
        target_.SetParamValue(change);
        RequestReceivedAction?.Invoke();
    }
}

/// <summary>Leads the widgets of a selection to the chosen object. Until one is chosen, there is no value to read.</summary>
public class SelectionAPI : RelativeAPI
{
    public override event RequestReceived? RequestReceivedAction
    {
        add => ParentAPI.RequestReceivedAction += value;
        remove => ParentAPI.RequestReceivedAction -= value;
    }

    public override T? GetValueFromLocation<T>(DebugRequest request_) where T : default =>
        request_ is ValueChangeRequest { root: null } ? default : ParentAPI.GetValueFromLocation<T>(request_);

    public override void Process(DebugRequest request_) => ParentAPI.Process(request_);
}
