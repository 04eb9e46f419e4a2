using Tovari.Engine;

namespace Tovari;

/// <summary>Opens a character's side story. Each further stage requires a victory in the previous one and a further evolution of his card.</summary>
public class SelectSideStoryStageUIAction : GUISharedViewAction<SelectSideStoryStageUIView>
{
    public SelectSideStoryStageUIAction(CampaignData.Area area, List<int> gotCardIdList, Card? selectedCard)
    {
        (View.Area, View.GotCardIdList, View.SelectedCard) = (area, gotCardIdList, selectedCard);
        View.SetNewViewProps();
    }
}

public class SelectSideStoryStageUIView : SelectStageBaseUIView
{
    /// <summary>In characters. If a card's name is longer, its nickname and short name are displayed instead.</summary>
    private const int MAX_NAME_LENGTH = 13;

    /// <summary>The card from whose details the player opened this map, or null. Going back leads to these details.</summary>
    public Card? SelectedCard { get; set; }

    /// <summary>The type ids of all cards that the player has ever had.</summary>
    public List<int> GotCardIdList { get; set; } = [];

    public override BeforeBattleCategory BeforeBattleCategory => BeforeBattleCategory.SideStage;

    public static string GetDisplayAreaName(CardType cardType, bool allowMultiLine)
        => cardType.Name!.Length <= MAX_NAME_LENGTH ? cardType.Name : cardType.NickName + (allowMultiLine ? "\n" : " ") + cardType.NameShort;

    public override void SetNewViewProps()
    {
        base.SetNewViewProps();
        Properties.Add(Visible("Arrows", false));
    }

    protected override void CreateHeader()
    {
        base.CreateHeader();
        UpdateProperties([
            Text("SingleLabel", UIStrings.Get("battle_text_6")),
            Button("ButtonSingle", static () => SelectSideStoryAreaUIAction.Open()),
        ]);
    }

    protected override void SetStageLists()
    {
        unlockStageList = Player.StageResults.GetUnlockStageListForSideStoryStage(Area, GotCardIdList);
        nextStageList = [.. Area.Stages.Skip(unlockStageList.Count).Take(1)];
    }

    protected override IEnumerable<GUIInfo> GetStoryDisplayGUIViewInfo(CampaignData.Stage stage)
    {
        var (type, isUnlocked) = (GetCardType(stage), unlockStageList.Contains(stage));
        yield return GetCardPictureViewInfo(isUnlocked ? type : null);
        yield return Text("StoryMainName", GetDisplayAreaName(type, allowMultiLine: true));
        yield return Text("StoryName", isUnlocked ? stage.name : "？？？");
        yield return Text("AdviceLabel", SideStageAdvice.GetAdviceText(stage.id), isUnlocked);
    }

    // The first locked stage requires a victory in the last unlocked one and the next evolution of the character's card.
    protected override string GetReleaseConditionText(CampaignData.Stage stage) => IsNeedBeforeStageClear(stage)
        ? $"{unlockStageList[^1].subId + 1}話のステージをクリアしてください"
        : nextStageList.Contains(stage) && unlockStageList.Count > 0 ? GetCardType(unlockStageList[^1]).Name + "の練度が不足しています" : LaterStageConditionText;

    protected override CampaignData.PlaySingleStageInfo GetPlaySingleStageInfo(CampaignData.Stage stage)
    {
        var info = base.GetPlaySingleStageInfo(stage);
        (info.GotCardIdList, info.SelectedCard) = (GotCardIdList, SelectedCard);
        return info;
    }

    protected override void SetUpBattleInternal(CampaignData.Stage stage)
    {
        if (!Player.OpenedSideStageIdList.Contains(stage.id))
        {
            Player.OpenedSideStageIdList.Add(stage.id);
            GameLogicComponent.ExecutePlayerService(new UpdateOpenedSideStageCommand([stage.id]));
        }
        base.SetUpBattleInternal(stage);
    }

    private CardType GetCardType(CampaignData.Stage stage) => SideStoryData.GetCardType(Area, stage);
}
