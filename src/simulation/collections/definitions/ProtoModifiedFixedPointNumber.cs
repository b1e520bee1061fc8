/*
 * Closes the generic modified-value definition over FixedPointNumber and adds no members.
 */
using CV.Core;

namespace CV.Ivra;

public class ProtoModifiedFixedPointNumber : ProtoModifiedValue<FixedPointNumber>;
