using CV.Core;

namespace CV.Ivra;

public class ScriptVector3 : VarValue<FVector3>;
