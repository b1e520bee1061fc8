using Stage;

namespace CV.Hub.UI;

/// <summary>Marks the place for test input in content. It does nothing by itself.</summary>
public class HubDebugInput : ScriptBehaviour;
