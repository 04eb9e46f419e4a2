/*
 * Covers how a team is repaired after loading, checked for errors and changed by commands. The
 * constructor gives the player five cards with the ids 1 to 5 and exactly two teams, the first of
 * which is the team under test. The tests refer to cards by these ids, so their order in the
 * constructor matters.
 */
using Google.FlatBuffers;

namespace Tovari;

[Collection("Masters")]
public class TeamTests
{
    private static readonly CardType soldier = SampleBattle.CreateCard(10101);
    /// <summary>
    /// Has another id than the soldier, but counts as the same card in a team, which the case "1 3
    /// 2" relies on.
    /// </summary>
    private static readonly CardType soldierStage2 = SampleBattle.CreateCard(10102);
    private static readonly CardType healer = SampleBattle.CreateCard(20101, role: CardRole.Healer);
    private static readonly CardType rider = SampleBattle.CreateCard(30101);
    // Exceeds the team's cost limit, which is 0 for the sample player.
    private static readonly CardType giant = SampleBattle.CreateCard(40101, mana: 10);

    private readonly Player player = SampleBuildings.CreatePlayer();
    private readonly Team team = new() { MaxCards = 3 };

    public TeamTests()
    {
        foreach (var (index, type) in ((CardType[])[soldier, soldierStage2, healer, rider, giant]).Index())
            player.Cards.Add(new Card(player.Id, type, 0, 0, [], index + 1));
        player.CreateGeneral(0, 1);
        player.Teams.Clear();
        player.Teams.AddRange([team, new Team { MaxCards = 3 }]);
    }

    [Fact]
    public void Cards_that_the_owner_no_longer_has_are_removed_from_teams()
    {
        var builder = new FlatBufferBuilder(32);
        TeamData.FinishTeamDataBuffer(builder, TeamData.CreateTeamData(builder, TeamData.CreateCardIdsVector(builder, [2, 99, 4])));
        var read = (Team)FlatBuffersIndex.Instantiate(new ByteBuffer(builder.SizedByteArray()), null)!;
        // Loading alone doesn't check ownership. This call compares the ids with the player's
        // cards and drops 99, keeping the order of the others.
        read.GuaranteeSane(player.Cards);
        Assert.Equal([2, 4], read.CardList.Select(card => card.Id));
    }

    [Theory]
    [InlineData("", TeamErrorType.Empty)]
    [InlineData("3", TeamErrorType.NoAttacker)]
    [InlineData("1 3 2", TeamErrorType.DuplicateCardType)]
    [InlineData("1 3 4", TeamErrorType.None)]
    [InlineData("1 5", TeamErrorType.CostOver)]
    public void Team_check_reports_missing_attackers_duplicate_cards_and_excess_cost(string cards, TeamErrorType error)
    {
        // Splitting an empty text gives one empty entry, which int.Parse would reject. Removing it
        // leaves the team empty, as the first case needs.
        foreach (var id in cards.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            team.CardList.Add(player.Cards.Find(card => card.Id == int.Parse(id))!);
        Assert.Equal(error, team.GetErrorType(player));
    }

    [Fact]
    public void Team_slots_are_filled_without_gaps()
    {
        Put(0, 1);
        // Slot 3 lies beyond the single member, so the card moves up to the next free place. The
        // third call then replaces card 1 with card 4.
        Put(3, 3);
        Put(0, 4);
        Assert.Equal([4, 3], GetMemberIds());
        // Card 3 is already in this slot, so the team stays the same, but the placement still
        // counts for the quest. In the next two calls -1 clears a slot: slot 2 is already empty,
        // and clearing slot 0 moves card 3 up.
        Put(1, 3);
        Put(2, -1);
        Put(0, -1);
        Assert.Equal([3], GetMemberIds());
        // Of the four placements, one left the team with one card, and three with two cards. All cards have rarity 0.
        Assert.Equal([1, 3], new[] { 1, 2 }.Select(
            count => player.QuestData.GetGlobalCount(QuestConditionMaster.CalculateConditionId(QuestConditionType.TeamCard, 0, count))));

        void Put(int slot, long card) => new ModifyTeamCommand(0, slot, card).Execute(player);
    }

    /// <summary>
    /// In order: a team that doesn't exist, a slot that is too high, the removal of the last card,
    /// an unknown card, and a card that is already in another slot.
    /// </summary>
    [Theory]
    [InlineData(2, 0, 1)]
    [InlineData(0, 4, 1)]
    [InlineData(0, 0, -1)]
    [InlineData(0, 0, 77)]
    [InlineData(0, 1, 3)]
    public void An_invalid_team_change_throws_and_leaves_the_team_unchanged(int teamId, int slot, long card)
    {
        team.CardList.Add(player.Cards[2]);
        Assert.Throws<InvalidOperationException>(() => new ModifyTeamCommand(teamId, slot, card).Execute(player));
        Assert.Equal([3], GetMemberIds());
    }

    private IEnumerable<long> GetMemberIds() => team.CardList.Select(card => card.Id);
}
