using System;
using System.Collections.Generic;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>A thing in the scene that scripts act on. Without an animator, its parameters read as zero and take nothing.</summary>
public class ScriptableUXObject : UXObject
{
    public static new ScriptableUXObject Create(
        UXManager? manager_, UXObject? parent_, ProtoUX? proto_, ScriptedObject? scriptedObject_, Dictionary<string, object?>? params_) =>
        throw new NotSupportedException("ScriptableUXObject.Create is missing");

    public bool GetBool(string param_) => false;

    public float GetFloat(string param_) => 0;

    public int GetInteger(string param_) => 0;

    /// <param name="value_">False resets the trigger.</param>
    public virtual void SetTrigger(string param_, bool value_)
    {
    }

    public virtual void SetBool(string param_, bool value_)
    {
    }

    public virtual void SetFloat(string param_, float value_)
    {
    }

    public virtual void SetInteger(string param_, int value_)
    {
    }
}
