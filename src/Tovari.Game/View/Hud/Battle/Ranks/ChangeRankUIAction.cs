/*
 * Opens a popup about a rank change and sends an UpdateRankCommand as soon as the action is
 * constructed, before the popup is shown. The action hands both ranks to the view, whose
 * CreateInternal picks title, template and sound by comparing them. OnCreated then fills in the
 * labels and badges.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Tells the player that he has risen to another rank, or fallen to one.</summary>
public class ChangeRankUIAction : GUISharedViewAction<ChangeRankUIView>
{
    public ChangeRankUIAction(RankType beforeRank, RankType afterRank)
    {
        (View.BeforeRank, View.AfterRank) = (beforeRank, afterRank);
        Properties.Add(new GUIControllerInfo { Name = "OkButton", ClickEvent = OnClickedOkButton });
        GameLogicComponent!.ExecutePlayerCommand(new UpdateRankCommand(), localOnly: false);
    }

    protected override void OnPerform(SceneObject? sender) => View.Create();

    private void OnClickedOkButton(VKUIElementComponent element) => View.Close();
}

public class ChangeRankUIView : GUIPopupView
{
    public ChangeRankUIView()
    {
        WindowType = PopupWindowType.Large;
        TemplatePathList.Add("UI/Prefabs/Statics/MainScene/Panels/Rank/ChangeRank");
    }

    public RankType BeforeRank { get; set; }

    public RankType AfterRank { get; set; }

    /// <summary>
    /// Compares enum values, so higher ranks need higher values in RankType. Equal ranks count as
    /// lowered.
    /// </summary>
    private bool IsRaised => AfterRank > BeforeRank;

    protected override SceneObject[] CreateInternal()
    {
        WindowTitle = UIUtils.GetUIString("RANK_CHANGED", UIUtils.GetUIString(IsRaised ? "RANK_CHANGED_RAISE" : "RANK_CHANGED_LOWERED")!)!;
        // Depends on the two ranks, which are set only after the view's constructor has run, so
        // this path can't be added there.
        TemplatePathList.Add(IsRaised ? GUITemplatePaths.RANK_UP : GUITemplatePaths.RANK_DOWN);
        SoundManager.PlayCommonSE(IsRaised ? SEClips.RankUp : SEClips.RankDown);
        return base.CreateInternal();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Each storage resource has a label named after its type, showing the win bonus of the new
        // rank, or 0 if there is no information on that rank.
        UpdateProperties(
        [
            new GUIViewInfo { Name = "RankLabel", Text = UIUtils.GetUIString("RANK_BECAME", NameUtils.ToDisplayNamewithNumber(AfterRank)) },
            .. UserResources.STORAGE_RESOURCE_TYPES.Select(type =>
                new GUIViewInfo { Name = type + "Label", Text = (Rank.GetRankInfo(AfterRank)?.Bonus.GetWinBonusByResourceType(type) ?? 0).ToString() }),
            .. DescribeBadge("rank_before", BeforeRank),
            .. DescribeBadge("rank_after", AfterRank),
        ]);
    }

    /// <summary>
    /// Fills two widgets: "rank_before" gives the badge "rank_before" and its number
    /// "rank_before_num".
    /// </summary>
    private static GUIInfo[] DescribeBadge(string name, RankType rank) =>
    [
        new GUIViewInfo { Name = name, SpriteName = UIUtils.GetRankSpriteName(rank), MakePixelPerfect = false },
        new GUIViewInfo { Name = name + "_num", SpriteName = UIUtils.GetRankSpriteNum(rank), MakePixelPerfect = false },
    ];
}
