namespace CV.Ivra;

public abstract class ProtoBreakIf : ProtoBase;
