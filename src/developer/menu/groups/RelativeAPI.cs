using Stage.UI;

namespace CV.Praxel;

/// <summary>Stands between some widgets and the menu's own API.</summary>
public abstract class RelativeAPI : IDebugAPI
{
    protected IDebugAPI ParentAPI { get; private set; } = null!;

    public void SetParentAPI(IDebugAPI parentAPI) => ParentAPI = parentAPI;

    public abstract T? GetValueFromLocation<T>(DebugRequest request);

    public abstract void Process(DebugRequest request);

    public abstract event RequestReceived? RequestReceivedAction;

    public void SetSprite(Image? image, string? imageName) => ParentAPI.SetSprite(image, imageName);
}

/// <summary>Lets widgets change the parameters of an action in place of the game. Lists to choose from still come from there.</summary>
public class ActionAPI(ActionRequestWidget target) : RelativeAPI
{
    public override event RequestReceived? RequestReceivedAction;

    public override T? GetValueFromLocation<T>(DebugRequest request) where T : default => request is ValueChangeRequest
        ? target.GetParamValue<T>(request.pathID)
        : ParentAPI.GetValueFromLocation<T>(request);

    public override void Process(DebugRequest request)
    {
        if (request is not ValueChangeRequest change) return;
        target.SetParamValue(change);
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

    public override T? GetValueFromLocation<T>(DebugRequest request) where T : default =>
        request is ValueChangeRequest { root: null } ? default : ParentAPI.GetValueFromLocation<T>(request);

    public override void Process(DebugRequest request) => ParentAPI.Process(request);
}
