using System;
using Stage;

namespace CV.Praxel;

/// <summary>What every dialog is.</summary>
public class DialogBase : ScriptBehaviour
{
    public virtual void Show() => SceneObject.SetActive(true);

    /// <param name="closing_">Whether it goes for good.</param>
    public virtual void Hide(bool closing_, Action? hiddenCallback_)
    {
        SceneObject.SetActive(false);
        hiddenCallback_?.Invoke();
    }
}
