using CV.Core;

namespace CV.Ivra;

public class ScriptVector2 : VarValue<FVector2>;
