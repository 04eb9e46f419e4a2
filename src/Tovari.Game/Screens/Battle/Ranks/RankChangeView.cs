using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A popup for a change of rank, with a celebration for a promotion. Also used for the classes of tournament and league, which correspond to ranks.
/// </summary>
public abstract class RankChangeView : GUIPopupView
{
    private readonly string keyPrefix;

    /// <param name="keyPrefix">Prefix of the text keys RANK_CHANGED and RANK_BECAME.</param>
    protected RankChangeView(string keyPrefix)
    {
        (this.keyPrefix, WindowType) = (keyPrefix, PopupWindowType.Large);
        TemplatePathList.Add(GUITemplatePaths.CHANGE_RANK);
    }

    protected abstract (RankType Before, RankType After) Ranks { get; }

    private bool IsRaised => Ranks.After > Ranks.Before;

    protected override SceneObject[] CreateInternal()
    {
        WindowTitle = UIStrings.Get(keyPrefix + "RANK_CHANGED", UIStrings.Get(IsRaised ? "RANK_CHANGED_RAISE" : "RANK_CHANGED_LOWERED"));
        TemplatePathList.Add(IsRaised ? GUITemplatePaths.RANK_UP : GUITemplatePaths.RANK_DOWN);
        SoundManager.PlayCommonSE(IsRaised ? SEClips.RankUp : SEClips.RankDown);
        return base.CreateInternal();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        UpdateProperties([
            Visible("Feast", IsRaised),
            Text("RankLabel", UIStrings.Get(keyPrefix + "RANK_BECAME", NameUtils.ToDisplayNamewithNumber(Ranks.After))),
            .. CreateBadge("rank_before", Ranks.Before),
            .. CreateBadge("rank_after", Ranks.After),
        ]);
    }

    private static GUIInfo[] CreateBadge(string name, RankType rank) =>
    [
        Picture(name, UIUtils.GetRankSpriteName(rank)),
        // The highest rank has no number.
        Picture(name + "_num", UIUtils.GetRankSpriteNum(rank), rank != RankType.Emperor),
    ];
}
