using CV.Praxel;

namespace CV.Hub.UI;

/// <summary>The catalog page.</summary>
public class ListingsDialog : TitleDialog;
