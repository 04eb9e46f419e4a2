using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows a chapter as a map of up to ten stages, with the story and the rewards of the selected stage and a button that starts its battle.
/// </summary>
public abstract partial class SelectStageBaseUIView : BeforeBattleUIView
{
    /// <summary>Text for a locked stage: the player must clear the stages before it, one after another.</summary>
    protected const string LaterStageConditionText = "手前のステージを順にクリアしてください";

    private const int STAGE_BUTTON_COUNT = 10;

    /// <summary>Total width of the margins at both ends of the map. Each has room for half a stage and an arrow.</summary>
    private const float TOTAL_MAP_MARGIN = 260;
    private const string CardPictureShader = "Sprites/SeparateAlpha Mip Bias Color By UnderClear";

    private SceneObject? storyMapParentObject;
    private Vector3 storyMapParentObjectOffset;
    private TweenAlpha? cardPictureTweenAlpha;
    private TweenAlpha? namesTweenAlpha;
    private UnitTextureData? cardPicture;
    private CardType? cardPictureType;

    protected SelectStageBaseUIView() => TemplatePathList.Add(GUITemplatePaths.STAGE_SELECTION_MAP);

    /// <summary>The displayed chapter. Must be set before <see cref="SetNewViewProps"/> is called.</summary>
    public CampaignData.Area Area { get; set; } = null!;

    /// <summary>Number of the selected stage on the map, from 1, or −1 to let the view select one.</summary>
    public int SelectStoryButtonId { get; set; } = -1;

    public override BeforeBattleCategory BeforeBattleCategory => BeforeBattleCategory.SingleStage;

    protected override string BaseLogName => $"{base.BaseLogName},{Area.AreaId},{Area.Name}";

    /// <summary>The stages that can be played. All others are locked.</summary>
    protected List<CampaignData.Stage> unlockStageList { get; set; } = [];

    /// <summary>Contains only the first locked stage. Empty if no stage is locked.</summary>
    protected List<CampaignData.Stage> nextStageList { get; set; } = [];

    /// <summary>The picture behind the stages.</summary>
    protected virtual string MapPictureName => "story_map";

    private CampaignData.Stage SelectedStage => Area.Stages[SelectStoryButtonId - 1];

    /// <summary>Adds the properties with which the view is created.</summary>
    public virtual void SetNewViewProps()
    {
        SetStageLists();
        var isDisabled = unlockStageList.Count == 0;
        if (SelectStoryButtonId == -1)
            SelectStoryButtonId = (isDisabled ? nextStageList : unlockStageList)[^1].subId + 1;
        else
            isDisabled = !unlockStageList.Contains(SelectedStage);
        foreach (var record in GetStoryMapGUIViewInfo())
            Properties.Add(record);
        Properties.Add(Button("Start_Button", () => SetUpBattle(SelectedStage), !isDisabled));
        Properties.Add(GetCostViewInfo());
        Properties.Add(Button("TeamButton", static () => new EditTeamUIAction(false, -1).Perform()));
        Properties.Add(Button("ConditionButton", GoToRequiredBuilding));
        Properties.Add(Button("MedalRewardButton", () => ChangeTab(RewardTab.Medal)));
        Properties.Add(Button("ClearTimeRewardButton", () => ChangeTab(RewardTab.ClearTime)));
        Properties.Add(OnlineFeatures.GetButton("ClearTimeRankingButton", _ => ShowClearTimeRanking()));
    }

    /// <summary>Shows the story, the rewards and other details of a stage.</summary>
    /// <param name="tab">The preferred tab, or null to let the view select one.</param>
    public void UpdateGUIViews(CampaignData.Stage stage, RewardTab? tab = null)
    {
        if (!RootObject.Exists())
            return;
        selectedRewardTab = CanShowClearTimes(stage) ? tab ?? GetFirstSelectRewardTab(stage) : RewardTab.Medal;
        UpdateProperties([
            .. GetStoryDisplayGUIViewInfo(stage), .. GetRewardResorceGUIViewInfo(stage), .. GetReleaseConditionLabelGUIViewInfo(stage),
            Picture("Map", Resources2.Load<Texture>("UI/UIResource/UIImages/" + MapPictureName, allowNull: true)),
        ]);
        CenteringMapPosition();
        UpdateBattleReward(stage);
    }

