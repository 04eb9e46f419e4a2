using Tovari.Engine;

namespace Tovari;

/// <summary>Lists the kinds of materials that can be won in free battles, including locked ones.</summary>
/// <param name="playerLevel">Level of the player's castle, counted from 0.</param>
/// <param name="processElem">Fills a tile.</param>
public class EvolutionMaterialSelecterSubview(
    GUIViewNGUI view, SceneObject? parent, List<SelectEvolutionMaterialTypeStatus> elemList, int playerLevel,
    Action<VKUIDragPanelContentComponent, VKUIButtonComponent, SelectEvolutionMaterialTypeStatus> processElem, string elementPrefabPath)
    : GUIScrollSubviewPerPage(view, parent)
{
    public const string CHILD_NAME = "GeneratedItem";
    public const string CHILD_LOCK_NAME = "GeneratedItem_Lock";

    /// <summary>Refreshes the look of the buttons when another window no longer covers them.</summary>
    public void OnReturn() => ContentObject!.GetComponentsInChildren<VKUIButtonComponent>().ForEach(static button => button.IsEnabled = button.IsEnabled);

    protected override void GenerateElements()
    {
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(elementPrefabPath);
        for (var i = 0; i < elemList.Count; i++)
        {
            var isOpen = playerLevel >= elemList[i].ReleaseCastleLevel;
            var tile = View.AddChild(ContentObject!, template);
            tile.Name = isOpen ? CHILD_NAME : CHILD_LOCK_NAME;
            // Includes inactive buttons, because another window may cover this one when the server's answer arrives.
            var (element, button) = (tile.GetComponent<VKUIDragPanelContentComponent>()!, tile.GetComponentInChildren<VKUIButtonComponent>(includeInactive: true)!);
            element.Index = button.Index = i;
            button.IsEnabled = isOpen;
            AddChild(element);
            element.DragEvent += OnDrag;
            processElem(element, button, elemList[i]);
        }
    }
}
