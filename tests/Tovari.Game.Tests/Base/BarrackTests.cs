/*
 * Checks the rules for guards on the barracks themselves, without a window. The player of the
 * sample home gets three equal cards and two barracks, and guards are changed through the same
 * command that the game executes. An observer on the field records each removal and assignment, so
 * that the tests can check their order as well as the result.
 */
namespace Tovari;

/// <summary>Tests the guards of barracks with the game's real content.</summary>
[Collection("Shared state")]
public sealed class BarrackTests : IDisposable
{
    private readonly SampleHome home = new();
    private readonly Barrack barrack;
    private readonly Barrack other;
    /// <summary>
    /// Holds the reported changes in order. Null as the old card means an assignment, null as the
    /// new card a removal.
    /// </summary>
    private readonly List<(MapElement Building, Card? Old, Card? New)> changes = [];

    public BarrackTests()
    {
        home.Player.InitializeCards(home.Player.Id, [.. Enumerable.Repeat(Player.INITIAL_CARD_ID, 3)]);
        (barrack, other) = (home.AddBuilding<Barrack>(VKBuildingType.Barrack), home.AddBuilding<Barrack>(VKBuildingType.Barrack));
        home.Player.Field.BuildingCardChangeObservers += (building, old, card) => changes.Add((building, old, card));
    }

    private List<Card> Cards => home.Player.Cards;

    public void Dispose() => home.Dispose();

    [Fact]
    public void Old_guard_is_removed_before_the_new_one_is_assigned()
    {
        SetGuard(barrack, Cards[0].Id);
        SetGuard(barrack, Cards[1].Id);
        // Assigning the same card again is not skipped: it is removed and assigned once more,
        // which gives two entries below.
        SetGuard(barrack, Cards[1].Id);
        SetGuard(barrack, -1);

        Assert.Equal(
            [
                (barrack, null, Cards[0]),
                (barrack, Cards[0], null), (barrack, null, Cards[1]),
                (barrack, Cards[1], null), (barrack, null, Cards[1]),
                (barrack, Cards[1], null),
            ],
            changes);
        Assert.False(barrack.HasCard || home.Player.Field.IsCardDeployed(Cards[1]));
    }

    [Fact]
    public void A_guard_of_another_barrack_is_refused_and_leaves_this_one_empty()
    {
        SetGuard(barrack, Cards[0].Id);
        SetGuard(other, Cards[1].Id);
        // Starts as the first card, so a null at the end proves that observers were told about the
        // removal.
        var lastReported = barrack.Card;
        barrack.ChangeUnitObservers += () => lastReported = barrack.Card;

        Assert.False(barrack.CanChangeCard(Cards[1]));
        // The old guard is removed before the new one is checked. The refusal therefore leaves the
        // barrack empty instead of restoring the first card.
        Assert.Throws<VokCommonException>(() => SetGuard(barrack, Cards[1].Id));
        Assert.Equal((null, null, Cards[1]), (barrack.Card, lastReported, other.Card));
        Assert.True(other.CanChangeCard(Cards[0]));
    }

    [Fact]
    public void Card_of_another_player_cannot_be_a_guard()
    {
        // The card differs only in its owner, whose ID is one higher than the player's.
        Assert.Throws<VokCommonException>(() => barrack.SetCard(new Card(home.Player.Id + 1, Cards[0].Type, 0, 0, null, 99)));
        Assert.False(barrack.HasCard);
    }

    [Fact]
    public void Guard_adds_its_strength_to_the_rating_of_the_player()
    {
        home.Player.UpdateRating();
        var before = home.Player.GetRating();
        SetGuard(barrack, Cards[0].Id);
        home.Player.UpdateRating();
        // With a strength of zero, the comparison below would pass even if guards were ignored.
        Assert.InRange(Cards[0].Strength, 1, int.MaxValue);
        Assert.Equal(before + Cards[0].Strength, home.Player.GetRating());
    }

    /// <param name="room">How many units of the card's size fit into the barrack.</param>
    [Theory]
    [InlineData(4, 3, 3)]
    [InlineData(4, 5, 4)]
    [InlineData(0, 2, 0)]
    public void Barrack_deploys_as_many_units_as_it_has_room_for(int room, int cardUnits, int deployed)
    {
        // For room 4, a unit takes a quarter of the barrack: a card with 3 units deploys all of
        // them, one with 5 only 4. For room 0, a single unit is larger than the barrack.
        var size = room == 0 ? barrack.MaxSize + 1 : barrack.MaxSize / room;
        // The card's total size is spread over its units, so size * cardUnits gives each unit the
        // size calculated above.
        var type = SampleTable.Create(builder => CardType.CreateCardType(builder, initialMana: size * cardUnits, unitTotalCount: cardUnits));
        // The card is set directly, because the last case needs one that CanChangeCard rejects.
        barrack.Card = new Card(home.Player.Id, type, 0, 0, null, 99);
        Assert.Equal((deployed, size * deployed, deployed > 0), (barrack.SummonCount, barrack.TotalSize, barrack.CanChangeCard(barrack.Card)));
    }

    /// <param name="cardId">−1 removes the guard.</param>
    private void SetGuard(Barrack building, long cardId) => home.Execute(building.CreateChangeCardCommand(cardId));
}