    /// <summary>Returns whether this is the first locked stage and the player hasn't won the previous one.</summary>
    public bool IsNeedBeforeStageClear(CampaignData.Stage stage) => unlockStageList.Count > 0 && nextStageList.Contains(stage)
        && !Player.StageResults.IsStageCleared(unlockStageList[^1].id);

    /// <summary>Sets <see cref="unlockStageList"/> and <see cref="nextStageList"/>.</summary>
    protected abstract void SetStageLists();

    /// <summary>Returns a text that explains why a stage is locked.</summary>
    protected abstract string GetReleaseConditionText(CampaignData.Stage stage);

    /// <summary>Returns whether the player can fulfil a locked stage's condition in his town.</summary>
    protected virtual bool CanGoToRequiredBuilding(CampaignData.Stage stage) => false;

    /// <summary>Takes the player to the building, or to the shop, with which he can fulfil the stage's condition.</summary>
    protected virtual void GoToRequiredBuilding()
    {
    }

    protected abstract IEnumerable<GUIInfo> GetStoryDisplayGUIViewInfo(CampaignData.Stage stage);

    protected override void OnCreated()
    {
        base.OnCreated();
        CenteringMapPosition();
        UpdateGUIViews(SelectedStage, FirstTab);
    }

    protected override void OnReturn()
    {
        base.OnReturn();
        UpdateProperty(GetCostViewInfo());
    }

    protected override void OnDestroyed()
    {
        cardPicture?.Destroy();
        cardPicture = null;
        if (!IsMoveBattle && GameLogicComponent is { IsCreatedField: false, IsPrebattleMode: false } session)
            session.SingleStageInfo = null;
        base.OnDestroyed();
    }

    protected IEnumerable<GUIInfo> GetStoryMapGUIViewInfo()
    {
        for (var n = 1; n <= STAGE_BUTTON_COUNT; n++)
        {
            var number = n;
            CampaignData.Stage? stage = n <= Area.Stages.Count ? Area.Stages[n - 1] : null;
            var (exists, isUnlocked, isSelected) = (stage != null, stage != null && unlockStageList.Contains(stage.Value), n == SelectStoryButtonId);
            if (RootObject.Exists())
                ClearEvents("Story" + n);
            yield return new GUIControllerInfo { Name = "Story" + n, Visible = exists, ClickEvent = _ => ChangeSelectedStage(number) };
            yield return new GUIViewInfo { Name = "Button" + n, Visible = exists, SpriteName = GetButtonSprite(isUnlocked, isSelected) };
            yield return Picture("Story_Line" + n, isUnlocked ? "story_line" : "story_line_disable", exists && n != 1);
            var stars = exists ? Player.StageResults.GetResult(stage!.Value.id).stars : 0;
            yield return new GUIViewInfo { Name = "Story_medal" + n, Visible = isUnlocked, SpriteName = "story_medal_" + stars };
            yield return Visible("Story_Icon_Selected" + n, exists && isSelected);
            yield return Visible("Story_Icon_Lock" + n, exists && !isUnlocked);
        }
    }

