/*
 * Leads a player through a battle: SearchBattleTargets takes the price and returns opponents,
 * RequestBattleStart or RequestRevengeStart passes its checks on to Begin, AddReplayStep collects
 * the inputs, and CheckBattleEnd or BattleCancel ends the match. In between, the running match is
 * found by the attacker's account id, so these requests carry no match id. BattleBook supplies
 * shields, seeds and past battles for histories, replays and revenge.
 */
namespace Tovari.Server;

/// <summary>Handles battles against other players. The server simulates each reported battle again to check its result.</summary>
public class BattleHandler : ServiceHandler, BattleService
{
    private Matches Matches => new(Server);

    private BattleBook Book => Server.GetState<BattleBook>();

    public ShieldStatus IsShielded()
    {
        var end = Book.GetShieldEnd(Account.Id);
        // A shield that ends at this very moment no longer counts.
        return new ShieldStatus { IsShielded = end > TimeService.UtcNow, ShieldEndDate = end };
    }

    /// <summary>The home screen uses the result for an hour, because the player must wait for each new answer.</summary>
    public SelectEvolutionMaterialTypes GetEvolutionMaterialTypes()
    {
        var kinds = FreeBattleRewards.GetMaterialKinds();
        kinds.UpdateTime = TimeService.UtcNow.AddHours(1);
        return kinds;
    }

    public SelectEvolutionMaterialStatus CheckEvolutionMaterialStatus(EvolutionMaterialKind kind)
        => new()
        {
            Error = FreeBattleRewards.IsReleased(kind, Player.Field.GetCastleLevel())
                ? SelectEvolutionMaterialStatus.ErrorType.NONE
                : SelectEvolutionMaterialStatus.ErrorType.NEED_MORE_CASTLE_LEVEL,
        };

    public BattleTargets SearchBattleTargets(EvolutionMaterialKind? materialType)
    {
        // Both checks below come before the search and the payment, so a refused search costs
        // nothing.
        var (type, price) = Player.CalculateSearchBattleTargetsResource();
        var resource = Player.Resources.GetResourceByType(type)!;
        if (Player.HasTeamError())
            return new(BattleTargetsError.TEAM_ERROR);
        if (!resource.CanAfford(price))
            return new(BattleTargetsError.NOT_ENOUGH_MONEY);
        var found = new Opponents(Server).Search(Account, materialType);
        // Paid only after Search has returned, but whatever number of opponents it found.
        resource.Subtract(price, ResourceChangeReason.UNKNOWN);
        Save();
        return new(BattleTargetsError.NONE) { Price = price, BattleTargetInfos = found };
    }

    /// <summary>
    /// Only a target that was offered to this player can be attacked. The search date and the
    /// medals come from the stored offer, not from the client.
    /// </summary>
    public BattleTargetDetails RequestBattleStart(long targetUserId)
        => new Opponents(Server).FindOffer(Account.Id, targetUserId) is { } offer ? Begin(targetUserId, offer.Date, offer.Medals) : new(SelectBattleTargetErrorType.WRONG_TARGET);

    /// <summary>Starts a battle against a former attacker, without a search. The player wins no materials in it.</summary>
    public BattleTargetDetails RequestRevengeStart(BattleHistorySummary battleHistory)
        => Book.Find(battleHistory.BattleHistoryId) is { Kind: BattleKind.NORMAL } battle && battle.Defender == Account.Id
            ? Begin(battle.Attacker, TimeService.UtcNow, [])
            : new(SelectBattleTargetErrorType.WRONG_TARGET);

    public CheckBattleExclusionResult CheckBattleExclusion()
    {
        var attack = Matches.FindAttackOn(Account.Id);
        // Without an attack on this user, the start time is the default date.
        return new() { IsSuccess = true, IsBattleExclusiveAccess = attack != null, BattleStartTime = attack?.Start ?? default };
    }

