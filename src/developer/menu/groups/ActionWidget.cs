using System.Collections.Generic;
using Quorrel.UI;
using Stage;

namespace CV.Praxel;

/// <summary>A widget that runs an action. The parameters stand in the action itself, where other widgets change them.</summary>
public abstract class ActionRequestWidget : RequestWidget
{
    public ActionRequest ActionRequest { get; } = new();

    public sealed override DebugRequest Request => ActionRequest;

    protected List<SceneObject> ParamWidgets { get; set; } = [];

    protected RelativeAPI? RelativeAPI { get; set; }

    public override void SetupSelf(SetupWidgetData data)
    {
        base.SetupSelf(data);
        ActionRequest.actionName = DataReader.GetValueFromData<string>(data.widgetData, "actionName");
    }

    /// <summary>The default for one without a value. One of another type is an error.</summary>
    public T? GetParamValue<T>(string? key) =>
        ActionRequest.parameters.GetValueOrDefault(key ?? "") is { } value ? (T)value : default;

    public void SetParamValue(ValueChangeRequest valueRequest) =>
        ActionRequest.parameters[valueRequest.pathID ?? ""] = valueRequest.newValue;
}

/// <summary>Runs its action at a press, once all parameters have a value.</summary>
public class ActionWidget : ActionRequestWidget
{
    [Authored] private CVButton? _voidButton = null;

    private bool _hasParameters;

    public override string Type => "action";

    public override void SetupSelf(SetupWidgetData data)
    {
        base.SetupSelf(data);
        _voidButton?.OnClick.Add(DoAction);
        _hasParameters = DataReader.GetArrayFromData<object>(data.widgetData, "widgets") is not null;
        if (_hasParameters) SetupWithParams(data);
    }

    /// <summary>The button comes to stand below its parameters.</summary>
    public void SetupWithParams(SetupWidgetData data)
    {
        RelativeAPI = new ActionAPI(this);
        RelativeAPI.SetParentAPI(data.API);
        (SceneObject content, ParamWidgets) = CreateGroup(data with { API = RelativeAPI });
        foreach (SceneObject parameter in ParamWidgets)
        {
            if (parameter.Get<ValueChangeRequestWidget>() is { } widget)
                ActionRequest.parameters[widget.Request.pathID ?? ""] = widget.ValueToChange;
        }

        Transform.SetParent(content.Transform);
    }

    public virtual void DoAction()
    {
        if (!_hasParameters || !ActionRequest.parameters.ContainsValue(null)) API.Process(ActionRequest);
    }
}
