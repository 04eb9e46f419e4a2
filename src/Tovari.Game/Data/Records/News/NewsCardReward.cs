/*
 * A news reward of one card; reading it throws if the stored object is no Card.
 */
namespace Tovari;

public class NewsCardReward(Card? reward) : NewsReward(reward)
{
    public Card Reward => Get<Card>();

    public override string TypeIdString => Reward.Type.Id.ToString();

    public override long CardId => Reward.Id;

    public override int Count => 1;

    /// <summary>
    /// Carries over type and experience, with a limit break count of 0.
    /// </summary>
    public override ItemSet CreateItemSet() => ItemSet.CreateByCardType(Reward.Type.Id, Reward.Exp, 0, 1);
}
