using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the details of a card: its values, progress and side story. The player can lock his own cards here.</summary>
public class CardDetailsUIAction : GUISharedViewAction<CardDetailsUIView>
{
    /// <summary>Clear time of the stages that <see cref="UnlockSideStories"/> marks as cleared, in frames.</summary>
    private const int ArbitraryClearTime = 500;

    private readonly Card card;
    private readonly CampaignData.Area? area;
    private readonly Player? generalPassivePlayer;
    private readonly Team? generalPassiveTeam;
    private readonly bool previewMode;

    /// <param name="generalPassivePlayer">The player whose generals improve the values; null for values without these bonuses.</param>
    /// <param name="generalPassiveTeam">The team whose general adds further bonuses; null for none.</param>
    /// <param name="previewMode">Whether the card is a sample, for example of a prize, instead of one that the player owns.</param>
    public CardDetailsUIAction(Card card, Player? generalPassivePlayer, Team? generalPassiveTeam, bool previewMode)
    {
        (this.card, area, this.previewMode) = (card, SideStoryData.GetAreaOf(card.Type), previewMode);
        (this.generalPassivePlayer, this.generalPassiveTeam) = (generalPassivePlayer, generalPassiveTeam);
        OnClick("VoiceButton", () => SoundManager.PlayUnitSE(card.Type, UnitSEType.DetailsVoice, null));
        OnClick("ZoomButton", () => View.ShowFullScreenCard(-1));
        Properties.Add(new GUIControllerInfo
        {
            Name = "LockButton", Visible = Player.Cards.Exists(own => own.Id == card.Id), ClickEvent = _ => ChangeLock(),
        });
        Properties.Add(new GUIControllerInfo
        {
            Name = "CardAbilityButton", Visible = !previewMode && card.CardAbility.IsAvailable,
            ClickEvent = _ => new CardAbilityUIAction(card, generalPassivePlayer, generalPassiveTeam).Perform(),
        });
        OnClick("FullScreenCard", View.HideFullScreenCard);
        Properties.Add(new GUIControllerInfo { Name = "SubStoryButton", ClickEvent = OnClickedArea });
        Properties.Add(new GUIControllerInfo
        {
            Name = "NeedEvolutionMaterialsButton", Enabled = !card.Type.IsFinalEvolution() && !previewMode,
            ClickEvent = _ => new NeedEvolutionMaterialsInfoUIAction(card).Perform(),
        });
        OnClick("PlatoonStatusButton", () => ChangeStatusButton(CardDetailsUIView.UnitInfomationType.PlatoonPotential));
        OnClick("UnitStatusButton", () => ChangeStatusButton(CardDetailsUIView.UnitInfomationType.UnitPotential));
        OnClick("CharacterStatusButton", () => ChangeStatusButton(CardDetailsUIView.UnitInfomationType.CharacterPotential));
        for (var i = 1; i <= CardDetailsUIView.MAX_EVOLUTION_STAGE_COUNT; i++)
        {
            var level = i;
            OnClick("CardTypeFullScreenButton" + level, () =>
            {
                if (!previewMode)
                    View.ShowFullScreenCard(level);
            });
        }
        if (GameEnvironment.GetVokSettings().EnableStoryAll && !GameLogicComponent.UseNetwork())
            UnlockSideStories();
    }

    public void ChangeStatusButton(CardDetailsUIView.UnitInfomationType type) => View.ChangeStatusView(type);

    protected override void OnPerform(SceneObject? sender)
    {
        View.WindowTitle = card.Type.Name ?? "";
        View.Create();
        View.UpdateInfo(card.Type, card.Level, card, generalPassivePlayer, generalPassiveTeam, previewMode);
        ChangeStatusButton(CardDetailsUIView.UnitInfomationType.PlatoonPotential);
    }

    /// <summary>Unlocks all side stories, for development. The change is permanent.</summary>
    private void UnlockSideStories()
    {
        DebugLog.Log("オフラインモードなので外伝を全て解放します。");
        Player.GotCardTypeIdList = [.. Master<CardType>.GetList().Select(static type => type.Id)];
        foreach (var stage in SideStoryData.Instance.Areas.SelectMany(static area => area.Stages))
            Player.StageResults.UpdateResult(stage.id, new(CampaignData.STARS_PER_STAGE, ArbitraryClearTime), TimeService.GetCurrentServerTime());
    }

    private void ChangeLock()
    {
        GameLogicComponent.ExecutePlayerCommand(new ChangeCardLockCommand { TargetLockCardId = card.Id });
        View.SetLockButtonSprite();
    }

    private void OnClickedArea(VKUIElementComponent sender)
    {
        if (area != null)
            GameLogicComponent.GuaranteeCampaignDataAndExecute(() => new SelectSideStoryStageUIAction(area, Player.GotCardTypeIdList, card).Perform(sender.SceneObject));
    }
}
