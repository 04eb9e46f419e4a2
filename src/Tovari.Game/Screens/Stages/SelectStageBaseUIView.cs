using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>One chapter as a map of up to ten stages, with what the chosen stage is about and gives, and the way into its battle.</summary>
public abstract partial class SelectStageBaseUIView : BeforeBattleUIView
{
    /// <summary>The condition of a stage behind the next one.</summary>
    protected const string LaterStage = "手前のステージを順にクリアしてください";

    private const int SLOT_COUNT = 10;

    /// <summary>Half a stage and an arrow at both ends.</summary>
    private const float MAP_EDGES = 260;
    private const string CardPictureShader = "Sprites/SeparateAlpha Mip Bias Color By UnderClear";

    private SceneObject? storyMapParentObject;
    private Vector3 storyMapParentObjectOffset;
    private TweenAlpha? cardPictureTweenAlpha;
    private TweenAlpha? namesTweenAlpha;
    private UnitTextureData? cardPicture;
    private CardType? cardPictureType;

    protected SelectStageBaseUIView() => TemplatePathList.Add(GUITemplatePaths.STAGE_SELECTION_MAP);

    /// <summary>Set by the action that opens the view, before <see cref="SetNewViewProps"/>.</summary>
    public CampaignData.Area Area { get; set; } = null!;

    /// <summary>The chosen stage's place on the map, from 1; -1 leaves the choice to the view.</summary>
    public int SelectStoryButtonId { get; set; } = -1;

    public override BeforeBattleCategory BeforeBattleCategory => BeforeBattleCategory.SingleStage;

    protected override string BaseLogName => $"{base.BaseLogName},{Area.AreaId},{Area.Name}";

    /// <summary>The stages that can be played. All others are locked.</summary>
    protected List<CampaignData.Stage> unlockStageList { get; set; } = [];

    /// <summary>The one locked stage whose condition the player is told; or none.</summary>
    protected List<CampaignData.Stage> nextStageList { get; set; } = [];

    /// <summary>The land behind the stages.</summary>
    protected virtual string MapPicture => "story_map";

    private CampaignData.Stage SelectedStage => Area.Stages[SelectStoryButtonId - 1];

