/*
 * Instantiates the prefab once per list entry and gives each instance its index, drag handler and
 * content, the last through the caller's callback.
 */
using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows one item for each element of a list. The caller fills the items.</summary>
public class BasicSelectorSubview(
    GUIViewNGUI view, SceneObject? parent, IList list, Action<VKUIDragPanelContentComponent, int> processElem, string elementPrefabPath)
    : GUIScrollSubviewPerPage(view, parent)
{
    protected override void GenerateElements()
    {
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(elementPrefabPath);
        for (var i = 0; i < list.Count; i++)
        {
            var item = View.AddChild(ContentObject!, template);
            item.Name = SelectAreaUIView.AREA_ELEMENT_NAME;
            var element = item.GetComponent<VKUIDragPanelContentComponent>()!;
            element.Index = i;
            AddChild(element);
            element.DragEvent += OnDrag;
            // Runs last, so the callback gets an element that already has its index and is
            // registered as a child.
            processElem(element, i);
        }
    }
}
