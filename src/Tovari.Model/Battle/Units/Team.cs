namespace Tovari;

public enum TeamErrorType : byte
{
    None,
    Empty,
    NoAttacker,
    CostOver,
    DuplicateCardType,
}

/// <summary>Cards and a general that go into battle together.</summary>
public class Team : IFlatSerializable<TeamData>, IBaseFlatSerializable
{
    public const int MAX_MEMBER_COUNT = 7;

    internal const int TUTORIAL_GENERAL_ID = 999;

    private int generalId;

    // The card ids of a deserialized team, until GuaranteeSane finds the cards among those of the player.
    private long[]? cardIdList;

    /// <summary>Cards in the order of their slots. The first one is the leader.</summary>
    public List<Card> CardList { get; private set; } = [];

    /// <summary>Number of slots, which depends on the castle's level.</summary>
    public int MaxCards { get; set; }

    /// <summary>Whether the team has any cards.</summary>
    public bool IsActive => CardList.Count > 0;

    public bool IsMax => CardList.Count >= MaxCards;

    public bool HasAttacker => CardList.Exists(static card => card.Type.CanDealDamage());

    public void UpdateMaxCard(int num) => MaxCards = num;

    /// <summary>Returns the mana that all cards cost together.</summary>
    public int TotalCost(Player player) => CardList.Sum(card => card.Size(player, this));

    public bool ContainsCard(Card card) => CardList.Exists(member => Card.AreEqual(member, card));

    /// <summary>Returns whether the team has a card whose first evolution has the given type id.</summary>
    public bool ContainsFirstCardTypeId(int id) => CardList.Exists(card => card.Type.FirstCardTypeId() == id);

    public Card GetCardByCardId(long cardId)
    {
        if (CardList.Find(card => card.Id == cardId) is { } found)
            return found;
        LogService.LogError("Not found card id:" + cardId);
        throw new VokCommonException("キャラがありません！");
    }

    public Card? GetLeaderCard() => CardList.FirstOrDefault();

    /// <summary>Returns the index among the player's teams, −1 if the team isn't one of them.</summary>
    public int GetTeamId(Player player) => player.Teams.IndexOf(this);

    public void SetGeneral(int generalId, Player player)
    {
        if (!player.IsUnlockedGeneral(generalId))
            throw new VokCommonException("解放されていない部隊長です！");
        this.generalId = generalId;
    }

    /// <summary>Returns the team's general or, until the tutorial is over, the tutorial's general.</summary>
    public General GetGeneral(Player player) =>
        player.TutorialData.IsNotOver ? SessionState.Current.TutorialGeneral : player.GetGeneral(generalId, false);

    /// <summary>Returns the first reason why the team can't fight, or <see cref="TeamErrorType.None"/>.</summary>
    public TeamErrorType GetErrorType(Player player)
    {
        if (!IsActive)
            return TeamErrorType.Empty;
        if (!HasAttacker)
            return TeamErrorType.NoAttacker;
        if (CardList.DistinctBy(static card => card.Type.FirstCardTypeId()).Count() < CardList.Count)
            return TeamErrorType.DuplicateCardType;
        return TotalCost(player) > player.GetMaxMana() ? TeamErrorType.CostOver : TeamErrorType.None;
    }

    /// <summary>Finds the cards of a deserialized team among those of its owner.</summary>
    public void GuaranteeSane(IEnumerable<Card> playerCards)
    {
        if (cardIdList == null)
            return;
        var cards = playerCards.ToList();
        CardList = [];
        foreach (var id in cardIdList)
        {
            if (cards.Find(card => card.Id == id) is { } card)
                CardList.Add(card);
            else
                LogService.LogWarning($"Found no match for card id {id} in team!");
        }
        cardIdList = null;
    }

    /// <summary>Copies the team for a copy of its player.</summary>
    public Team Clone(Player playerClone)
    {
        var clone = new Team { generalId = generalId, MaxCards = MaxCards, cardIdList = GetCardIds() };
        clone.GuaranteeSane(playerClone.Cards);
        return clone;
    }

    public Offset<TeamData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var team = TeamData.CreateTeamData(fbb, TeamData.CreateCardIdsVector(fbb, GetCardIds()), generalId);
        if (finalize)
            TeamData.FinishTeamDataBuffer(fbb, team);
        return team;
    }

    public void Deserialize(TeamData data) => (cardIdList, generalId) = (FlatArray.ToNumbers<long>(data.GetCardIdsBytes()), data.GeneralId);

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    public override string ToString() => $"Team[{CommandUtils.ListToString(CardList)}]";

    private long[] GetCardIds() => cardIdList ?? [.. CardList.Select(static card => card.Id)];
}
