/*
 * Fills a popup with the player's current rank, the rank that follows it, and a list of titles.
 * OnCreated first pushes the two rank blocks as template properties, then walks
 * RankInfoDisplayCollection and writes each entry straight into the scene objects of its row. Both
 * blocks come from GetRankViewInfos, which tells their widgets apart by a name prefix. The class
 * keeps no state of its own: rank and trophies are read from Player while the popup is built.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the player's rank with its bonuses, and how many trophies he needs for the next one.</summary>
public class RankInformationUIAction : GUISharedViewAction<RankInformationUIView>;

public class RankInformationUIView : GUIPopupView
{
    public RankInformationUIView()
    {
        WindowTitle = UIStrings.Get("RANK");
        WindowType = PopupWindowType.Large;
        TemplatePathList.Add(GUITemplatePaths.RANK_INFORMATION);
    }

    /// <summary>The lowest rank of each title.</summary>
    private static IEnumerable<Rank.RankInfo> RankInfoDisplayCollection =>
        Rank.RankInfoCollection.Where(static info => info.IsFinal || NameUtils.GetStepNumber(info.Rank) == NameUtils.StepsPerTitle);

    protected override void OnCreated()
    {
        base.OnCreated();
        UpdateProperties(GetCurrentRankGUIViewInfos());
        foreach (var info in RankInfoDisplayCollection)
            UpdateRankList(info);
    }

    /// <summary>
    /// Maps a listed rank to the name of its row in the template, so Baron3 gives "RankF". A rank
    /// without an arm here falls through to "RankA", so a new title needs its own arm or it would
    /// overwrite that row.
    /// </summary>
    private static string GetRankListObjectName(RankType rank) => "Rank" + rank switch
    {
        RankType.Baron3 => "F",
        RankType.Viscount3 => "E",
        RankType.Earl3 => "D",
        RankType.Marquess3 => "C",
        RankType.Duke3 => "B",
        _ => "A",
    };

    private List<GUIInfo> GetCurrentRankGUIViewInfos()
    {
        var (rank, trophy) = (Player.RankType, Player.Trophy);
        // There is no record for a player without a rank. The lowest rank is shown then.
        var current = Rank.GetRankInfo(rank) ?? Rank.RankInfoCollection[0];
        var next = Rank.GetNextRank(current.Rank, trophy)!;
        // Getting the current rank back marks the top: the range stays open and NextRankInfo is
        // hidden, although its labels are still filled. Otherwise, with thresholds 400 and 500 and
        // 430 trophies, the range reads 400～499 and 70 trophies are missing.
        var isLast = next == current;
        return
        [
            .. GetRankViewInfos("", current),
            Text("ThrophyLabel", trophy.ToString()),
            Text("RankThrophyLabel", $"{current.Threshold}～{(isLast ? "" : next.Threshold - 1)}"),
            Visible("NextRankInfo", !isLast),
            .. GetRankViewInfos("Next", next),
            Text("NextThrophyLabel", Math.Abs(next.Threshold - trophy).ToString()),
            Text("NextRankThrophyLabel", next.Threshold + "～"),
        ];
    }

    private static IEnumerable<GUIInfo> GetRankViewInfos(string prefix, Rank.RankInfo info)
    {
        yield return Picture(prefix + "IconSprite", UIUtils.GetRankSpriteName(info.Rank));
        yield return Picture(prefix + "NumSprite", UIUtils.GetRankSpriteNum(info.Rank));
        yield return Text(prefix + "NameLabel", NameUtils.ToDisplayNamewithNumber(info.Rank));
        yield return Text(prefix + "RubyLabel", UIUtils.ToDisplayRubyName(info.Rank));
        foreach (var type in UserResources.STORAGE_RESOURCE_TYPES)
        {
            var bonus = UIUtils.GetResourceAmountString(info.Bonus.GetWinBonusByResourceType(type), true);
            yield return Text($"{prefix}{type}BonusLabel", bonus);
        }
    }

    private void UpdateRankList(Rank.RankInfo info)
    {
        // A title whose row is absent from the template is skipped.
        if (RootObject!.FindInChildren(GetRankListObjectName(info.Rank), includeInactive: true) is not { } row)
            return;
        SafeUIUtils.SetTextLabel(row, "NameLabel", NameUtils.ToDisplayName(info.Rank));
        SafeUIUtils.SetTextLabel(row, "RubyLabel", UIUtils.ToDisplayRubyName(info.Rank));
        SafeUIUtils.SetTextLabel(row, "ThrophyLabel", info.Threshold + "~");
        if (row.FindInChildren("IconSprite", includeInactive: true)?.GetComponent<SpriteWidget>() is { } icon)
            icon.SpriteName = UIUtils.GetSmallRankSpriteName(info.Rank);
        // Compares titles instead of ranks, so a player at any step of a title lights that title's
        // row.
        row.FindInChildren("LightSprite", includeInactive: true)?.SetActive(NameUtils.GetTitleNumber(info.Rank) == NameUtils.GetTitleNumber(Player.RankType));
    }
}
