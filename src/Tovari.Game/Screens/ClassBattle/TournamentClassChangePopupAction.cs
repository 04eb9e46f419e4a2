/*
 * Announces a promotion or a demotion between two tournament classes. The action hands both
 * classes to the view before creating it, since the view's creation compares them to choose the
 * title, the extra template and the sound. OnCreated then fills in the badges and the name of the
 * new class.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Tells the player that a term has brought him to another class.</summary>
public class TournamentClassChangePopupAction : GUISharedViewAction<TournamentClassChangePopupView>
{
    public TournamentClassChangePopupAction(TournamentClass before, TournamentClass after)
    {
        (View.BeforeRank, View.AfterRank) = (before, after);
        Properties.Add(new GUIControllerInfo { Name = "OkButton", ClickEvent = _ => View.Close() });
    }

    protected override void OnPerform(SceneObject? sender) => View.Create();
}

public class TournamentClassChangePopupView : GUIPopupView
{
    public TournamentClassChangePopupView()
    {
        WindowType = PopupWindowType.Large;
        TemplatePathList.Add(GUITemplatePaths.CHANGE_RANK);
    }

    public TournamentClass BeforeRank { get; set; }

    public TournamentClass AfterRank { get; set; }

    protected override SceneObject[] CreateInternal()
    {
        // Relies on the enum's order, in which a higher class has the greater value; anything not
        // greater is treated as lowered.
        var isRaised = AfterRank > BeforeRank;
        WindowTitle = UIUtils.GetUIString("TOURNAMENT_RANK_CHANGED", UIUtils.GetUIString(isRaised ? "RANK_CHANGED_RAISE" : "RANK_CHANGED_LOWERED")!)!;
        // Added here, not in the constructor, because the direction is unknown until both classes
        // are set. It must happen before the base method creates the objects.
        TemplatePathList.Add(isRaised ? GUITemplatePaths.RANK_UP : GUITemplatePaths.RANK_DOWN);
        SoundManager.PlayCommonSE(isRaised ? SEClips.RankUp : SEClips.RankDown);
        return base.CreateInternal();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        UpdateProperties([
            new GUIViewInfo { Name = "BonusArea", Visible = false },
            new GUIViewInfo { Name = "RankLabel", Text = UIUtils.GetUIString("TOURNAMENT_RANK_BECAME", UIUtils.GetName(AfterRank)) },
            .. DescribeBadge("rank_before", BeforeRank),
            .. DescribeBadge("rank_after", AfterRank),
        ]);
    }

    /// <summary>
    /// A badge consists of two sprites, such as "rank_before" and "rank_before_num". The second is
    /// hidden for Champion.
    /// </summary>
    private static GUIInfo[] DescribeBadge(string name, TournamentClass value) =>
    [
        new GUIViewInfo { Name = name, SpriteName = UIUtils.GetClassSpriteName(value), MakePixelPerfect = false },
        new GUIViewInfo { Name = name + "_num", SpriteName = UIUtils.GetClassSpriteNum(value), MakePixelPerfect = false, Visible = value != TournamentClass.Champion },
    ];
}