    /// <summary>Fills in what the view shows from the beginning.</summary>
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
        Properties.Add(new GUIControllerInfo { Name = "Start_Button", Enabled = !isDisabled, ClickEvent = _ => SetUpBattle(SelectedStage) });
        Properties.Add(GetCostRecord());
        Properties.Add(new GUIControllerInfo { Name = "TeamButton", ClickEvent = static _ => new EditTeamUIAction(false, -1).Perform() });
        Properties.Add(new GUIControllerInfo { Name = "ConditionButton", ClickEvent = _ => GoToCondition() });
        Properties.Add(new GUIControllerInfo { Name = "MedalRewardButton", ClickEvent = _ => ChangeTab(RewardTab.Medal) });
        Properties.Add(new GUIControllerInfo { Name = "ClearTimeRewardButton", ClickEvent = _ => ChangeTab(RewardTab.ClearTime) });
        Properties.Add(OnlineOnly.GetDoor("ClearTimeRankingButton", _ => ShowClearTimeRanking()));
    }

    /// <summary>Shows all that depends on the chosen stage.</summary>
    /// <param name="tab">None for the one with something left to win.</param>
    public void UpdateGUIViews(CampaignData.Stage stage, RewardTab? tab = null)
    {
        if (!RootObject.Exists())
            return;
        selectedRewardTab = CanShowClearTimes(stage) ? tab ?? GetFirstSelectRewardTab(stage) : RewardTab.Medal;
        UpdateProperties([
            .. GetStoryDisplayGUIViewInfo(stage), .. GetRewardResorceGUIViewInfo(stage), .. GetReleaseConditionLabelGUIViewInfo(stage),
            Picture("Map", Resources2.Load<Texture>("UI/UIResource/UIImages/" + MapPicture, allowNull: true)),
        ]);
        CenteringMapPosition();
        UpdateBattleReward(stage);
    }

    /// <summary>The next stage opens with the last one's first star.</summary>
    public bool IsNeedBeforeStageClear(CampaignData.Stage stage) => unlockStageList.Count > 0 && nextStageList.Contains(stage)
        && !Player.StageResults.IsStageCleared(unlockStageList[^1].id);

    /// <summary>Fills the two lists with stages of the area.</summary>
    protected abstract void SetStageLists();

    /// <summary>Tells the player why a locked stage is locked.</summary>
    protected abstract string GetReleaseCondition(CampaignData.Stage stage);

    /// <summary>Whether the player can do something about it in his town.</summary>
    protected virtual bool CanGoToCondition(CampaignData.Stage stage) => false;

    /// <summary>Leads there.</summary>
    protected virtual void GoToCondition()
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
        UpdateProperty(GetCostRecord());
    }

    protected override void OnDestroyed()
    {
        cardPicture?.Destroy();
        cardPicture = null;
        if (!IsMoveBattle && GameLogicComponent is { IsCreatedField: false, IsPrebattleMode: false } session)
            session.SingleStageInfo = null;
        base.OnDestroyed();
    }

    /// <summary>Six records for each place on the map.</summary>
    protected IEnumerable<GUIInfo> GetStoryMapGUIViewInfo()
    {
        for (var n = 1; n <= SLOT_COUNT; n++)
        {
            var place = n;
            CampaignData.Stage? stage = n <= Area.Stages.Count ? Area.Stages[n - 1] : null;
            var (exists, isUnlocked, isSelected) = (stage != null, stage != null && unlockStageList.Contains(stage.Value), n == SelectStoryButtonId);
            if (RootObject.Exists())
                ClearEvents("Story" + n);
            yield return new GUIControllerInfo { Name = "Story" + n, Visible = exists, ClickEvent = _ => ChangeSelectStory(place) };
            yield return new GUIViewInfo { Name = "Button" + n, Visible = exists, SpriteName = GetButtonSprite(isUnlocked, isSelected) };
            yield return Picture("Story_Line" + n, isUnlocked ? "story_line" : "story_line_disable", exists && n != 1);
            var stars = exists ? Player.StageResults.GetResult(stage!.Value.id).stars : 0;
            yield return new GUIViewInfo { Name = "Story_medal" + n, Visible = isUnlocked, SpriteName = "story_medal_" + stars };
            yield return Visible("Story_Icon_Selected" + n, exists && isSelected);
            yield return Visible("Story_Icon_Lock" + n, exists && !isUnlocked);
        }
    }

    /// <summary>Moves the choice to another place on the map.</summary>
    protected void ChangeSelectStory(int nextId)
    {
        var stage = Area.Stages[nextId - 1];
        var isUnlocked = unlockStageList.Contains(stage);
        var old = SelectStoryButtonId;
        var wasUnlocked = old > Area.Stages.Count || unlockStageList.Contains(Area.Stages[old - 1]);
        UpdateProperties([
            new GUIViewInfo { Name = "Button" + old, SpriteName = GetButtonSprite(wasUnlocked, false) },
            Visible("Story_Icon_Selected" + old, false),
            new GUIViewInfo { Name = "Button" + nextId, SpriteName = GetButtonSprite(isUnlocked, true) },
            Visible("Story_Icon_Selected" + nextId, true),
            new GUIControllerInfo { Name = "Start_Button", Enabled = isUnlocked },
        ]);
        if (isUnlocked)
        {
            Replay(ref cardPictureTweenAlpha, "StoryCardPicture");
            Replay(ref namesTweenAlpha, "Names");
        }
        SelectStoryButtonId = nextId;
        UpdateGUIViews(stage);
    }

    /// <summary>The large picture, whose lower part fades into the paper; hidden without a card.</summary>
    protected GUIViewInfo GetCardPictureRecord(CardType? type)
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
        yield return Text("ReleaseConditionLabel", isUnlocked ? null : GetReleaseCondition(stage), !isUnlocked);
        yield return Visible("ConditionButton", !isUnlocked && CanGoToCondition(stage));
    }

    private GUIViewInfo GetCostRecord() => Text("CostLabel", UIUtils.ToAmount(Player.GetBattleCost()));

    private static string GetButtonSprite(bool isUnlocked, bool isSelected)
        => !isUnlocked ? "story_button_disable" : isSelected ? "story_button_active" : "story_button";

    private void Replay(ref TweenAlpha? tween, string name)
    {
        if (!tween.Exists())
            tween = RootObject!.GetComponentInNamedChild<TweenAlpha>(name, includeInactive: true);
        if (tween == null)
            return;
        tween.ResetToBeginning();
        tween.Enabled = true;
    }

    /// <summary>Brings the part of the map that is in use to the middle, smaller where it wouldn't fit.</summary>
    private void CenteringMapPosition()
    {
        if (!storyMapParentObject.Exists())
            storyMapParentObject = RootObject!.FindInChildren("StoryMapParent", includeInactive: true)!;
        var map = storyMapParentObject.Transform;
        map.LocalPosition -= storyMapParentObjectOffset;
        var last = storyMapParentObject.FindInChildren("Story" + Area.Stages.Count, includeInactive: true)!;
        var length = last.Transform.LocalPosition.X - map.LocalPosition.X;
        var room = storyMapParentObject.GetComponentInParent<InterfaceRoot>()?.Size.X - MAP_EDGES ?? length;
        var scale = Math.Min(1, room / Math.Max(length, 1));
        map.LocalScale = new Vector3(scale);
        storyMapParentObjectOffset = new Vector3(-length * scale * 0.5f, 0, 0);
        map.LocalPosition += storyMapParentObjectOffset;
    }
}
