/*
 * Gets all its behaviour from the generic base, storing plain content in a VarValue<bool>.
 */
namespace CV.Ivra;

public class ProtoBoolValue : ProtoNonClampedValue<bool, VarValue<bool>>;
