using Stage;

namespace CV.Hub.UI;

/// <summary>Marks the place for test input in content. It does nothing by itself. Offered to developers' scenes.</summary>
public class HubDebugInput : ScriptBehaviour;
