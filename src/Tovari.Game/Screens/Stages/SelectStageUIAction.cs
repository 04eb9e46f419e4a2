using Tovari.Engine;

namespace Tovari;

/// <summary>Opens a chapter of the main story.</summary>
public class SelectStageUIAction : GUISharedViewAction<SelectStageUIView>
{
    public SelectStageUIAction(CampaignData.Area area)
    {
        View.Area = area;
        View.SetNewViewProps();
    }

    public SelectStageUIAction(int stageId)
    {
        View.Area = SinglePlayerData.Instance.GetAreaByStageId(stageId);
        View.SelectStoryButtonId = SinglePlayerData.Instance.GetStageById(stageId).subId + 1;
        View.SetNewViewProps();
    }

    /// <summary>Opens the latest chapter that the player has reached.</summary>
    public SelectStageUIAction() : this(Player.Instance!.StageResults.GetShowAreaList(SinglePlayerData.Instance, true)[^1])
    {
    }
}

public class SelectStageUIView : SelectStageBaseUIView
{
    /// <summary>The card that represents stages without a card of their own.</summary>
    private const int DEFAULT_CARD_TYPE_ID = 4001604;

    private VKUIButtonComponent? touchTarget;

    /// <summary>Returns the card whose picture represents the stage, or a default card if the stage has none.</summary>
    internal static CardType GetCardType(CampaignData.Stage stage)
        => Master<CardType>.GetOrDefault(SinglePlayerData.GetCampaignByStageId(stage.id)!.RewardCardTypeId) ?? Master<CardType>.Get(DEFAULT_CARD_TYPE_ID);

    public override void SetNewViewProps()
    {
        base.SetNewViewProps();
        Properties.Add(Button("ArrowLeft", () => ArrowClickEvent(-1)));
        Properties.Add(Button("ArrowRight", () => ArrowClickEvent(1)));
        foreach (var record in GetArrowVisibleGUIViewInfo())
            Properties.Add(record);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        touchTarget = RootObject!.GetComponentInNamedChild<VKUIButtonComponent>("TouchTarget", includeInactive: true)!;
        touchTarget.FlickEvent += OnSlide;
    }

    protected override void CreateHeader()
    {
        base.CreateHeader();
        UpdateProperties([
            Text("SingleLabel", UIStrings.Get("battle_text_5")),
            Button("ButtonSingle", static () => new SelectAreaUIAction().Perform()),
        ]);
    }

    /// <summary>Unlocks the cleared stages and the one after them. If the player lacks the buildings for that one, it stays locked.</summary>
    protected override void SetStageLists()
    {
        var results = Player.StageResults;
        var visibleStages = results.GetShowStageListForSingleStage(Area);
        // A stage that has been won stays unlocked, even if the player no longer fulfils its condition.
        if (results.IsStageCleared(visibleStages[^1].id) || IsReleaseByStage(visibleStages[^1]))
        {
            (unlockStageList, nextStageList) = (visibleStages, [.. Area.Stages.Skip(visibleStages.Count).Take(1)]);
            return;
        }
        nextStageList = [visibleStages[^1]];
        visibleStages.RemoveAt(visibleStages.Count - 1);
        unlockStageList = visibleStages;
    }

    protected override string MapPictureName => "story_map_" + Area.AreaId;

    protected override IEnumerable<GUIInfo> GetStoryDisplayGUIViewInfo(CampaignData.Stage stage)
    {
        var isUnlocked = unlockStageList.Contains(stage);
        yield return GetCardPictureViewInfo(isUnlocked ? GetCardType(stage) : null);
        yield return Text("StoryMainName", Area.Name);
        yield return Text("StoryName", isUnlocked ? stage.name : "？？？");
    }

    protected override string GetReleaseConditionText(CampaignData.Stage stage)
    {
        var victoryCondition = IsNeedBeforeStageClear(stage) ? "前のステージをクリアしてください" : nextStageList.Contains(stage) ? "" : LaterStageConditionText;
        return $"{victoryCondition}\n{GetNeededBuildingsText(stage)}".Trim();
    }

    /// <summary>Returns a text about the buildings that a stage requires, or an empty text if none are missing.</summary>
    private static string GetNeededBuildingsText(CampaignData.Stage stage)
    {
        if (SinglePlayerData.GetCampaignByStageId(stage.id)?.ReleaseCondition is not { BuildingType: { } building } condition || condition.CheckCondition(Player.Instance!))
            return "";
        if (building == VKBuildingType.Castle)
            return $"城をレベル{condition.Level}に改良してください";
        // Japanese has a separate counting word for numbers below 10.
        var countingWord = condition.ConstructionNum < 10 ? "つ" : "個";
        return $"レベル{condition.Level}の{NameUtils.GetDisplayName(building)}を{condition.ConstructionNum}{countingWord}街に建築してください\n"
            + $"(あと{condition.GetRemainingNeedCount(Player.Instance!)}{countingWord}必要です)";
    }

    protected override bool CanGoToRequiredBuilding(CampaignData.Stage stage)
        => !IsNeedBeforeStageClear(stage) && nextStageList.Contains(stage) && SinglePlayerData.GetCampaignByStageId(stage.id)?.ReleaseCondition is { BuildingType: not null };

    protected override void GoToRequiredBuilding()
    {
        var (session, player) = (GameLogicComponent, Player);
        GUIView.CloseByPredicate(static view => view is GUIWindowedView, destroyImmediate: true);
        // After a battle, the town must be loaded again first.
        session.StartCoroutine(SessionRoutines.WaitUntil(() => session.IsCreatedField && !Loader.IsLoading, () => NaviSystem.GoToBuildingForStory(player)));
    }

    /// <summary>Returns whether the player has the buildings that the stage requires.</summary>
    private static bool IsReleaseByStage(CampaignData.Stage stage)
        => SinglePlayerData.GetCampaignByStageId(stage.id)?.ReleaseCondition?.CheckCondition(Player.Instance!) != false;

    /// <summary>Returns whether the player has reached the next (1) or previous (−1) chapter.</summary>
    private bool IsFindArea(int jumpValue)
        => Player.StageResults.GetShowAreaList(SinglePlayerData.Instance, true).Exists(area => area.AreaId == Area.AreaId + jumpValue);

    /// <summary>Shows the next (1) or previous (−1) chapter.</summary>
    private void ArrowClickEvent(int jumpValue)
    {
        Area = SinglePlayerData.Instance.GetAreaById(Area.AreaId + jumpValue);
        SetStageLists();
        SelectStoryButtonId = (unlockStageList.Count > 0 ? unlockStageList : nextStageList)[^1].subId + 1;
        UpdateProperties([.. GetStoryMapGUIViewInfo(), .. GetArrowVisibleGUIViewInfo()]);
        ChangeSelectedStage(SelectStoryButtonId);
    }

    /// <summary>Called when the player flicks the map. A flick to the left opens the next chapter.</summary>
    private void OnSlide(VKUIElementComponent element, FlickDirection direction)
    {
        var offset = direction switch { FlickDirection.LEFT => 1, FlickDirection.RIGHT => -1, _ => 0 };
        if (offset == 0 || !IsFindArea(offset))
            return;
        SoundManager.PlayCommonSE(SEClips.Touch);
        ArrowClickEvent(offset);
    }

    private IEnumerable<GUIInfo> GetArrowVisibleGUIViewInfo() => [
        Visible("ArrowLeftSprite", IsFindArea(-1)),
        Visible("ArrowRightSprite", IsFindArea(1)),
    ];
}
