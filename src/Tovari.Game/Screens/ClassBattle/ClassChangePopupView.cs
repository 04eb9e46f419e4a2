/*
 * Builds the popup that compares a class before and after a change. A subclass supplies the prefix
 * of the text keys and the two classes. CreateInternal chooses title, template and sound by the
 * direction of the change, and OnCreated fills in the new class and both badges. Neither the
 * constructor nor its template depends on Classes, so a subclass may set the values after
 * construction, but before the view is created.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>From one class to another, with a feast for those who rise.</summary>
public abstract class ClassChangePopupView : GUIPopupView
{
    private readonly string battle;

    /// <param name="battle">Whose texts it shows: TOURNAMENT or LEAGUE.</param>
    protected ClassChangePopupView(string battle)
    {
        (this.battle, WindowType) = (battle, PopupWindowType.Large);
        TemplatePathList.Add(GUITemplatePaths.CHANGE_RANK);
    }

    /// <summary>Both ladders are the same.</summary>
    protected abstract (LeagueClass Before, LeagueClass After) Classes { get; }

    protected override SceneObject[] CreateInternal()
    {
        // Relies on higher classes having greater enum values. Equal classes would count as
        // lowered.
        var isRaised = Classes.After > Classes.Before;
        WindowTitle = UIUtils.GetUIString(battle + "_RANK_CHANGED", UIUtils.GetUIString(isRaised ? "RANK_CHANGED_RAISE" : "RANK_CHANGED_LOWERED")!)!;
        // Has to precede base.CreateInternal, so that the template is in the list when the window
        // is built.
        TemplatePathList.Add(isRaised ? GUITemplatePaths.RANK_UP : GUITemplatePaths.RANK_DOWN);
        SoundManager.PlayCommonSE(isRaised ? SEClips.RankUp : SEClips.RankDown);
        return base.CreateInternal();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        UpdateProperties([
            new GUIViewInfo { Name = "BonusArea", Visible = false },
            new GUIViewInfo { Name = "RankLabel", Text = UIUtils.GetUIString(battle + "_RANK_BECAME", UIUtils.GetName(Classes.After)) },
            .. DescribeBadge("rank_before", Classes.Before),
            .. DescribeBadge("rank_after", Classes.After),
        ]);
    }

    /// <summary>
    /// The number has its own picture, which is hidden for Champion.
    /// </summary>
    private static GUIInfo[] DescribeBadge(string name, LeagueClass value) =>
    [
        new GUIViewInfo { Name = name, SpriteName = UIUtils.GetClassSpriteName(value), MakePixelPerfect = false },
        new GUIViewInfo { Name = name + "_num", SpriteName = UIUtils.GetClassSpriteNum(value), MakePixelPerfect = false, Visible = value != LeagueClass.Champion },
    ];
}
