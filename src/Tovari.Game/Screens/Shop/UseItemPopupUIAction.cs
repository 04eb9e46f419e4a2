using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>Describes what an item does, and uses it.</summary>
public class UseItemPopupUIAction : GUISharedViewAction<UseItemPopupUIView>
{
    private readonly Item item;

    public UseItemPopupUIAction(Item item)
    {
        this.item = item;
        View.WindowTitle = UIUtils.ToUseTitle(item);
        OnClick("CancelButton", View.Close);
        Properties.Add(Button("OkButton", Use, item.Any));
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.UpdateInfo(item);
    }

    private void Use()
    {
        // Closes the popup first, because a second tap would use another item.
        View.Close();
        GameLogicComponent.ExecutePlayerCommand(new UseItemCommand(item.CategoryType, item.TypeId));
        // Discards the opponents found so far, because their rewards don't include the item's bonus.
        GameLogicComponent.BattleTargetInfos = null;
        GameLogicComponent.ReturnToBuildMode(false, () => new NotificationLabelUIAction(item.DisplayName + "を使用しました", Color.White).Perform());
    }
}

public class UseItemPopupUIView : GUIPopupView
{
    public UseItemPopupUIView() => TemplatePathList.Add(GUITemplatePaths.USE_ITEM_PUPUP);

    public void UpdateInfo(Item item) => UpdateProperties([
        Text("DescriptionLabel", "\u3000 " + UIUtils.ToUseDescription(item)),
        Text("CountLabel", item.Number + "個"),
        Text("CautionLabel", UIUtils.ToUseCaution(item)),
        Picture("ItemIcon", UIUtils.GetFontIconName(item)),
    ]);
}
