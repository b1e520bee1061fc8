/*
 * Defines the editor elements that can hold others, told apart by class and script names alone.
 * Several names can lead to one class: "horizontal" and "vertical" both belong to ProtoPanel.
 * ProtoName isn't inherited, so a new container needs its own.
 */
using System.Collections.Generic;

namespace CV.Ivra.Editor;

public abstract class ProtoVisualElementContainer : ProtoVisualElement
{
    /// <summary>For story tools. It isn't stored.</summary>
    public List<IExecutable>? ImplicitChildren;
}

[ProtoName("panel", "horizontal", "vertical")]
public class ProtoPanel : ProtoVisualElementContainer;

[ProtoName("box", "horizontal_box", "vertical_box")]
public class ProtoBox : ProtoVisualElementContainer;

[ProtoName("help_box")]
public class ProtoHelpBox : ProtoVisualElementContainer;

[ProtoName("toolbar")]
public class ProtoToolbar : ProtoVisualElementContainer;

[ProtoName("scroll_view")]
public class ProtoScrollView : ProtoVisualElementContainer;

[ProtoName("foldout")]
public class ProtoFoldout : ProtoVisualElementContainer;
