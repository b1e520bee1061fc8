namespace CV.Ivra;

/// <summary>The definition of a value of any type.</summary>
public class ProtoVarValue : ProtoStoredOrCalculatedValue;
