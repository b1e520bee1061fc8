/*
 * Gets all its behaviour from the generic base, storing FVector3 content in a ScriptVector3.
 */
using CV.Core;

namespace CV.Ivra;

public class ProtoVec3Value : ProtoNonClampedValue<FVector3, ScriptVector3>;
