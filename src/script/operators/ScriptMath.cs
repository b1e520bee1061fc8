namespace CV.Core;

/// <summary>The operator tables of the script language.</summary>
public static partial class ScriptMath
{
    public static readonly InFixOperator<object?> Add = new("+");
    public static readonly InFixOperator<object?> Sub = new("-");
    public static readonly InFixOperator<object?> Mul = new("*");
    public static readonly InFixOperator<object?> Div = new("/");
    public static readonly InFixOperator<object?> Mod = new("%");
    public static readonly InFixOperator<object?> Pow = new("^");
    public static readonly InFixOperator<int> Compare = new("<=>", static rule => (a, b) => -rule(b, a));
    public static readonly InFixOperator<bool> EqualTo = new("==");
}
