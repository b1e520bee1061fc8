using System;
using Quorrel.UI;
using Stage;

namespace CV.Praxel;

/// <summary>Changes a number in small and big steps.</summary>
public class AddingWidget : ValueChangeRequestWidget
{
    [Authored] private CVButton? _bigSubtraction = null, _smallSubtraction = null, _smallAddition = null, _bigAddition = null;

    private int _smallIncrement, _bigIncrement, _min, _max;

    public override string Type => "add";

    public int NumberValue => GetValueFromGame<int>();

    public override object ValueToChange => NumberValue;

    public override void SetupSelf(SetupWidgetData data)
    {
        base.SetupSelf(data);
        _smallIncrement = Number("smallIncrement");
        _bigIncrement = Number("bigIncrement");
        _min = Number("min");
        _max = Number("max") is var max && max > _min ? max : int.MaxValue;
        _bigSubtraction?.OnClick.Add(BigSubtraction);
        _smallSubtraction?.OnClick.Add(SmallSubtraction);
        _smallAddition?.OnClick.Add(SmallAddition);
        _bigAddition?.OnClick.Add(BigAddition);

        int Number(string key) => DataReader.GetValueFromData<int>(data.widgetData, key);
    }

    public virtual void BigSubtraction() => Subtract(_bigIncrement);

    public virtual void SmallSubtraction() => Subtract(_smallIncrement);

    public virtual void SmallAddition() => Add(_smallIncrement);

    public virtual void BigAddition() => Add(_bigIncrement);

    /// <summary>A value above the maximum comes down step by step.</summary>
    private void Subtract(int step) => SendNumber(Math.Max((long)NumberValue - step, _min));

    private void Add(int step) => SendNumber(Math.Min((long)NumberValue + step, _max));

    private void SendNumber(long number) => Send((int)Math.Clamp(number, int.MinValue, int.MaxValue));
}
