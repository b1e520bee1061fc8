using System.Numerics;
using Quorrel.UI;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Shows and hides a group of widgets.</summary>
public class CollapseWidget : CloneableWidget
{
    [Authored] private Image? _collapsedImage = null;
    [Authored] private CVButton? _button = null;

    /// <summary>Whether the next press shows the group. It is turned round once at the beginning.</summary>
    private bool _isCollapsed;

    private SceneObject? _content;

    public override string Type => "collapse";

    public short YScale => (short)(_isCollapsed ? 1 : -1);

    public override void SetupSelf(SetupWidgetData data)
    {
        base.SetupSelf(data);
        _isCollapsed = DataReader.GetValueFromData<bool>(data.widgetData, "startCollapsed");
        (_content, _) = CreateGroup(data);
        _button?.OnClick.Add(CollapseList);
        CollapseList();
    }

    public virtual void CollapseList()
    {
        FlipImage();
        _content?.SetActive(!_isCollapsed);
        _isCollapsed = !_isCollapsed;
    }

    public void FlipImage()
    {
        if (_collapsedImage is not null) _collapsedImage.Transform.LocalScale = new Vector3(1, YScale, 1);
    }
}
