namespace CV.Core.Extensions;

/// <summary>A test that gets the element's own slot and may change it.</summary>
public delegate bool PredicateByRef<P1>(ref P1 param1);

/// <summary>The same with a state of the caller, which comes first.</summary>
public delegate bool PredicateByRef<P1, P2>(ref P1 param1, ref P2 param2);
