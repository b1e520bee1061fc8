/*
 * Closes the generic modified-value definition over long and adds no members.
 */
namespace CV.Ivra;

public class ProtoModifiedLong : ProtoModifiedValue<long>;
