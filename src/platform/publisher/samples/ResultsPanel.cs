using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Stage;
using Stage.Text;

namespace Ormelle;

/// <summary>Shows results below its controls: row by row, or as one message.</summary>
public abstract class ResultsPanel : ScriptBehaviour
{
    private const float FirstRow = -700;
    private const float RowHeight = 75;

    /// <summary>The object with the text for messages.</summary>
    [Authored] private SceneObject? textResult;

    private readonly List<SceneObject> resultRows = [];

    /// <summary>The object that the rows hang on.</summary>
    protected abstract string ContentName { get; }

    protected void Close() => SceneObject.SetActive(false);

    protected void ShowMessage(string message)
    {
        RemoveRows();
        if (textResult is null) return;
        textResult.SetActive(true);
        textResult.Get<MeshText>()!.Text = message;
    }

    /// <summary>Takes away what is shown, also a message.</summary>
    protected void RemoveRows()
    {
        textResult?.SetActive(false);
        foreach (SceneObject row in resultRows) row.Destroy();
        resultRows.Clear();
    }

    /// <param name="texts">By the names of the row's texts.</param>
    protected SceneObject AddRow(params (string Name, object? Value)[] texts)
    {
        SceneObject row = Find("ResultRowTemplate").Copy(Find(ContentName).Transform);
        row.SetActive(true);
        ((RectTransform)row.Transform).AnchoredPosition = new Vector2(0, FirstRow - RowHeight * resultRows.Count);
        foreach ((string name, object? value) in texts) row.Transform.Find(name)!.SceneObject.Get<MeshText>()!.Text = $"{value}";
        resultRows.Add(row);
        return row;
    }

    /// <summary>The first object of that name below the panel, active or not.</summary>
    protected SceneObject Find(string name)
    {
        var all = new List<Transform>();
        SceneObject.GetAllBelow(all, includeInactive: true);
        return all.First(found => found.Name == name).SceneObject;
    }
}
