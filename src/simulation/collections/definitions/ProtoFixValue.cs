/*
 * Gets all its behaviour from the generic base, with FixedPointNumber as content.
 */
using CV.Core;

namespace CV.Ivra;

public class ProtoFixValue : ProtoValue<FixedPointNumber>;
