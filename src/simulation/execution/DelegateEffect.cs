using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>Code in the place of a statement. It can't be stored.</summary>
public class DelegateEffect(Action<IScriptInspectable?>? action) : Effect
{
    public override void Execute(IScriptInspectable? context) => action?.Invoke(context);
}

/// <summary>
/// Makes effects of callbacks. Their arguments are the members of those names in the scope where the effect runs, or the zero value of the
/// type where there is none that converts.
/// </summary>
public static class DelegateEffectExtensions
{
    public static DelegateEffect ToEffect(this Action? action) => new(_ => action?.Invoke());

    public static DelegateEffect ToEffect<T1>(this Action<T1>? action, string a1) => new(c => action?.Invoke(c.ScriptGetAs<T1>(a1)!));

    public static DelegateEffect ToEffect<T1, T2>(this Action<T1, T2>? action, string a1, string a2) =>
        new(c => action?.Invoke(c.ScriptGetAs<T1>(a1)!, c.ScriptGetAs<T2>(a2)!));

    public static DelegateEffect ToEffect<T1, T2, T3>(this Action<T1, T2, T3>? action, string a1, string a2, string a3) =>
        new(c => action?.Invoke(c.ScriptGetAs<T1>(a1)!, c.ScriptGetAs<T2>(a2)!, c.ScriptGetAs<T3>(a3)!));

    public static DelegateEffect ToEffect<T1, T2, T3, T4>(
        this Action<T1, T2, T3, T4>? action, string a1, string a2, string a3, string a4) =>
        new(c => action?.Invoke(
            c.ScriptGetAs<T1>(a1)!, c.ScriptGetAs<T2>(a2)!, c.ScriptGetAs<T3>(a3)!, c.ScriptGetAs<T4>(a4)!));

    public static DelegateEffect ToEffect<T1, T2, T3, T4, T5>(
        this Action<T1, T2, T3, T4, T5>? action, string a1, string a2, string a3, string a4, string a5) =>
        new(c => action?.Invoke(
            c.ScriptGetAs<T1>(a1)!, c.ScriptGetAs<T2>(a2)!, c.ScriptGetAs<T3>(a3)!, c.ScriptGetAs<T4>(a4)!, c.ScriptGetAs<T5>(a5)!));
}
