using Tovari.Engine;

namespace Tovari;

/// <summary>Lists the opponents that were found. A tap starts the battle.</summary>
/// <param name="processElem">Fills an element.</param>
public class BattlePlayerSelecterSubview(
    SelectBattlePlayerUIView view, SceneObject? parent, Action<VKUIDragPanelContentComponent> processElem, string elementPrefabPath)
    : GUIScrollSubviewPerPage(view, parent)
{
    public void CreateItems()
    {
        Clear();
        CreateElements();
        ResetPosition();
    }

    protected override void GenerateElements()
    {
        // CreateItems adds the elements when the opponents are known.
    }

    private void CreateElements()
    {
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(elementPrefabPath);
        var infos = view.BattleTargetInfos ?? [];
        for (var i = 0; i < infos.Count; i++)
        {
            var info = infos[i];
            var item = View.AddChild(ContentObject!, template);
            item.Name = "PlayerItem" + i;
            var (element, button) = (item.GetComponent<VKUIDragPanelContentComponent>()!, item.GetComponentInChildren<VKUIButtonComponent>()!);
            element.Index = button.Index = i;
            // The button of a town that the player has already entered looks disabled, but a tap shows why.
            (button.IsEnabled, button.CallDisableButtonEvent) = (info.Available, true);
            button.ClickEvent += _ => OnClickEvent(info);
            processElem(element);
            AddChild(element);
        }
        // Stored so that this list can be opened again.
        GameLogicComponent.BattleTargetInfos = view.BattleTargetInfos;
    }

    private void OnClickEvent(BattleTargetInfo info)
    {
        if (!info.Available)
        {
            new NotificationLabelUIAction("一度入った街へは入れません!", UIUtils.WARNING_COLOR).Perform();
            return;
        }
        AttackMenuUIAction.CheckOrCreate(Player, ContentObject, () =>
        {
            if (GameLogicComponent.UseNetwork())
                BattleStart(info.UserId, () => info.Available = false);
            else
            {
                info.Available = false;
                OnClickLocalEvent(info);
            }
        }, null, ignoreCost: false);
    }

    private void BattleStart(long userId, Action onSuccess)
        => GameLogicComponent.WhenOpponentIsFound(GameLogicComponent.ExecuteBattleService(new RequestBattleStartCommand(userId)), details =>
        {
            onSuccess();
            SetUpBattle(details);
        });

    /// <summary>Starts a battle against a prepared town, which replaces another player's town when there is no server.</summary>
    private void OnClickLocalEvent(BattleTargetInfo info)
    {
        GameLogicComponent.TargetUser = 0;
        var town = GameLogicComponent.LoadFreeBattleTown(FreeBattleTown.FromId(info.UserId));
        SetUpBattle(new BattleTargetDetails(
            town, GameEnvironment.GetVokSettings().NextBattleSeed, TimeService.UtcNow, view.DisplayTime, null, info.MedalRewards, null));
    }

    private void SetUpBattle(BattleTargetDetails details)
    {
        GameLogicComponent.SetBattleData(details);
        BeforeBattleUIView.IsMoveBattle = true;
        GameLogicComponent.SetupBattle(BattleMode.Multi, isRevenge: false);
    }
}
