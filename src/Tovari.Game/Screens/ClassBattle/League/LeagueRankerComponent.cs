/*
 * Shows the leader card, name, points and rank of one league group member, or an empty place if
 * the member is null. Set does all the work and picks either a ribbon for ranks 1 to 3 or a text
 * label.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>One member of a group in its ranking.</summary>
public class LeagueRankerComponent : Component
{
    public SquareCardComponent? cardComp;
    public Label? nameLabel;
    public Label? pointLabel;
    public SpriteWidget? rankSprite;
    public Label? rankLabel;

    /// <param name="isEnd">Then everybody has his place.</param>
    public void Set(LeagueMatchingUser? member, bool isEnd)
    {
        cardComp!.SetCard(member == null ? null : Master<CardType>.GetOrDefault(member.LeagueUser.LeaderCardTypeId), "");
        nameLabel!.Text = member?.LeagueUser.Name ?? "";
        pointLabel!.Text = member?.Point.ToString() ?? "--";
        // Before anybody has fought all are equal.
        var isRanked = member != null && (isEnd || member.Point != 0 || member.AverageAttackedBrokenRate != 0 || member.AverageDefendedBrokenRate != 0);
        var hasRibbon = isRanked && member!.RankingOrder <= 3;
        rankSprite!.SceneObject.SetActive(hasRibbon);
        // A null member gets neither ribbon nor label. A member without a rank gets "-位", and rank
        // 4 gets "4位".
        rankLabel!.SceneObject.SetActive(member != null && !hasRibbon);
        rankLabel.Text = isRanked ? member!.RankingOrder + "位" : "-位";
        if (hasRibbon)
            rankSprite.SpriteName = UIUtils.GetLeagueRibbonSpriteName(member!.RankingOrder);
    }
}