    public bool BattleCancel()
    {
        // Without a running battle there is nothing to end, and the answer is still true.
        if (Matches.FindAttackBy(Account.Id) is { } match)
            Matches.EndWithoutReport(match);
        return true;
    }

    public void AddReplayStep(ControlEvent ev)
    {
        // The pattern fails both for a missing match and for a full one. With MaxInputs - 1 inputs
        // one more is accepted; with MaxInputs the request throws.
        if (Matches.FindAttackBy(Account.Id) is not { Inputs.Count: < BattleSimulator.MaxInputs } match)
            throw new VokServiceException("The user has no running battle, or his battle has too many inputs");
        match.Inputs.Add(ev);
    }

    /// <summary>
    /// The match is looked up first, so a report without a running battle throws before anything is
    /// settled.
    /// </summary>
    public BattleReward CheckBattleEnd(BattleResultData resultData, int finalTime)
        => Matches.CheckAndSettle(Matches.FindAttackBy(Account.Id) ?? throw new VokServiceException("The user has no running battle"), resultData, finalTime);

    /// <summary>
    /// Looks among the battles in the book first, and in Replays only if the book has no battle
    /// with this id. The exception covers both ways. The user id is ignored.
    /// </summary>
    public ReplayData GetReplay(long replayId, long replayUserId)
        => new()
        {
            Replay = (Book.Find(replayId) is { } battle ? SerializeUtils.GetObject<Replay>(battle.Replay) : new Replays(Server).Find(replayId))
                ?? throw new VokCommonException("リプレイはもうありません。"),
        };

    /// <summary>
    /// The 0 has no effect, because GetReplay doesn't use the user id.
    /// </summary>
    public byte[] GetReplayArray(long replayId) => SerializeUtils.GetByteArray(GetReplay(replayId, 0).Replay);

    /// <summary>Returns the battles that began after the last call with the same <paramref name="readDateType"/>.</summary>
    public BattleHistories OpenBattleHistory(BattleHistoryType historyType, ReadDateType readDateType, List<BattleKind> kinds)
    {
        var dates = Server.GetState<ReadDates>();
        // Must be read before Update, or the time of the last call would be lost and new battles
        // would be filtered out.
        var last = dates.Get(Account.Id, readDateType, GetLastReadDateCommand.DEFAULT_TARGET_ID);
        dates.Update(Account.Id, readDateType, GetLastReadDateCommand.DEFAULT_TARGET_ID);
        Server.Save<ReadDates>();
        return new BattleHistories(GetBattleHistory(historyType, 0).BattleHistorySummaries!.FindAll(battle => battle.CreateDate.Ticks > last && kinds.Contains(battle.Kind)));
    }

    /// <summary>
    /// An offset beyond the end gives an empty history.
    /// </summary>
    public BattleHistories GetBattleHistory(BattleHistoryType historyType, int offset)
        => new([.. Book.GetBattles(Account.Id, historyType).Skip(offset).Select(battle => battle.Describe(Server.Accounts, historyType))]);

    /// <summary>
    /// Shared by normal and revenge battles. Returns an error without creating a match if the
    /// target doesn't exist or GetAttackError names an obstacle.
    /// </summary>
    private BattleTargetDetails Begin(long targetUserId, DateTime searched, BattleMedalReward[] medals)
    {
        if (Server.Accounts.Find(targetUserId) is not { } target)
            return new(SelectBattleTargetErrorType.WRONG_TARGET);
        if (Matches.GetAttackError(target) is not SelectBattleTargetErrorType.NONE and var obstacle)
            return new(obstacle);
        // The match receives a serialized copy of the defender's town, with the loot limited for
        // this attacker, instead of the live town.
        return Matches.Begin(new Match
        {
            Attacker = Account, Defender = target, Town = Match.SerializeTown(Match.CopyWithLimitedLoot(target, Player)), Mode = BattleMode.Multi,
            Seed = Book.GetNextSeed(Account.Id), Start = TimeService.UtcNow, SearchTime = searched, Medals = medals,
        });
    }
}
