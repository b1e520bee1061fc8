using System.Collections.Generic;
using Stage.Text;

namespace Stage.UI;

/// <summary>One of several texts, chosen from a list that opens above everything and closes on a press outside of it.</summary>
public class ChoiceList : Control, IClickHandler
{
    [Authored]
    public List<string> Options { get; set; } = [];

    /// <summary>The place of the choice among the options.</summary>
    [Authored]
    public int Value
    {
        get => Read(field);
        set => Change(ref field, value);
    }

    /// <summary>The chosen option; empty where there is none.</summary>
    public string ChosenText => "";

    /// <summary>Shows the choice.</summary>
    [Authored]
    public MeshText? Caption { get; set; }

    /// <summary>What the list is made from: it is copied when the list opens. Its first toggle is copied for each option.</summary>
    [Authored]
    public RectTransform? ListTemplate { get; set; }

    public bool IsOpen => false;

    [Authored]
    public SceneEvent<int> OnChange { get; set; } = new();

    /// <summary>Takes away all options.</summary>
    public void Clear()
    {
    }

    public void Add(params IEnumerable<string> options)
    {
    }

    /// <summary>Changes the choice without an event.</summary>
    public void SetSilently(int value)
    {
    }

    public void Open()
    {
    }

    public void Close()
    {
    }

    public virtual void OnPointerClick(PointerData data)
    {
    }
}
