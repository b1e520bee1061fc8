using CV.Praxel;

namespace Corvane.Kelvar.UI;

/// <summary>A page for messages. It does nothing by itself.</summary>
public class ToasterDialog : DialogBase;
