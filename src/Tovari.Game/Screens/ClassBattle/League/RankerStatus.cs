using Tovari.Engine;

namespace Tovari;

/// <summary>Shows one member in the ranking of a league group.</summary>
public class RankerStatus : Component
{
    private const int RIBBON_COUNT = 3;

    [TemplateField] private SquareCardComponent cardComp;
    [TemplateField] private Label nameLabel;
    [TemplateField] private Label pointLabel;
    [TemplateField] private SpriteWidget rankSprite;
    [TemplateField] private Label rankLabel;

    public static string GetRankText(LeagueMatchingUser member, bool isEnd) => IsRanked(member, isEnd) ? member.RankingOrder + "位" : "-位";

    /// <param name="isEnd">Whether the group has ended. Until then, members whose results are all 0 have no rank.</param>
    public void Set(LeagueMatchingUser member, bool isEnd)
    {
        Show(member.LeagueUser.LeaderCardTypeId, member.LeagueUser.Name, UIUtils.ToAmount(member.Point));
        var hasRibbon = IsRanked(member, isEnd) && member.RankingOrder <= RIBBON_COUNT;
        rankSprite.SceneObject.SetActive(hasRibbon);
        rankLabel.SceneObject.SetActive(!hasRibbon);
        rankLabel.Text = GetRankText(member, isEnd);
        if (hasRibbon)
            rankSprite.SpriteName = UIUtils.GetLeagueRibbonSpriteName(member.RankingOrder);
    }

    /// <summary>Shows a placeholder for a rank that no member has.</summary>
    public void SetVoid()
    {
        Show(0, "", "--");
        rankSprite.SceneObject.SetActive(false);
        rankLabel.SceneObject.SetActive(false);
    }

    /// <summary>Returns whether the member has a rank. Until the group has ended, members whose results are all 0 have none.</summary>
    private static bool IsRanked(LeagueMatchingUser member, bool isEnd)
        => isEnd || member.Point != 0 || member.AverageAttackedBrokenRate != 0 || member.AverageDefendedBrokenRate != 0;

    private void Show(int leaderCardTypeId, string? name, string point)
    {
        cardComp.SetCard(Master<CardType>.GetOrDefault(leaderCardTypeId), "");
        (nameLabel.Text, pointLabel.Text) = (name ?? "", point);
    }
}
