/*
 * Carries the id that a failed lookup asked for, which the message leaves out.
 */
using System;

namespace CV.Ivra;

public class ProtoNotFoundException(int protoID, Exception? inner = null) : Exception("Proto not found", inner)
{
    public int ProtoID { get; } = protoID;
}
