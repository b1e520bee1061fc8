/*
 * Gets all its behaviour from the generic base, with long as content.
 */
namespace CV.Ivra;

public class ProtoIntValue : ProtoValue<long>;