    /// <summary>Selects a stage on the map and shows its details.</summary>
    /// <param name="nextId">The number of the stage on the map, from 1.</param>
    protected void ChangeSelectedStage(int nextId)
    {
        var stage = Area.Stages[nextId - 1];
        var isUnlocked = unlockStageList.Contains(stage);
        var previousNumber = SelectStoryButtonId;
        var wasUnlocked = previousNumber > Area.Stages.Count || unlockStageList.Contains(Area.Stages[previousNumber - 1]);
        UpdateProperties([
            new GUIViewInfo { Name = "Button" + previousNumber, SpriteName = GetButtonSprite(wasUnlocked, false) },
            Visible("Story_Icon_Selected" + previousNumber, false),
            new GUIViewInfo { Name = "Button" + nextId, SpriteName = GetButtonSprite(isUnlocked, true) },
            Visible("Story_Icon_Selected" + nextId, true),
            new GUIControllerInfo { Name = "Start_Button", Enabled = isUnlocked },
        ]);
        if (isUnlocked)
        {
            RestartTween(ref cardPictureTweenAlpha, "StoryCardPicture");
            RestartTween(ref namesTweenAlpha, "Names");
        }
        SelectStoryButtonId = nextId;
        UpdateGUIViews(stage);
    }

    /// <summary>Returns the large picture of a card, whose lower part is faded out. Hides the picture if the type is null.</summary>
    protected GUIViewInfo GetCardPictureViewInfo(CardType? type)
    {
        if (type == null)
            return Visible("StoryCardPicture", false);
        if (cardPictureType != type)
        {
            cardPicture?.Destroy();
            (cardPictureType, cardPicture) = (type, UnitTextureManager.Instance.GetUnitTextureData(type));
            if (cardPicture.AlphaMaskMaterial is { } material)
            {
                material.Shader = new Material(CardPictureShader).Shader;
                // Invisible in the lowest 27 % of the height, fully visible from 35 % on.
                material.SetFloat("_AlphaStart", 0.27f);
                material.SetFloat("_AlphaEnd", 0.35f);
            }
        }
        return Picture("StoryCardPicture", cardPicture, isVisible: true);
    }

    private IEnumerable<GUIInfo> GetReleaseConditionLabelGUIViewInfo(CampaignData.Stage stage)
    {
        var isUnlocked = unlockStageList.Contains(stage);
        yield return Text("RewardNoTab_Label", isUnlocked ? "獲得可能報酬" : "開放条件");
        yield return Text("ReleaseConditionLabel", isUnlocked ? null : GetReleaseConditionText(stage), !isUnlocked);
        yield return Visible("ConditionButton", !isUnlocked && CanGoToRequiredBuilding(stage));
    }

    private GUIViewInfo GetCostViewInfo() => Text("CostLabel", UIUtils.ToAmount(Player.GetBattleCost()));

    private static string GetButtonSprite(bool isUnlocked, bool isSelected)
        => !isUnlocked ? "story_button_disable" : isSelected ? "story_button_active" : "story_button";

    private void RestartTween(ref TweenAlpha? tween, string name)
    {
        if (!tween.Exists())
            tween = RootObject!.GetComponentInNamedChild<TweenAlpha>(name, includeInactive: true);
        if (tween == null)
            return;
        tween.ResetToBeginning();
        tween.Enabled = true;
    }

    /// <summary>Centres the used part of the map, and scales it down if it doesn't fit.</summary>
    private void CenteringMapPosition()
    {
        if (!storyMapParentObject.Exists())
            storyMapParentObject = RootObject!.FindInChildren("StoryMapParent", includeInactive: true)!;
        var map = storyMapParentObject.Transform;
        map.LocalPosition -= storyMapParentObjectOffset;
        var last = storyMapParentObject.FindInChildren("Story" + Area.Stages.Count, includeInactive: true)!;
        var length = last.Transform.LocalPosition.X - map.LocalPosition.X;
        var availableLength = storyMapParentObject.GetComponentInParent<InterfaceRoot>()?.Size.X - TOTAL_MAP_MARGIN ?? length;
        var scale = Math.Min(1, availableLength / Math.Max(length, 1));
        map.LocalScale = new Vector3(scale);
        storyMapParentObjectOffset = new Vector3(-length * scale * 0.5f, 0, 0);
        map.LocalPosition += storyMapParentObjectOffset;
    }
}
