/*
 * Gets all its behaviour from the generic base, storing FVector2 content in a ScriptVector2.
 */
using CV.Core;

namespace CV.Ivra;

public class ProtoVec2Value : ProtoNonClampedValue<FVector2, ScriptVector2>;
